/*
 * Settles the level described by the shared GameStateObject and stores the outcome in its results.
 * A victory runs in a fixed order: BeginResults creates the results, RecordSagaLevel fills in
 * gains and unlocks, and only then do PayForLevel and AnnounceNews read them. Progress and
 * currency change through the inventory, news goes to the mailbox, and gains are reported to
 * analytics. Failures and cheats take shorter paths that pay nothing for the level and post no
 * news.
 */
#include "services/levels/LevelSettlement.h"
#include "engine/core/Clock.h"
#include "engine/core/Enumeration.h"
#include "engine/scene/Container.h"
#include "meta/badges/BadgeManager.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/mailbox/Mailbox.h"
#include "meta/tutorials/TutorialManager.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/GameConfig.h"
#include "services/player/GameProgress.h"

using namespace engine;

namespace zarn {

namespace {

// What statistics call it.
constexpr const char* LEVEL_COMPLETE_ACTION = "level_complete";

}

void LevelSettlement::Inject(Container& services)
{
    services.Get(m_analytics, m_badgeManager, m_calendarEvents, m_featureUnlocks, m_gameState, m_gameConfig, m_gameProgress, m_inventory, m_mailbox,
        m_networkManager, m_tutorialManager);
}

// Replaces the results of an earlier game. The reference points into the game state, so it holds
// only until the results are replaced or reset. A level without star thresholds gets 0 stars.
GameStateObject::LevelResults& LevelSettlement::BeginResults(int score)
{
    return m_gameState->results.emplace(GameStateObject::LevelResults{
        .score = score, .starRating = m_gameState->stars ? m_gameState->stars->GetStarRating(score) : 0, .levelEndTime = GetClock().GetUtc()});
}

void LevelSettlement::HandleLevelCompleted(int score)
{
    // Results exist even when the game is not a real one, but then nothing is recorded, paid or
    // announced.
    GameStateObject::LevelResults& results = BeginResults(score);
    if (!m_gameState->isRealGame)
        return;
    if (m_gameState->isSagaLevel)
        RecordSagaLevel(results);
    else if (results.starRating > 0)
        m_inventory->Apply<SpaceRaceLevelOperation>(m_gameState->eventId, results.starRating, m_gameState->levelSequenceNumber);
    PayForLevel(results);
    AnnounceNews(results);
}

void LevelSettlement::RecordSagaLevel(GameStateObject::LevelResults& results)
{
    const int sagaLevel = m_gameState->levelSequenceNumber;
    // Asked before RecordStars applies the completion, so that the answer describes the time
    // before this victory.
    results.levelPlayedBefore = m_gameProgress->LevelPlayedBefore(m_gameState->chapterNumber, m_gameState->levelNumberInChapter);
    if (!results.levelPlayedBefore) {
        const GameConfigData::ConfigData& rules = m_gameConfig->GetData().data;
        // The limit itself already pays: with a limit of 20, level 19 brings 0 coins and level 20
        // brings coinsPerLevelWin. A repeated victory skips this whole block, so it sets neither
        // coins nor experience and unlocks nothing.
        results.coinsGained = sagaLevel >= rules.pinataTokenLevelLimit ? rules.coinsPerLevelWin : 0;
        if (sagaLevel >= m_featureUnlocks->GetFirstLevelThatGivesXP())
            results.xpGained = m_gameConfig->GetPlayerProfileConfig().GetData().xpPerSagaLevelWin;
        HandleNewLevelBeaten(results);
    }
    // Repeated victories come here too, since they may improve the record.
    RecordStars(results);
}

// Only gathers what the level unlocks; AnnounceNews posts it later. The cheat shares this method,
// but posts nothing itself.
void LevelSettlement::HandleNewLevelBeaten(GameStateObject::LevelResults& results)
{
    results.didLevelUp = true;
    results.featuresUnlockedAfterLevel = m_featureUnlocks->GetFeatureUnlocksForSagaLevel(m_gameState->levelSequenceNumber);
    results.badgeTypesUnlockedAfterLevel = m_badgeManager->GetBadgeUnlocksForLevel(m_gameState->levelSequenceNumber);
    results.tutorialsCompleted = m_tutorialManager->GetCurrentLevelTutorialIds();
}

// Only what is better than before counts, and the first victory, whatever it brought.
void LevelSettlement::RecordStars(const GameStateObject::LevelResults& results)
{
    const int score = results.score;
    const int stars = results.starRating;
    const int chapter = m_gameState->chapterNumber;
    const int level = m_gameState->levelNumberInChapter;
    // As they were: the operation changes both.
    const LevelRecord record = m_gameProgress->GetLevelRecord(chapter, level);
    const StarPinataState& pinata = m_gameProgress->GetCurrentStarPinataState();
    // A number taken now, because the total that it is computed from grows with the operation
    // below.
    const int gainedBefore = pinata.GetGainedAmountSincePreviousRequirement(m_gameProgress->GetTotalStarsCollected());
    // One better value is enough to go on. With a record of 500 points and 2 stars, 400 points and
    // 3 stars pass, while 500 points and 2 stars end here.
    if (results.levelPlayedBefore && record.score >= score && record.stars >= stars)
        return;
    m_inventory->Apply<SagaLevelCompleteOperation>(chapter, level, score, stars);
    // Only the difference counts: 3 stars after 2 bring 1. A better score with fewer stars would
    // give a negative number, hence the 0.
    const int newStars = std::max(stars - record.stars, 0);
    // Reports the gain and the sum towards the next requirement: 2 new stars after 4 are reported
    // as 2 and 6.
    m_analytics->StarCurrencyGain(newStars, newStars + gainedBefore, LEVEL_COMPLETE_ACTION);
    AddToStarTournament(newStars);
    // The total is asked again, so that the stars of this victory are included.
    if (pinata.HasEnoughStarsForClaiming(m_gameProgress->GetTotalStarsCollected()))
        SendStarPinataMessage();
}

void LevelSettlement::AddToStarTournament(int newStars)
{
    // The name matters only to those who are logged in; without a login the stars are still
    // collected.
    GameServerConnection& server = m_networkManager->GetConnection();
    // Others see the player by name in the ranking.
    if (!m_calendarEvents->IsStarTournamentEventActive() || (server.IsLoggedIn() && !server.GetProfile().HasNickname()))
        return;
    // Dereferenced without a check of its own, so the test for an active event has to stay ahead
    // of it.
    StarTournamentEventState& tournament = *m_calendarEvents->GetCurrentStarTournamentEvent();
    // The operation and the state both take the new total, not the gain: 10 stars and 2 new ones
    // give 12. A total of 0 is not sent to the inventory, but is still saved in the state.
    const int total = tournament.GetStarsCollected() + newStars;
    if (total >= 1)
        m_inventory->Apply<EventScoreOperation>(tournament.GetEventId(), total);
    tournament.SetScore(total);
    tournament.SaveProgress();
}

void LevelSettlement::PayForLevel(const GameStateObject::LevelResults& results)
{
    if (results.xpGained > 0) {
        // Added before the report, which also states how much the player has afterwards.
        m_inventory->AddExperience(results.xpGained, ZarnInventory::OPERATION_SOURCE_LEVEL_COMPLETE);
        m_analytics->CurrencyGain(ItemType::Experience, {}, results.xpGained, m_inventory->GetCount(ItemType::Experience), LEVEL_COMPLETE_ACTION);
    }
    // Called for 0 coins as well, and the signal follows in either case; only the report is left
    // out when nothing was gained.
    m_inventory->OnLevelCompleteAddCoins(results.coinsGained);
    Dispatch<GameSignals::InventorySync>();
    if (results.coinsGained > 0)
        m_analytics->CurrencyGain(ItemType::SoftCurrency, {}, results.coinsGained, m_inventory->GetSoftCurrency(), LEVEL_COMPLETE_ACTION);
}

// The map tells the player.
void LevelSettlement::AnnounceNews(const GameStateObject::LevelResults& results)
{
    // All news is persistent and mandatory; the callers differ in id, content and priority.
    // Features and badges are posted by the names of their enumerators, so renaming one changes
    // the content of its message.
    const auto post = [this](const char* id, std::string content, int priority) {
        m_mailbox->AddMessage<Mailbox::PersistentMessage>(id, std::move(content), priority, MessageImportance::Mandatory);
    };
    for (const std::string& tutorial : results.tutorialsCompleted)
        post(Mailbox::ID_LEVEL_TUTORIAL_COMPLETE, tutorial, 5);
    for (const UnlockableFeature feature : results.featuresUnlockedAfterLevel)
        post(Mailbox::ID_FEATURE, std::string(GetEnumeratorName(feature)), 5);
    for (const AchievementType badge : results.badgeTypesUnlockedAfterLevel)
        post(Mailbox::ID_BADGE_UNLOCK, std::string(GetEnumeratorName(badge)), 4);
}

void LevelSettlement::SendStarPinataMessage()
{
    constexpr const char* STAR_PINATA = "star_pinata";
    // The explanation is added only until the tutorial has been shown, while the message below is
    // posted on every call.
    if (!m_tutorialManager->GetStarPinataEarnedShown())
        m_mailbox->AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_TUTORIAL, STAR_PINATA, 3, MessageImportance::Mandatory);
    m_mailbox->AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_PINATA, STAR_PINATA, 4, MessageImportance::Mandatory);
}

