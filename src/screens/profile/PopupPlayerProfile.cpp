/*
 * Shows the player's name, avatar, level, experience and badges, and opens the popups that change
 * or explain them. UpdateView draws everything, while ProfileInfoChanged, which the name and
 * avatar popups send, redraws only the name and picture. The profile is fetched from the server
 * connection at each use, so this popup keeps no copy that could grow old. After opening, a player
 * without a nickname is led on to the name popup if a name can be chosen.
 */
#include "screens/profile/PopupPlayerProfile.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/AvatarConfig.h"
#include "meta/badges/BadgeManager.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/gifts/PopupLevelUpRewards.h"
#include "screens/profile/BadgeItemView.h"
#include "screens/profile/PopupAvatarSelection.h"
#include "screens/profile/PopupChooseName.h"
#include "services/BuildConfig.h"
#include "services/ILocalization.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/config/GameConfig.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/ScrollList.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupPlayerProfile> TYPE;

void PopupPlayerProfile::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_avatarConfig, m_build, m_networkManager, m_inventory, m_gameConfig, m_badgeManager, m_gameProgress, m_chapterDatabase);
}

void PopupPlayerProfile::OnCreated()
{
    Listen<GameSignals::ProfileInfoChanged>([this] { RefreshNameAndAvatar(); });
}

const PlayerProfile& PopupPlayerProfile::GetProfile() const { return m_networkManager->GetConnection().GetProfile(); }

void PopupPlayerProfile::UpdateView()
{
    RefreshNameAndAvatar();
    ShowExperience();
    ShowBadges();
}

void PopupPlayerProfile::RefreshNameAndAvatar()
{
    m_name->SetText(GetProfile().nickname);
    m_avatar->SetPicture(m_avatarConfig->GetImage(GetProfile().avatar));
}

void PopupPlayerProfile::ShowExperience()
{
    const int level = GetProfile().level;
    const int xp = m_inventory->GetCount(ItemType::Experience);
    const int required = m_gameConfig->GetPlayerProfileConfig().GetRequiredXpForNextLevel(level);
    m_level->SetText(std::to_string(level));
    // Nothing comes after the highest level.
    const bool isHighest = required == 0;
    // With 120 of 200 the bar fills to 0.6, and the clamp holds it at 1 when the player has more
    // than the level takes. The highest level is settled first, as its requirement of zero cannot
    // be a divisor.
    m_experienceBar->SetFill(isHighest ? 1 : std::clamp(static_cast<float>(xp) / static_cast<float>(required), 0.0F, 1.0F));
    m_experienceValues->SetText(isHighest ? std::to_string(xp) : FormatText("{0}/{1}", xp, required));
}

void PopupPlayerProfile::ShowBadges()
{
    // Each update adds all rows again, so without this the badges would be listed twice.
    m_badges->Clear();
    const int reached = m_gameProgress->GetHighestSagaLevelNumberReached(*m_chapterDatabase);
    std::vector<const Badge*> badges = m_badgeManager->GetConfig().GetAllBadges();
    // A stable sort keeps badges with the same unlock level in the order of the config.
    std::ranges::stable_sort(badges, {}, &Badge::unlockLevel);
    for (const Badge* listed : badges) {
        // The list holds plain pointers, but the view data takes a shared one, so the badge is
        // looked up again by its type.
        const std::shared_ptr<const Badge> badge = m_badgeManager->GetConfig().FindBadge(listed->type);
        std::shared_ptr<const BadgeState> state = m_badgeManager->GetBadgeState(badge->type);
        // A badge may have no state yet. It then gets an empty one made for this row alone, which
        // is not handed to the manager.
        if (!state)
            state = std::make_shared<BadgeState>(AchievementState{.id = static_cast<int>(badge->type)}, badge);
        m_badges->AddRow<BadgeItemView>().InitializeAsListingElement(
            {.badge = badge, .badgeState = state, .unlocked = badge->unlockLevel < reached}, *m_popupManager);
    }
}

void PopupPlayerProfile::OnEnterOpened()
{
    // Checked here as well, since OpenChooseNamePopup would otherwise greet an offline player with
    // the connection message unasked.
    if (CanChooseName() && !GetProfile().HasNickname())
        OpenChooseNamePopup();
}

// Without any game server the name stays on this device, and no network would help.
bool PopupPlayerProfile::CanChooseName() const { return m_networkManager->IsOnline() || m_build->gameServers.empty(); }

void PopupPlayerProfile::OpenChooseNamePopup()
{
    // This method can also be called without the check in OnEnterOpened, so it makes its own.
    if (CanChooseName()) {
        auto& popup = m_popupManager->GetPopup<PopupChooseName>();
        // The new name stays on this device even if the server did not take it.
        popup.SubscribeOnExitClosing({*this, [this] { RefreshNameAndAvatar(); }});
        return popup.Open();
    }
    m_popupManager->GetPopup<PopupGenericMessage>().Open({
        .title = m_localization->GetString("popup.connectionerror.title"),
        .message = m_localization->GetString("popup.connectionerror.message"),
    });
}

void PopupPlayerProfile::OnAvatarButtonPressed() { m_popupManager->GetPopup<PopupAvatarSelection>().Open(); }

void PopupPlayerProfile::OnRewardInfoButtonPressed() { m_popupManager->GetPopup<PopupLevelUpRewards>().Open({.currentLevel = GetProfile().level}); }

}
