/*
 * Keeps the player's way through the extra levels of an event. GenerateLevelSequence must run
 * before a level is asked for, as it turns the event's names into the list that GetLevel walks in
 * a circle. The last completed level decides both the next level and whether the event counts as
 * started.
 */
#include "meta/events/EndOfContentEventState.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "foundation/GameRandom.h"
#include "services/gameserver/ServerReplies.h"
#include "services/levels/LevelPools.h"
#include "services/player/GameProgress.h"

namespace zarn {

EndOfContentEventState::EndOfContentEventState(
    engine::Runtime& runtime, std::shared_ptr<const EndOfContentEvent> eventData, GameProgress& gameProgress)
    : CalendarEventStateBase(runtime, std::move(eventData))
    , m_gameProgress(gameProgress)
{
}

void EndOfContentEventState::GenerateLevelSequence(LevelPoolContainer levelPools)
{
    m_levelSequence.clear();
    const auto start = static_cast<std::uint32_t>(GetEventData().startDateSec);
    for (std::uint32_t i = 0; const std::string& name : GetEventData().levels) {
        // The seed is the start time plus the position in the event's list: a start of 1000 gives
        // 1000, 1001, 1002. Plain names and empty pools use up a position too, so they don't shift
        // the seeds of later pools.
        GameRandom random(static_cast<int>(i++ + start));
        if (!levelPools.HasLevelPool(name)) {
            m_levelSequence.push_back(name);
            continue;
        }
        const LevelPool& pool = levelPools.GetLevelPool(name);
        if (pool.IsEmpty()) {
            engine::LogWarning("No levels in pool " + pool.name);
            continue;
        }
        m_levelSequence.push_back(pool.levels[static_cast<std::size_t>(random.Range(0, static_cast<int>(pool.levels.size())))]);
        engine::LogInfo(engine::FormatText(
            "Level {0} from pool {1} added to EOC event sequence at index {2}", m_levelSequence.back(), pool.name, m_levelSequence.size() - 1));
    }
}

const std::string& EndOfContentEventState::GetLevel(int levelNumber) const
{
    // With three levels, number 3 gives index 2 and number 4 gives index 0 again.
    return m_levelSequence.at(static_cast<std::size_t>(levelNumber - 1) % m_levelSequence.size());
}

EventLevel EndOfContentEventState::GetNextUncompletedLevel() const { return {.name = GetLevel(GetNextLevel()), .number = GetNextLevel()}; }

void EndOfContentEventState::CompleteLevel(int level, int trophies)
{
    if (level <= m_lastCompletedLevel)
        return;
    m_lastCompletedLevel = level;
    SetScore(GetScore() + trophies);
}

void EndOfContentEventState::SyncEventProgress(const CalendarEventInfo& eventInfo)
{
    // Set first, because IsStarted reads it below. The server's value replaces ours even when it
    // is lower.
    m_lastCompletedLevel = eventInfo.level;
    CalendarEventStateBase::SyncEventProgress(eventInfo);
    if (IsStarted())
        m_gameProgress.SetCurrentEndOfContentEventId(GetEventId());
}

}
