/*
 * Turns the state of the game's services into named texts that analytics events carry. GetLevelEnd
 * builds one set of values and passes it through the private Add methods, which each write their
 * own names into it, and ends with AddPlayerState, which can also be called on its own for other
 * events. GetLevelEndProgress and GetAppStart instead pack lists of cards and badges as JSON into
 * single values. The object holds nothing but pointers to services, so the values are those of the
 * moment of the call, and Inject has to come first.
 */
#include "services/analytics/AnalyticsParameters.h"
#include "engine/core/RecordCode.h"
#include "engine/scene/Container.h"
#include "foundation/FPS.h"
#include "foundation/StringUtils.h"
#include "foundation/definitions/PowerUp.h"
#include "meta/badges/BadgeManager.h"
#include "meta/badges/BadgeState.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/events/EndOfContentEventState.h"
#include "meta/inventory/ZarnInventory.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/playfield/GameGrid.h"
#include "services/Orvel.h"
#include "services/analytics/PlaytestStatistics.h"
#include "services/levels/GameManager.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/LevelLoader.h"
#include "services/player/GameProgress.h"
#include <boost/algorithm/string/join.hpp>
#include <cmath>

using namespace engine;

namespace zarn {

namespace {

// How one character stands at the start of the app. The macro below lists the fields for
// WriteValue, so a new field has to be added there too.
struct CardState {
    std::string card_name = {};
    int token_balance = 0;
    int total_levels = 0;
    int card_level = 0;
    // For a character at level 0 or below this is the price to unlock it, and otherwise the
    // upgrade cost in the config of its present level.
    int next_upgrade_at = 0;
    int card_stat_1 = 0;
    int card_stat_2 = 0;
    int card_stat_3 = 0;
};
BOOST_DESCRIBE_STRUCT(CardState, (), (card_name, token_balance, total_levels, card_level, next_upgrade_at, card_stat_1, card_stat_2, card_stat_3))

struct CardProgress {
    int card_level = 0;
    int token_balance = 0;
};
BOOST_DESCRIBE_STRUCT(CardProgress, (), (card_level, token_balance))

struct BadgeProgress {
    AchievementType name = AchievementType::None;
    int tier = 0;
    // Towards the next tier, from 0 to 1.
    float progress = 0;
};
BOOST_DESCRIBE_STRUCT(BadgeProgress, (), (name, tier, progress))

using Numbers = std::initializer_list<std::pair<const char*, int>>;

// Values travel as text, so numbers are converted here. A name that is already present gets the
// new value, and a bool passed as a number becomes "1" or "0".
void AddNumbers(AnalyticsParameters::Values& parameters, Numbers numbers)
{
    for (const auto& [name, number] : numbers)
        parameters[name] = std::to_string(number);
}

// A slot without a character still gets a value, so the slot names are present in every level end.
std::string GetId(const CharacterConfig* character) { return character ? character->GetCharacterID() : "empty"; }

// Choices are numbered from 1: two entries of kind "grob" become "selectable_grob_1" and
// "selectable_grob_2". An empty list leaves just the recommended one.
void AddSelectableCharacters(
    AnalyticsParameters::Values& parameters, const std::string& kind, const std::vector<CharacterType>& selectable, CharacterType recommended)
{
    for (std::size_t i = 0; i < selectable.size(); i++)
        parameters["selectable_" + kind + "_" + std::to_string(i + 1)] = CharacterTypeMethods::GetId(selectable[i]);
    parameters["recommended_" + kind] = CharacterTypeMethods::GetId(recommended);
}

}

// The gathering methods use these pointers without checking them, so this must run before any of
// them.
void AnalyticsParameters::Inject(Container& services)
{
    services.Get(m_orvel, m_levelLoader, m_playtestStatistics, m_calendarEvents, m_inventory, m_characterDatabase, m_badgeManager, m_gameStateObject,
        m_gameProgress, m_gameManager, m_fps);
}

// Reads the attempt that PlaytestStatistics and the game state hold as current, so it must be
// called before the next level starts and replaces them.
AnalyticsParameters::Values AnalyticsParameters::GetLevelEnd(const LevelWinCondition& winCondition, const LevelInfoConfig::LevelMetaData* levelMeta,
    const GameGrid& gameGrid, const std::string& exitScreen) const
{
    const GameStateObject& state = *m_gameStateObject;
    // A level that is left without results gets default ones whose end is its own start. The time
    // spent then comes out as 0 rather than as the distance to some unrelated point in time.
    const GameStateObject::LevelResults results = state.results.value_or(GameStateObject::LevelResults{.levelEndTime = state.levelStartTime});
    // This identifier is made when the level starts. GetLevelEndProgress sends the same one, which
    // lets the two events of an attempt be joined.
    Values parameters{{"level_end_key", m_playtestStatistics->GetCurrentLevelAttemptStats().hash}};
    AddTurns(parameters, winCondition);
    AddNumbers(parameters, {{"stars", results.starRating}, {"score", results.score}, {"coins_awarded", results.coinsGained}});
    parameters["card_slot_1"] = GetId(state.leftCharacter);
    parameters["card_slot_2"] = GetId(state.rightCharacter);
    AddObjective(parameters, winCondition);
    // The cast cuts off fractions: 59.9 seconds count as 59.
    const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(results.levelEndTime - state.levelStartTime).count();
    // After a win the rows are reported as 0 whatever the grid still holds. The grid is only asked
    // when the level was not won.
    AddNumbers(parameters, {{"rows_from_top", winCondition.IsGameWon() ? 0 : gameGrid.GetOccupiedRows()}, {"time_spent", static_cast<int>(seconds)}});
    AddUseOfHelp(parameters, winCondition);
    parameters["exit_screen"] = exitScreen;
    // The numbers in these names stand for fixed kinds: power-up 1 is Hammer and 2 is Rainbow, and
    // pre-boosters 1 to 3 are SuperSwap, ExtraMoves and SuperCharge. AddPossessions numbers its
    // balances in the same way, so a change of order has to be made in both.
    AddNumbers(parameters,
        {{"avg_fps", m_fps->GetAverage()}, {"median_fps", m_fps->GetMedian()}, {"min_fps", m_fps->GetMin()}, {"max_fps", m_fps->GetMax()},
            {"powerup_1_used", winCondition.GetPowerUpUseCount(PowerUp::Hammer)},
            {"powerup_2_used", winCondition.GetPowerUpUseCount(PowerUp::Rainbow)},
            {"pre_booster_1_used", winCondition.GetPowerUpUseCount(PowerUp::SuperSwap)},
            {"pre_booster_2_used", winCondition.GetPowerUpUseCount(PowerUp::ExtraMoves)},
            {"pre_booster_3_used", winCondition.GetPowerUpUseCount(PowerUp::SuperCharge)},
            {"shots_above_catapult", winCondition.GetStatistics().shotsAboveCatapultCount},
            {"shots_below_catapult", winCondition.GetStatistics().shotsBelowCatapultCount}});
    // Without metadata the selectable and recommended names are left out altogether, not sent
    // empty.
    if (levelMeta) {
        AddSelectableCharacters(parameters, "tirlo", levelMeta->tirlos, levelMeta->recommendedTirlo);
        AddSelectableCharacters(parameters, "grob", levelMeta->grobs, levelMeta->recommendedGrob);
    }
    AddPlayerState(parameters);
    return parameters;
}

// The last two values count how often turns were added by an ad or for gems, not how many turns
// that brought.
void AnalyticsParameters::AddTurns(Values& parameters, const LevelWinCondition& winCondition) const
{
    const LevelStatistics& statistics = winCondition.GetStatistics();
    AddNumbers(parameters,
        {{"moves_limit", winCondition.GetLevelTurnsLimit()}, {"moves_modified", winCondition.GetTurnsModified()},
            {"moves_used", winCondition.GetTurnsUsed()}, {"moves_used_with_auto_aim", statistics.autoAimAssistedShotsFired},
            {"moves_left", winCondition.GetRemainingTurnCount()}, {"moves_bought", winCondition.GetTurnsBought()},
            {"movesplus3_used", statistics.moreTurnsFromAdUsageTimes}, {"movesplus5_used", statistics.moreTurnsWithGemsUsageTimes}});
}

// Reports the first objective alone. A level without objectives gets none of these names.
void AnalyticsParameters::AddObjective(Values& parameters, const LevelWinCondition& winCondition) const
{
    if (winCondition.GetObjectives().empty())
        return;
    const LevelObjective& objective = *winCondition.GetObjectives().front();
    // The kind comes from the game state while the amounts come from the win condition, so both
    // have to belong to the same level.
    const LevelObjectiveType type = m_gameStateObject->levelObjectiveType;
    const bool isRescue = type == LevelObjectiveType::RescueTirlets || type == LevelObjectiveType::RescueGroblets;
    const std::string goal = isRescue ? "goal_rescue_" : "goal_collect_";
    // The kind decides the names too. With RescueTirlets, a target of 8 and 6 rescued,
    // "goal_rescue_total" is 8, "goal_rescue_done" is 6 and "objective_cleared" is 75. One of 8 is
    // 12.5 percent and is sent as 12. The percentage is not capped, so 10 of 8 would give 125.
    parameters[goal + "total"] = std::to_string(objective.GetTarget());
    parameters[goal + "done"] = std::to_string(objective.GetCurrent());
    parameters["objective"] = StringUtils::ToLowerSnakeCase(type);
    // A level may have been won before it began.
    const float percent
        = objective.GetTarget() == 0 ? 100 : 100 * static_cast<float>(objective.GetCurrent()) / static_cast<float>(objective.GetTarget());
    // Halves go to the even number.
    parameters["objective_cleared"] = std::to_string(std::lrint(percent));
}

// Card 1 is the tirlo and card 2 the grob. For each, the name ending in "pwr_up" counts charges
// and the one ending in "used" counts uses.
void AnalyticsParameters::AddUseOfHelp(Values& parameters, const LevelWinCondition& winCondition) const
{
    const LevelStatistics& statistics = winCondition.GetStatistics();
    AddNumbers(parameters,
        {{"offer_bubbles", statistics.moreTurnsOfferCount}, {"card_1_pwr_up", statistics.tirloBoosterChargeCount},
            {"card_slot_1_pwr_up_used", statistics.tirloBoosterUseCount}, {"card_2_pwr_up", statistics.grobBoosterChargeCount},
            {"card_slot_2_pwr_up_used", statistics.grobBoosterUseCount}, {"instant_charge_tirlo_used", statistics.tirloInstantChargeCount},
            {"instant_charge_grob_used", statistics.grobInstantChargeCount}});
}

// Adds to the values it is given and keeps what is there, except for equal names, which it
// overwrites.
void AnalyticsParameters::AddPlayerState(Values& parameters) const
{
    parameters["session_id"] = std::to_string(m_orvel->GetSessionCount());
    AddLevel(parameters);
    AddPossessions(parameters);
    // There are just two modes here: whatever is not a saga level is reported as "eoc_event".
    parameters["game_mode"] = m_gameStateObject->isSagaLevel ? "saga" : "eoc_event";
    // The streak is the one from before the level began, so the result of the level does not alter
    // it. Outside of the event it is sent as 0, even if the game manager counts one.
    const bool hasStreak = m_calendarEvents->IsWinStreakEventActive();
    AddNumbers(parameters, {{"streak_event", hasStreak}, {"streak_level", hasStreak ? m_gameManager->GetWinStreakBeforeLevelStart() : 0}});
}

// The two halves have separate conditions: the first tells of the current level, the second of how
// far the player has come. Either may be missing from the result.
void AnalyticsParameters::AddLevel(Values& parameters) const
{
    // Null until a level has been started, and then these four names are left out. The running
    // attempt is already counted, since PlaytestStatistics raises the number at the start: the
    // first try is sent as 1.
    if (const LevelStats* stats = m_playtestStatistics->GetCurrentLevelStats()) {
        parameters["level"] = std::to_string(m_gameStateObject->levelSequenceNumber);
        parameters["level_id"] = m_gameStateObject->levelSequenceName;
        parameters["level_attempts"] = std::to_string(stats->attempts);
        parameters["level_pack"] = m_levelLoader->GetLevelPackTag();
    }
    // The numbers below are worked out from the level pack. Returning here drops only them, and
    // the event still goes on with the names added so far.
    if (!m_levelLoader->IsLevelPackLoaded()) {
        LogWarning("player_state analytics data requires level pack to be loaded");
        return;
    }
    const int highest = m_levelLoader->GetSagaLevelNumber(m_gameProgress->GetCurrentChapter(), m_gameProgress->GetLastLevel());
    // The event is only fetched while it is active, and -1 says that there is none.
    const int nextInEvent = m_calendarEvents->IsEndOfContentEventActive() ? m_calendarEvents->GetCurrentEndOfContentEvent()->GetNextLevel() : -1;
    AddNumbers(parameters, {{"level_max", highest}, {"eoc_level", m_levelLoader->GetEndOfContentLevel()}, {"event_level_max", nextInEvent}});
}

void AnalyticsParameters::AddPossessions(Values& parameters) const
{
    AddNumbers(parameters,
        {{"bal_gem", m_inventory->GetHardCurrency()}, {"bal_coin", m_inventory->GetSoftCurrency()},
            {"bal_boost_1", m_inventory->GetBoostersAmount(PowerUpIds::Hammer)}, {"bal_boost_2", m_inventory->GetBoostersAmount(PowerUpIds::Rainbow)},
            {"bal_preboost_1", m_inventory->GetBoostersAmount(PowerUpIds::SuperSwap)},
            {"bal_preboost_2", m_inventory->GetBoostersAmount(PowerUpIds::ExtraMoves)},
            {"bal_preboost_3", m_inventory->GetBoostersAmount(PowerUpIds::SuperCharge)}, {"bal_life", m_inventory->GetLivesCount()},
            {"cap_life", m_inventory->GetMaxLivesCount()}, {"bal_cards", m_inventory->GetUnlockedCharactersCount()}});
    // One text with the identifiers separated by commas, and an empty text if no character is
    // unlocked.
    parameters["card_inventory"] = boost::algorithm::join(m_inventory->GetUnlockedCharacterIds(), ",");
}

// Goes through the whole character database, so characters that the player has not unlocked are
// listed as well.
AnalyticsParameters::Values AnalyticsParameters::GetAppStart() const
{
    std::vector<CardState> cards;
    // Level 0 or below takes the unlock price, so GetLevelConfig is only asked for levels from 1
    // up.
    for (const CharacterConfig* character : m_characterDatabase->GetAllCharacters()) {
        const std::string id = character->GetCharacterID();
        const int level = m_characterDatabase->GetCharacterLevel(id);
        cards.push_back({.card_name = id,
            .token_balance = m_inventory->GetCharacterTokensCount(id),
            .total_levels = character->GetMaxLevel(),
            .card_level = level,
            .next_upgrade_at = level <= 0 ? character->GetUnlockPrice() : character->GetLevelConfig(level).UpgradeCost,
            .card_stat_1 = character->GetStatForLevel(level, 1),
            .card_stat_2 = character->GetStatForLevel(level, 2),
            .card_stat_3 = character->GetStatForLevel(level, 3)});
    }
    std::vector<BadgeProgress> badges;
    for (const std::shared_ptr<BadgeState>& badge : m_badgeManager->GetBadgeStates()) {
        // Null after the last tier, where progress is sent as 1. Otherwise a count of 15 with a
        // requirement of 20 gives 0.75; the casts are needed because whole numbers would divide to
        // 0.
        const BadgeLevel* next = badge->GetNextBadgeLevelConfig();
        badges.push_back({.name = badge->GetBadgeType(),
            .tier = badge->GetLevel(),
            .progress = next ? static_cast<float>(badge->GetCount()) / static_cast<float>(next->requirement) : 1});
    }
    return {{"card_states", FormatJson(WriteValue(cards))}, {"badge_states", FormatJson(WriteValue(badges))}};
}

// Smaller than GetAppStart: cards come from the inventory instead of the database, with level and
// tokens only, and badges are just those passed in. It has to be called before the next level
// starts, as that replaces the identifier shared with GetLevelEnd.
AnalyticsParameters::Values AnalyticsParameters::GetLevelEndProgress(const std::vector<std::shared_ptr<BadgeState>>& leveledUpBadges) const
{
    OrderedMap<std::string, CardProgress> cards;
    for (const CharacterInventoryItem* character : m_inventory->GetAllCharacterItems())
        cards[character->id] = {.card_level = character->level, .token_balance = m_inventory->GetCharacterTokensCount(character->id)};
    // Keyed by badge type, so if a type were passed twice the later entry would count. Without any
    // badges the map is still sent, but empty.
    OrderedMap<std::string, int> badges;
    for (const std::shared_ptr<BadgeState>& badge : leveledUpBadges)
        badges[std::string(GetEnumeratorName(badge->GetBadgeType()))] = badge->GetLevel();
    return {{"level_end_key", m_playtestStatistics->GetCurrentLevelAttemptStats().hash}, {"card_state_level_end", FormatJson(WriteValue(cards))},
        {"badges_earned", FormatJson(WriteValue(badges))}};
}

}
