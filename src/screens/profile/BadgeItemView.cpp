/*
 * Shows one badge with its picture, lock, progress and tier. Initialize stores the data and fills
 * everything in; the listing variant adds a tap that opens the details. SetRelativeProgress keeps
 * the ratio that AnimateProgressFromZero later uses as its goal, so Initialize has to come first.
 */
#include "screens/profile/BadgeItemView.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/badges/BadgeManager.h"
#include "screens/profile/BadgeTierView.h"
#include "screens/profile/PopupBadgeDetail.h"
#include "services/ILocalization.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/ValuesToText.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<BadgeItemView> TYPE;

void BadgeItemView::Inject(Container& container) { container.Get(m_localization, m_badgeManager); }

void BadgeItemView::Initialize(const BadgeViewData& data)
{
    m_data = data;
    m_achievementImage->SetPicture(data.badge->GetIcon(&m_badgeManager->GetIconMappingGroup()));
    m_lockLevel->SetText(FormatText(m_localization->GetString("badge.level_x_short"), data.badge->unlockLevel));
    m_lockedElement->SetActive(!data.unlocked);
    // A locked badge ends here, before badgeState is read, so only unlocked ones need a state.
    if (!data.unlocked)
        return SetRelativeProgress(0);
    const int count = data.badgeState->GetCount();
    const int requirement = data.badgeState->GetCurrentBadgeLevel().requirement;
    // Nothing is left to do for one that is mastered.
    SetRelativeProgress(requirement > 0 ? static_cast<float>(count) / static_cast<float>(requirement) : 1);
    // The numbers are an optional part, so this reference may be unset.
    if (m_progressValues) {
        m_progressValues->GetObject().SetActive(requirement > 0);
        m_progressValues->SetValue1(count);
        m_progressValues->SetValue2(requirement);
    }
    SetTier(*data.badge, data.badgeState->GetLevel());
}

void BadgeItemView::InitializeAsListingElement(const BadgeViewData& data, PopupManager& popupManager)
{
    Initialize(data);
    // The action reads m_data when tapped, so a later Initialize changes what it opens. It holds
    // popupManager by reference, which has to live as long.
    if (data.unlocked)
        m_onTapAction = {*this, [this, &popupManager] { popupManager.GetPopup<PopupBadgeDetail>().Open(m_data); }};
}

void BadgeItemView::SetRelativeProgress(float relativeProgress)
{
    m_relativeProgress = relativeProgress;
    // With 15 of 10 reached, the stored ratio is 1.5 while both bars fill to 1.
    const float fill = std::clamp(relativeProgress, 0.0F, 1.0F);
    m_progressOld->SetFill(fill);
    m_progressNew->SetFill(fill);
}

void BadgeItemView::SetTier(const Badge& badge, int badgeLevel)
{
    if (!IsTiered(badge))
        return;
    // Only the view whose index equals the tier is shown. If LEVELS_PER_TIER were 5, level 7 would
    // give tier 1 and ordinal 3, as ordinals start at 1.
    for (int tier = 0; const Ref<BadgeTierView>& view : m_tiers) {
        const bool isReached = badgeLevel / LEVELS_PER_TIER == tier++;
        view->GetObject().SetActive(isReached);
        if (isReached)
            view->SetSubLevelOrdinal(badgeLevel % LEVELS_PER_TIER + 1);
    }
}

void BadgeItemView::AnimateProgressFromZero(float duration)
{
    // Only m_progressOld grows; m_progressNew stays at its final fill throughout.
    Change(0.0F, std::clamp(m_relativeProgress, 0.0F, 1.0F), {.seconds = duration, .easing = Easing::InOutCubic},
        [this](float shown) { m_progressOld->SetFill(shown); });
}

}
