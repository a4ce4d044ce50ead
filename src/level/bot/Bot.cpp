/*
 * Finds shots for a level that plays itself, checks the bubbles on offer against the grid, and
 * keeps a log of each level. The BotActive signal brings the setup, and EnterLevel the input of
 * the current level. For each shot, SetUpNewShot resets the sweep, GetNextAimDirection gives one
 * aim after the other, StoreBestShot keeps the best, and RandomShotFromPossibleShots delivers the
 * choice. Errors gather in the current log until the level ends, and NextLevel files that log
 * away.
 */
#include "level/bot/Bot.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "gridview/GridView.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/carousel/CarouselLogic.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "services/Orvel.h"
#include "services/backend/nimb/GameLogs.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

// From -3.5 to 3.5 in steps of 0.25 makes 29 aims. All three are exact as floats, so the sweep
// meets LAST_AIM without drift.
constexpr float FIRST_AIM = -3.5F;
constexpr float LAST_AIM = 3.5F;
constexpr float AIM_STEP = 0.25F;
// Above the catapult.
constexpr float AIM_HEIGHT = -2;

std::string GetDateText(LocalTime time)
{
    const auto day = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss clock(time - day);
    std::array<char, 40> text{};
    std::snprintf(text.data(), text.size(), "%02u.%02u.%04d %d:%02d", static_cast<unsigned>(date.day()), static_cast<unsigned>(date.month()),
        static_cast<int>(date.year()), static_cast<int>(clock.hours().count()), static_cast<int>(clock.minutes().count()));
    return text.data();
}

}

// Writes the entries of data only; errors show up once NoteErrors has made an entry of them.
std::string BotLevelLog::ToString() const
{
    std::string text;
    for (const auto& [key, value] : data)
        text += key + ": " + value + "\n";
    return text;
}

void Bot::Inject(Container& services) { services.Get(m_chapterDatabase, m_gameManager, m_gameState, m_orvel); }

void Bot::Initialize()
{
    Listen<GameSignals::BotActive>([this](const BotSetup& setup) { BotActivation(setup); });
    Listen<GameSignals::LevelCompleted>([this] { NoteErrors(); });
    Listen<GameSignals::LevelFailed>([this] { NoteErrors(); });
}

void Bot::BotActivation(const BotSetup& setup)
{
    // At least 1, as clamp needs an upper bound that isn't below the lower one. With 120 levels,
    // an endLevel of 500 becomes 120 and 0 becomes 1.
    const int lastLevel = std::max(m_chapterDatabase->GetEndOfContentLevel(), 1);
    m_setup = setup;
    m_setup.startLevel = std::clamp(setup.startLevel, 1, lastLevel);
    m_setup.endLevel = std::clamp(setup.endLevel, 1, lastLevel);
    m_isShotCalculated = false;
    m_isEvaluating = IsAiming();
    m_bestShotType = TileObjectType::Empty;
    // A setup that doesn't aim leaves the log and the validated shots as they were.
    if (!IsAiming())
        return;
    m_validatedShots.clear();
    if (!m_setup.preserveLogs)
        NewLevelLog();
}

void Bot::EnterLevel(GridInput& gridInput)
{
    // Only the address is kept, so the input has to live for as long as shots are set up with it.
    m_gridInput = &gridInput;
    m_levelNumber = m_gameManager->GetSagaLevelNumber();
    m_validatedShots.clear();
    // With preserved logs, playing a level again adds no second header; after NextLevel the log is
    // empty and gets one.
    if (!m_setup.preserveLogs || m_currentLevelLog.IsEmpty())
        CollectLevelBaseData();
}

void Bot::CollectLevelBaseData()
{
    Note("Level number", std::to_string(m_levelNumber));
    Note("Chapter-Level", m_gameManager->GetLevelIndexAndChapterIndex(m_levelNumber).ToString());
    Note("Level name", m_gameState->levelSequenceName);
}

void Bot::SetUpNewShot()
{
    m_isEvaluating = true;
    m_isShotCalculated = false;
    m_possibleShots.clear();
    m_aimPosX = FIRST_AIM;
    m_bestShotGroupSize = 0;
    m_bestShotType = TileObjectType::Empty;
    ValidateShootableBubbles();
}

Vec2 Bot::GetNextAimDirection()
{
    const Vec2 aim{m_aimPosX, AIM_HEIGHT};
    // Decided before the step: at 3.25 the flag stays true, and the call that returns 3.5 turns it
    // off, so the last aim is still to be evaluated.
    m_isEvaluating = m_aimPosX < LAST_AIM;
    m_aimPosX += AIM_STEP;
    return aim;
}

void Bot::StoreBestShot(Vec2 aim, int groupSize, TileObjectType shotType)
{
    // A tie keeps the earlier aim, and a group of 0 is never stored. Sizes 3, 5, 5 leave the first
    // 5.
    if (groupSize <= m_bestShotGroupSize)
        return;
    m_possibleShots = {aim};
    m_bestShotGroupSize = groupSize;
    m_bestShotType = shotType;
}

Vec2 Bot::RandomShotFromPossibleShots()
{
    // Also covers a sweep that found nothing, so Pick doesn't get an empty list.
    if (m_possibleShots.empty() || m_setup.mode == BotMode::CompletelyRandom)
        return GetRandomDirection();
    return GetRuntime().GetRandom().Pick(m_possibleShots);
}

