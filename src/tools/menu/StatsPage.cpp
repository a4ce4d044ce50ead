/*
 * Builds a debug page in four sections, drawn in a fixed order from services that are fetched anew
 * for each draw. Playtest figures and offers are shown as text, with a switch for the logging,
 * while the profile and badge sections also have buttons that change the inventory and the badge
 * states. A badge levelled up by button goes through the inventory too, which records the
 * achievement and takes the experience.
 */
#include "tools/menu/StatsPage.h"
#include "engine/core/Enumeration.h"
#include "engine/core/TextFormatter.h"
#include "meta/badges/BadgeManager.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/offers/TargetedOffer.h"
#include "meta/offers/TargetedOfferManager.h"
#include "services/analytics/PlaytestStatistics.h"
#include "services/config/RemoteAppConfig.h"
#include "services/player/GameProgress.h"
#include "tools/menu/DebugControls.h"

using namespace engine;

namespace zarn {

void StatsPage::Draw(DebugControls& controls)
{
    DrawPlaytest(controls);
    DrawOffers(controls);
    DrawPlayerProfile(controls);
    DrawBadges(controls);
}

void StatsPage::DrawPlaytest(DebugControls& controls)
{
    PlaytestStatistics& statistics = m_services->Get<PlaytestStatistics>();
    controls.Row().Toggle("Playtest logging", statistics.IsEnabled(), [&statistics](bool isEnabled) { statistics.SetEnabled(isEnabled); });
    const LevelStats* stats = statistics.GetCurrentLevelStats();
    // Both pointers are needed below: the level's name comes from the meta, the numbers from the
    // stats. Without either, the section ends after the switch.
    if (!stats || !statistics.GetCurrentLevelMeta())
        return;
    controls.Row().Label("Level: " + statistics.GetCurrentLevelMeta()->levelName);
    controls.Row().Label("Attempts: " + std::to_string(stats->attempts));
    controls.Row().Label(FormatText("Pass rate: {0:N2}", stats->GetPassRate()));
}

void StatsPage::DrawOffers(DebugControls& controls)
{
    controls.Row().Label("--- Offers ---");
    const Clock& clock = GetClock();
    // An active offer is marked with "* ". The times are local and have no date, so an end at
    // 01:00:00 after a start at 23:00:00 is on a later day.
    for (const TargetedOfferManager::Offer& offer : m_services->Get<TargetedOfferManager>().GetAllOffers())
        controls.Row().Label(FormatText("{0}{1} {2:HH:mm:ss} - {3:HH:mm:ss} cooldown {4:HH:mm:ss}", offer->GetActive() ? "* " : "",
            offer->GetOfferID(), clock.ToLocal(offer->GetOfferStart()), clock.ToLocal(offer->GetOfferEnd()), clock.ToLocal(offer->GetCooldownEnd())));
}

void StatsPage::DrawPlayerProfile(DebugControls& controls)
{
    ZarnInventory& inventory = m_services->Get<ZarnInventory>();
    const int level = m_services->Get<GameProgress>().GetPlayerLevel();
    const PlayerProfileConfig& config = m_services->Get<RemoteAppConfig>().GetPlayerProfileConfigInstance();
    // Without config data the requirement shows as 0, and the config is not asked for the level.
    const int required = config.HasConfigData() ? config.GetRequiredXpForNextLevel(level) : 0;
    controls.Row().Label("--- Player Profile ---");
    controls.Row().Label(FormatText("Player level: {0} XP: {1}/{2}", level, inventory.GetCount(ItemType::Experience), required));
    // The buttons' calls outlive this loop, so they take the amount by value.
    for (const int xp : {50, 1000})
        controls.SimpleButton(
            "Add XP x" + std::to_string(xp), [&inventory, xp] { inventory.AddExperience(xp, ZarnInventory::OPERATION_SOURCE_LEVEL_COMPLETE); });
    controls.SimpleButton("Level Up", [&inventory] { inventory.LevelUpAndDepositRewards(); });
}

void StatsPage::DrawBadges(DebugControls& controls)
{
    BadgeManager& badges = m_services->Get<BadgeManager>();
    controls.Row().Label("--- Badges ---");
    // Types without a configured badge are skipped before a state is asked for, so none is created
    // for them here.
    for (const auto& [type, name] : GetEnumerators<AchievementType>())
        if (badges.GetConfig().FindBadge(type))
            DrawBadge(controls, badges.GetOrCreateBadgeState(type));
    controls.Row().SimpleButton("Clear all Badge progress", [&badges] { badges.ClearProgress(); });
}

void StatsPage::DrawBadge(DebugControls& controls, const std::shared_ptr<BadgeState>& state)
{
    // Null stands for a mastered badge, or one without a next level. It then has no "/requirement"
    // in its label and no buttons.
    const BadgeLevel* next = state->IsMastered() ? nullptr : state->GetNextBadgeLevelConfig();
    controls.Row().Label(FormatText("{0} level: {1} count: {2}{3}", GetEnumeratorName(state->GetBadgeType()), state->GetLevel(), state->GetCount(),
        next ? "/" + std::to_string(next->requirement) : ""));
    if (!next)
        return;
    // The cheat stops one short of the requirement, so that a single further count can be tried:
    // with 12 of 50 it adds 50 - 12 - 1 = 37, which makes 49. The amount is worked out when the
    // row is drawn, not when the button is pressed.
    controls.SimpleButton("+1", [state] { state->AddCount(1); })
        .SimpleButton("cheat", [state, missing = next->requirement - state->GetCount() - 1] { state->AddCount(missing); })
        .SimpleButton("Level Up", [this, state] { LevelUpBadge(*state); });
}

void StatsPage::LevelUpBadge(BadgeState& state)
{
    int xp = 0;
    // Fills in the experience earned. If the badge refuses, the inventory stays untouched;
    // otherwise level and count are read after the change.
    if (!state.TryToLevelUp(xp))
        return;
    ZarnInventory& inventory = m_services->Get<ZarnInventory>();
    inventory.Apply<OperationAchievement>(state.GetAchievementId(), state.GetLevel(), state.GetCount());
    inventory.AddExperience(xp, "Cheat");
}

}
