#pragma once
#include "meta/events/CalendarEventState.h"

namespace zarn {

class GameProgress;
class LevelPoolContainer;

struct EventLevel {
    std::string name = {};
    int number = 0;
};

// Levels beyond the end of the saga, one after the other. Each one won earns trophies.
class EndOfContentEventState : public CalendarEventStateBase<EndOfContentEvent> {
public:
    EndOfContentEventState(engine::Runtime& runtime, std::shared_ptr<const EndOfContentEvent> eventData, GameProgress& gameProgress);

    // Everybody who has the same levels gets the same sequence, also after the next start.
    void GenerateLevelSequence(LevelPoolContainer levelPools);
    int GetLevelSequenceSize() const { return static_cast<int>(m_levelSequence.size()); }

    // Levels count from 1; after the last one the sequence begins again.
    const std::string& GetLevel(int levelNumber) const;
    int GetNextLevel() const { return m_lastCompletedLevel + 1; }
    EventLevel GetNextUncompletedLevel() const;
    int GetLastCompletedLevel() const { return m_lastCompletedLevel; }
    // The level was won, and has earned so many trophies. One that was counted before counts no more.
    void CompleteLevel(int level, int trophies);
    bool IsStarted() const { return m_lastCompletedLevel > 0; }
    int GetCollectedTrophiesCount() const { return GetScore(); }
    void SyncEventProgress(const CalendarEventInfo& eventInfo) override;

    // The player wants to see the event as soon as the map allows.
    bool IsOpenEOCHubScheduled() const { return m_openEOCHubScheduled; }
    void SetOpenEOCHubScheduled(bool scheduled) { m_openEOCHubScheduled = scheduled; }

private:
    GameProgress& m_gameProgress;
    std::vector<std::string> m_levelSequence;
    int m_lastCompletedLevel = 0;
    bool m_openEOCHubScheduled = false;
};

}