Vec2 Bot::GetRandomDirection() { return {GetRuntime().GetRandom().Range(FIRST_AIM, LAST_AIM), AIM_HEIGHT}; }

void Bot::ValidateShootableBubbles()
{
    if (!m_gridInput || !m_gameState->levelManager)
        return;
    ZarnGameLogic& logic = m_gameState->levelManager->GetLogic();
    const CarouselLogic& queue = m_gridInput->GetCarouselLogic();
    // Shots of a predefined sequence are fixed beforehand and needn't match the grid.
    if (!logic.GetBubbleFeeder().GetPreDefinedSequence().empty())
        return;
    const GameGrid& grid = logic.GetGrid();
    const std::array shots{queue.GetActiveShotType(), queue.GetNextShotType(), queue.GetThirdShotType()};
    // As the catapult counts: glued and frozen ones can be matched, too.
    const auto isOnGrid = [&](TileObjectType type) { return IsBasicBubble(type) && grid.GetCountForBubbleTypeBelowScrollLock(type) > 0; };
    const auto colors = std::ranges::count_if(grid.GetCountsOfColoredBubblesBelowScrollLock(), [](int count) { return count > 0; });
    // With a single colour left and one shot that fits it, the others may miss: if only one colour
    // remains, two useless shots beside a useful one are no error.
    if (colors == 0 || (colors == 1 && std::ranges::any_of(shots, isOnGrid)))
        return;
    // A third shot is in order with the additional slot, or while one of the shots is a Tirlo
    // booster.
    if (queue.GetThirdShotType() != TileObjectType::Empty && !queue.HasAdditionalSlot() && std::ranges::none_of(shots, IsTirloBooster))
        ReportError("Third shot available even though booster is not active!");
    // Forgets colours that have left the queue, so they are checked again on their return. While a
    // colour stays it is checked once, on arrival, and isn't reported if its last bubbles vanish
    // from the grid later.
    std::erase_if(m_validatedShots, [&](TileObjectType type) { return std::ranges::find(shots, type) == shots.end(); });
    for (const TileObjectType type : shots)
        if (IsBasicBubble(type) && m_validatedShots.insert(type).second && !isOnGrid(type))
            ReportError("Shot " + std::string(GetEnumeratorName(type)) + " not found on grid!");
}

void Bot::ReportError(const std::string& error)
{
    LogWarning(error);
    m_currentLevelLog.errors.push_back(error);
}

void Bot::AddLevelData(const OrderedMap<std::string, std::string>& data)
{
    for (const auto& [key, value] : data)
        Note(key, value);
}

// The level has ended, one way or the other.
void Bot::NoteErrors()
{
    if (!IsAiming())
        return;
    // Has to be read before the exchange below empties the list, which keeps these errors from
    // counting for the next level.
    const bool hasErrors = !m_currentLevelLog.errors.empty();
    std::string details;
    for (const std::string& error : std::exchange(m_currentLevelLog.errors, {}))
        details += error + "\n";
    if (hasErrors)
        Note("Error Details", details);
    Note("Finished level without errors", hasErrors ? "False" : "True");
}

void Bot::StoreCurrentLogs() { m_levelLogs.push_back(std::exchange(m_currentLevelLog, {})); }

int Bot::NextLevel()
{
    // Comes before the summary is written, so that the final level is part of it.
    StoreCurrentLogs();
    m_validatedShots.clear();
    // With levels 3 to 5, level 3 is followed by 4, 5 and then 3 again.
    if (++m_levelNumber > m_setup.endLevel) {
        LogInfo("[Bot] Final level reached. Starting over...");
        m_levelNumber = m_setup.startLevel;
        WriteFinalLogs();
    }
    return m_levelNumber;
}

void Bot::WriteFinalLogs() const
{
    std::string summary = "[Bot] Play summary:\n" + GetDateText(GetClock().GetLocal()) + "\n\n";
    for (const BotLevelLog& log : m_levelLogs)
        summary += log.ToString() + "\n---------------\n";
    // The collected logs aren't cleared here.
    LogInfo(summary);
    if (m_setup.sendLogs)
        PostSummary(summary);
}

void Bot::PostSummary(const std::string& summary) const
{
    constexpr const char* TITLE = "Bot Summary";
    // Neither callback captures the bot, so an answer doesn't depend on the bot still being there.
    const auto onError = [](Nimb::GameLogs::ErrorCode code, const std::string& message) {
        LogError("Error " + std::string(GetEnumeratorName(code)) + " with message " + message);
    };
    // Without game logs the summary isn't posted, and the failure goes through the same handler as
    // a failed upload.
    if (Nimb::GameLogs* logs = m_orvel->GetGameLogs())
        logs->Post(
            TITLE, {{.description = TITLE, .fileName = "bot_summary.txt", .contentType = "text/plain", .content = summary}},
            [](std::int64_t uploadId) { LogInfo("Bot data sent: Log Id: " + std::to_string(uploadId)); }, onError);
    else
        onError(Nimb::GameLogs::ErrorCode::NetworkError, "nobody is logged in");
}

}