// Leaves record, inventory and mailbox alone. The results hold a score of 0 and whether the level
// had been won or played earlier, as GameProgress tells it.
void LevelSettlement::HandleLevelFailed()
{
    GameStateObject::LevelResults& results = BeginResults(0);
    results.levelPlayedBefore = m_gameProgress->LevelPlayedBefore(m_gameState->chapterNumber, m_gameState->levelNumberInChapter);
}

void LevelSettlement::HandleCheatLevelCompleted(int score)
{
    const int chapter = m_gameState->chapterNumber;
    const int level = m_gameState->levelNumberInChapter;
    GameStateObject::LevelResults& results = BeginResults(score);
    results.levelPlayedBefore = m_gameProgress->LevelPlayedBefore(chapter, level);
    // The unlocks are gathered as for a real victory, but without experience, coins, tournament
    // stars or news.
    if (!results.levelPlayedBefore)
        HandleNewLevelBeaten(results);
    // After the first time only a higher score is written: a record of 500 stays when the cheat
    // brings 500, whatever the stars.
    if (!results.levelPlayedBefore || m_gameProgress->GetLevelRecord(chapter, level).score < score)
        m_inventory->Apply<SagaLevelCompleteOperation>(chapter, level, score, results.starRating);
    m_inventory->Apply<InventoryDepositOperation>("Cheat", ItemType::SoftCurrency, 0);
    Dispatch<GameSignals::InventorySync>();
}

}
