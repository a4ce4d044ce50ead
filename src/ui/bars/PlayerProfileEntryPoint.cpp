/*
 * Shows the player's level, avatar and lock state, and the experience as two fills of one bar.
 * UpdateView collects the values from progress, configuration and inventory and hands them to the
 * setters, which others can also call by themselves. The new fill stands at m_xp and the old one
 * at m_xp less m_xpGained, so during the gaining animation the old one catches up as m_xpGained
 * shrinks.
 */
#include "ui/bars/PlayerProfileEntryPoint.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/EngineRandom.h"
#include "foundation/definitions/AvatarConfig.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/IServiceScreens.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/config/GameConfig.h"
#include "services/player/GameProgress.h"
#include "ui/MenuScreens.h"
#include "ui/effects/GainingFlow.h"

using namespace engine;

namespace zarn {

static const ComponentType<PlayerProfileEntryPoint> TYPE;

void PlayerProfileEntryPoint::Inject(Container& container)
{
    container.Get(m_avatarConfig, m_featureUnlocks, m_gameConfig, m_inventory, m_gameProgress, m_network, m_screens);
}

void PlayerProfileEntryPoint::OnCreated()
{
    Listen<GameSignals::ProfileInfoChanged>([this] { RefreshAvatar(); });
}

void PlayerProfileEntryPoint::UpdateView()
{
    const int level = m_gameProgress->GetPlayerLevel();
    SetPlayerLevel(level);
    RefreshAvatar();
    SetLocked(!m_featureUnlocks->IsOpen(UnlockableFeature::ProfileView));
    SetExperience(m_gameConfig->GetPlayerProfileConfig().GetRequiredXpForNextLevel(level), m_inventory->GetCount(ItemType::Experience),
        m_inventory->GetGainedExperienceToVisualize());
}

void PlayerProfileEntryPoint::SetPlayerLevel(int level) { m_levelText->SetText(std::to_string(level)); }

void PlayerProfileEntryPoint::RefreshAvatar()
{
    if (m_gameProgress->GetPlayerAvatar().empty()) {
        EngineRandom random(GetRuntime().GetRandom());
        // The server hears of it at the next login, unless it knows what the player has chosen on another device.
        m_network->GetConnection().SetLocalAvatar(m_avatarConfig->GetRandomAvatarId(random));
    }
    // Asked for again, not kept from the check above, so that an avatar chosen just now is looked
    // up in the same way as an older one.
    m_avatar->SetPicture(m_avatarConfig->GetImage(m_gameProgress->GetPlayerAvatar()));
}

void PlayerProfileEntryPoint::SetLocked(bool locked)
{
    m_lockedObject->SetActive(locked);
    m_unlockedObject->SetActive(!locked);
}

// With 100 required, 120 owned and 50 of them gained, the player had 70 before: m_xp becomes 100
// and m_xpGained 30, so the old fill starts at 0.7. If the gain lies wholly beyond the level,
// m_xpGained is 0. The requirement must not be negative, since std::clamp needs its lower bound
// not to exceed the upper.
void PlayerProfileEntryPoint::SetExperience(int required, int experience, int gained)
{
    m_xpRequired = required;
    m_xp = static_cast<float>(std::clamp(experience, 0, required));
    // What goes beyond the level is not flown in.
    m_xpGained = static_cast<float>(std::min(gained, std::max(0, required - experience + gained)));
    RefreshProgressBar();
}

void PlayerProfileEntryPoint::AddExperience(float experience)
{
    // m_xpGained stays as it is, so both fills move forward by the same amount.
    m_xp += experience;
    RefreshProgressBar();
}

void PlayerProfileEntryPoint::RefreshProgressBar()
{
    // At the highest level nothing is required; both fills are full, and the division by 0 is
    // avoided.
    const bool isHighestLevel = m_xpRequired <= 0;
    const auto required = static_cast<float>(m_xpRequired);
    m_newProgress->SetFill(isHighestLevel ? 1 : m_xp / required);
    m_oldProgress->SetFill(isHighestLevel ? 1 : (m_xp - m_xpGained) / required);
}

// Asks the inventory and not m_xpGained. It can therefore be true although SetExperience has left
// nothing to fly in, and the animation has to cope with an amount of 0.
bool PlayerProfileEntryPoint::HasGainedExperience() const { return m_inventory->GetGainedExperienceToVisualize() > 0; }

void PlayerProfileEntryPoint::StartXpGainingAnimation(Vec2 spawnPoint, Callback<> onComplete)
{
    constexpr float TIME_LIMIT = 10;
    const int particles = m_flow->GetParticlesCount(static_cast<int>(m_xpGained));
    // A fraction, unlike a count of coins: 50 points on 8 particles are worth 6.25 each.
    const float worth = particles > 0 ? m_xpGained / static_cast<float>(particles) : 0;
    m_flow->Begin({
        .particlesCount = particles,
        .from = spawnPoint,
        .timeLimit = TIME_LIMIT,
        .onArrival = {*this,
            [this, worth] {
                m_xpGained -= worth;
                RefreshProgressBar();
            }},
        .onComplete = {*this,
            [this, onComplete = std::move(onComplete)] {
                // Clears what rounding or particles that did not arrive have left, so that both
                // fills end at the same place.
                m_xpGained = 0;
                RefreshProgressBar();
                onComplete();
            }},
    });
}

Vec2 PlayerProfileEntryPoint::GetParticlesAttractionPoint() const { return m_flow->GetAttractionPoint(); }

void PlayerProfileEntryPoint::SetParticleBurstActive(bool active) { m_flow->SetParticleBurstActive(active); }

void PlayerProfileEntryPoint::OnOpenPlayerProfile() { m_screens->Show(ProfileScreen()); }

}
