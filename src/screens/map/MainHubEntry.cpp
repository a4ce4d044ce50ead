/*
 * Leads the player through a fixed row of ceremonies when the map opens, one after the other, as
 * CoGreet awaits each before it begins the next. CoTry wraps the ceremonies, so that one which
 * throws is logged and the row goes on. The menu bar's buttons stay inactive until the gains of
 * the last level have been shown, and the hub's input is locked while they fly. At the end GoOn
 * picks a single way onward from the direction the player came from and the result of the last
 * level.
 */
#include "screens/map/MainHubEntry.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "meta/badges/BadgeManager.h"
#include "meta/badges/BadgeScreens.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/gacha/GachaManager.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/mailbox/MailboxConsumer.h"
#include "screens/gifts/PopupLevelUpRewards.h"
#include "screens/gifts/PopupLevelUpScene.h"
#include "screens/gifts/PopupPinata.h"
#include "screens/map/PopupMainHub.h"
#include "services/ILocalization.h"
#include "services/IServiceScreens.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/levels/GameStateObject.h"
#include "services/player/GameProgress.h"
#include "ui/MenuScreens.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/popups/PopupManager.h"
#include "ui/transition/TransitionEffect.h"

using namespace engine;

namespace zarn {

namespace {

std::string GetName(UnlockableFeature feature) { return std::string(GetEnumeratorName(feature)); }

}

void MainHubEntry::Inject(Container& services)
{
    services.Get(m_analytics, m_badgeManager, m_calendarEvents, m_characterDatabase, m_featureUnlocks, m_gachaManager, m_gameProgress, m_gameState,
        m_inventory, m_localization, m_mailboxConsumer, m_popupManager, m_screens);
}

Routine MainHubEntry::CoGreet()
{
    MapMenuBar& menuBar = m_popupManager->GetMapMenuBar();
    menuBar.SetButtonsInactive(true);
    m_hasShownGains = false;
    Routine freePinata = CoTry(CoTellOfFreePinata());
    co_await freePinata;
    Routine badges = CoTry(CoCatchUpWithBadges());
    co_await badges;
    // The gains must not fly behind a transition that still covers the map.
    co_await Until([this] { return !m_popupManager->GetTransition().IsActive(); });
    // Held just for the gains. CoTry swallows what they throw, and they end at a deadline, so the
    // release below is reached.
    const std::shared_ptr<GlobalInputLock> lock = m_hub.GetInputLock();
    Routine gains = CoTry(CoShowGains());
    co_await gains;
    m_hub.ReleaseInputLock(lock);
    m_hasShownGains = true;
    menuBar.SetButtonsInactive(false);
    Routine pinata = CoTry(CoOfferBasicPinata());
    co_await pinata;
    Routine level = CoTry(CoLevelUpPlayer());
    co_await level;
    ReportProgress();
    Routine news = CoTry(CoShowNews());
    co_await news;
    GoOn();
}

// The routine is taken by value, so it lives in this one's frame for as long as it is awaited. Its
// exception comes out of the co_await and ends here.
Routine MainHubEntry::CoTry(Routine ceremony)
{
    try {
        co_await ceremony;
    } catch (...) {
        LogException("what greets the player on the map");
    }
}

// Not a coroutine itself: it checks at once, when called, and hands on the mailbox's routine, or
// an empty one when no pinata is free.
Routine MainHubEntry::CoTellOfFreePinata()
{
    return m_gachaManager->HasFreeGacha() ? m_mailboxConsumer->ConsumeMail(Mailbox::ID_PINATA, "free_pinata") : Routine();
}

// Players who had come this far before there were badges begin them all at once.
Routine MainHubEntry::CoCatchUpWithBadges()
{
    // One existing badge is enough to skip this, so the message does not come again on later
    // visits.
    const int highestLevel = m_gameProgress->GetHighestSagaLevelNumberReached();
    if (m_badgeManager->GetPlayerBadgeCount() > 0 || highestLevel <= m_badgeManager->GetConfig().GetData().GetLowestBadgeUnlockLevel()
        || !m_featureUnlocks->IsOpen(UnlockableFeature::ProfileView))
        co_return;
    for (const Badge* badge : m_badgeManager->GetConfig().GetAllBadges())
        if (badge->unlockLevel < highestLevel)
            m_badgeManager->GetOrCreateBadgeState(badge->type);
    // Saved once, after the whole loop. The message below counts the badges only now, so that the
    // new ones are included.
    m_badgeManager->SaveLocalData();
    Routine message = m_screens->CoShow(MessageScreen{.title = m_localization->GetString("feature.new.title"),
        .message = FormatText(m_localization->GetString("feature.new.message.badges"), m_badgeManager->GetPlayerBadgeCount())});
    co_await message;
}

// Starts two routines on the hub and waits for both, but not beyond a deadline that grows with the
// number of badges. Reaching the deadline ends only the waiting; it does not stop the routines.
Routine MainHubEntry::CoShowGains()
{
    constexpr double SECONDS_FOR_FLIGHTS = 15;
    constexpr double SECONDS_FOR_BADGE = 6;
    // Counted before the routine starts, as that one levels badges up.
    const auto badgeCount = static_cast<double>(m_badgeManager->GetBadgeStatesReadyToLevelUp().size());
    // Side by side, and only as long as the hub is open.
    const RoutineHandle badges = m_hub.BeginRoutine(CoLevelUpBadges());
    RoutineHandle tokens;
    if (m_gameState->isSagaLevel)
        tokens = m_hub.BeginRoutine(m_popupManager->GetStatusBar().CoAnimateTokensGainingFlow(m_hub.GetRewardsSpawnPoint()));
    // What never arrives must not keep the map locked.
    const Clock* clock = &m_hub.GetClock();
    // Two badges give 15 + 2 * 6 = 27 seconds. Without a saga level the tokens' handle stays empty
    // and has to count as not running, or the wait would last the full time.
    const double end = clock->GetRealTime() + SECONDS_FOR_FLIGHTS + badgeCount * SECONDS_FOR_BADGE;
    co_await Until([badges, tokens, clock, end] { return (!badges.IsRunning() && !tokens.IsRunning()) || clock->GetRealTime() >= end; });
}

Routine MainHubEntry::CoLevelUpBadges()
{
    // A badge that had not landed when an earlier visit ran out of time would otherwise still be
    // counted.
    m_flyingBadges = 0;
    const int highestLevel = m_gameProgress->GetHighestSagaLevelNumberReached();
    for (const std::shared_ptr<BadgeState>& badge : m_badgeManager->GetBadgeStatesReadyToLevelUp()) {
        const BadgeLevelUpScreen screen{.achievementType = badge->GetBadgeType(),
            .highestSagaLevelNumberReached = highestLevel,
            .onComplete = {*this, [this] { m_flyingBadges--; }}};
        // When a screen can't open, the remaining badges go without a celebration, but
        // AutoLevelUpBadges below is still called.
        if (!m_screens->CanOpen(screen))
            break;
        // Counted before the screen is shown, because onComplete may already come while it is
        // open.
        m_flyingBadges++;
        Routine celebration = m_screens->CoShow(screen);
        co_await celebration;
    }
    m_badgeManager->AutoLevelUpBadges();
    // A screen may close before its onComplete has come, so the end of the loop is not yet the end
    // of the flights.
    co_await Until([this] { return m_flyingBadges <= 0; });
}

Routine MainHubEntry::CoOfferBasicPinata()
{
    if (!m_gachaManager->GetAffordableBasicGachaAvailable())
        co_return;
    Routine announcement = m_mailboxConsumer->ConsumeMail(Mailbox::ID_FEATURE, GetName(UnlockableFeature::Pinata));
    co_await announcement;
    // Asked for only after the announcement, as time has passed since the check above; there may
    // be none.
    const PinataOffer* offer = m_gachaManager->GetBasicPinataOffer();
    if (!offer)
        co_return;
    m_popupManager->GetPopup<PopupPinata>().Open(*offer);
    co_await Until([this] { return !m_popupManager->IsPopupOpen<PopupPinata>(); });
}

Routine MainHubEntry::CoLevelUpPlayer()
{
    // Comes before the check of the feature, so it also happens while the profile is still locked.
    m_inventory->ProcessPlayerXPGainVisualization();
    if (!m_hub.IsFeatureUnlocked(UnlockableFeature::ProfileView))
        co_return;
    const int levels = m_inventory->GetAmountOfAvailableLevelUps();
    if (levels <= 0)
        co_return;
    // Read before the popups open, since the player's level may be another one once they close.
    // The choice at the end still needs the old one.
    const int playerLevel = m_gameProgress->GetPlayerLevel();
    const bool isFirstTime = playerLevel == 1;
    if (isFirstTime) {
        Routine announcement = m_mailboxConsumer->ConsumeMails(Mailbox::ID_FEATURE, GetName(UnlockableFeature::ProfileView));
        co_await announcement;
    }
    // A single level has its own scene; several are claimed together, such as three levels from
    // level 4.
    if (levels == 1) {
        auto& scene = m_popupManager->GetPopup<PopupLevelUpScene>();
        scene.Open();
        scene.LevelUpAndDepositRewards();
    } else {
        m_popupManager->GetPopup<PopupLevelUpRewards>().Open({.currentLevel = playerLevel, .levelsToClaim = levels, .claimMode = true});
    }
    // Either popup may have been opened above, so both have to be closed.
    co_await Until([this] { return !m_popupManager->IsPopupOpen<PopupLevelUpScene>() && !m_popupManager->IsPopupOpen<PopupLevelUpRewards>(); });
    if (!isFirstTime)
        co_return;
    Routine profile = m_screens->CoShow(ProfileScreen());
    co_await profile;
}

// The references lead to the lists the managers keep, so clearing them prevents a second report of
// the same upgrades on the next visit. That has to wait until the report has read the badges.
// Upgraded characters alone are enough to cause a report.
void MainHubEntry::ReportProgress()
{
    auto& characters = m_characterDatabase->GetRecentlyUpgradedCharacters();
    auto& badges = m_badgeManager->GetRecentlyUpgradedBadges();
    if (characters.empty() && badges.empty())
        return;
    m_analytics->LevelEndProgress(badges);
    characters.clear();
    badges.clear();
}

Routine MainHubEntry::CoShowNews() { return m_mailboxConsumer->ConsumeMails(MessageImportance::Important | MessageImportance::Mandatory); }

void MainHubEntry::GoOn()
{
    MapMenuBar& menuBar = m_popupManager->GetMapMenuBar();
    const std::shared_ptr<EndOfContentEventState>& trail = m_calendarEvents->GetCurrentEndOfContentEvent();
    // The order matters: the trail is looked into only when its event is active.
    if (m_calendarEvents->IsEndOfContentEventActive() && !trail->IsExpired() && trail->IsOpenEOCHubScheduled()) {
        menuBar.OpenEndOfContentHub();
        // Taken back so that the next visit doesn't open it again. The return also skips the
        // offers and the dialogue below.
        return trail->SetOpenEOCHubScheduled(false);
    }
    m_hub.ShowOffersAndEvents();
    const MapDirection direction = m_hub.GetDirection();
    const bool hasWonNewLevel = m_gameState->results && m_gameState->results->didLevelUp;
    // New players come to the map for the first time from their third level.
    const bool comesFromFirstLevels
        = direction == MapDirection::ApplicationStart && m_gameProgress->GetCurrentChapter() == 1 && m_gameProgress->GetLastLevel() == 3;
    // A new level won in chapter 1 leads from the application's start to the dialogue when the
    // last level is 3, but to the default menu when it is 4. Whoever comes back from another menu
    // gets neither.
    if (hasWonNewLevel && (direction == MapDirection::BackFromLevel || comesFromFirstLevels))
        m_hub.OpenNextLevelDialogue();
    else if (direction != MapDirection::BackFromOtherMenu)
        menuBar.OpenDefault(MapDirection::BackFromOtherMenu);
}

}
