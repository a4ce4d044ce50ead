#pragma once
#include "engine/scene/Service.h"
#include "services/player/LevelRecords.h"
#include "services/player/StarPinataState.h"
#include <string>
#include <vector>

namespace engine {
class Container;
}

namespace zarn {

class IChapterDatabase;
class IUserPrefs;
struct ChapterUpdated;
struct StarTournamentEvent;
struct WinStreakEvent;

// How far the player has come: the place on the map, the best result of every level, and a few small things that last.
class GameProgress : public engine::Service {
public:
    using Service::Service;
    void Inject(engine::Container& services);
    void Initialize();

    // The last level that was won: its chapter, and its number in it. 0 before the first.
    int GetCurrentChapter() const;
    void SetCurrentChapter(int chapter);
    int GetLastLevel() const;
    void SetLastLevel(int level);
    bool LevelPlayedBefore(int chapter, int level) const;
    // The number in the whole saga of the level after the last one that was won.
    int GetHighestSagaLevelNumberReached() const;
    int GetHighestSagaLevelNumberReached(const IChapterDatabase& chapterDatabase) const;

    const RecordCollection& GetRecords() const { return m_records; }
    int GetTotalStarsCollected() const { return m_totalStarsCollected; }
    ChapterRecordCollection& GetChapterRecord(int chapter) { return m_records.GetChapterRecord(chapter); }
    LevelRecord& GetLevelRecord(int chapter, int level) { return GetChapterRecord(chapter).GetLevelRecord(level); }
    std::int64_t GetChapterUpdateTimestamp(int chapter) { return GetChapterRecord(chapter).timestamp; }
    void SaveScore(int chapter, int level, int newScore, int newStars);
    void SyncScores(const std::vector<ChapterUpdated>& chaptersUpdated);
    void SaveScores();
    // Gives stars to results from before there were stars.
    void RecalculateLocalStars(const IChapterDatabase& chapterDatabase);
    void RefreshTotalStars() { m_totalStarsCollected = m_records.GetTotalStarCount(); }

    StarPinataState& GetCurrentStarPinataState() { return m_currentStarPinataState; }
    void SaveLocalStarPinataState();

    int GetPlayerLevel() const;
    void SetPlayerLevel(int level);
    // What the player has had that comes only once, as PlayerStateFlags.
    std::int64_t GetPlayerFlags() const;
    void SetPlayerFlags(std::int64_t flags);
    std::string GetPlayerNickname() const;
    void SetPlayerNickname(const std::string& nickname);
    std::string GetPlayerAvatar() const;
    void SetPlayerAvatar(const std::string& avatar);
    // What the game server last said of both, and others see.
    std::string GetServerNickname() const;
    void SetServerNickname(const std::string& nickname);
    std::string GetServerAvatar() const;
    void SetServerAvatar(const std::string& avatar);
    // Identifiers of the chosen characters, empty when none was chosen.
    std::string GetActiveTirloCharacter() const;
    void SetActiveTirloCharacter(const std::string& characterId);
    std::string GetActiveGrobCharacter() const;
    void SetActiveGrobCharacter(const std::string& characterId);
    std::string GetLastRatedVersion() const;
    void SetLastRatedVersion(const std::string& version);

    int GetCurrentWinStreakTier() const;
    std::string GetCurrentWinStreakId() const;
    void SetWinStreakTier(const std::string& eventId, int tier);
    void ResetWinStreak();
    void SaveNextWinStreakEvent(const WinStreakEvent& event);
    WinStreakEvent ReadNextWinStreakEvent() const;

    std::string GetCurrentEndOfContentEventId() const;
    void SetCurrentEndOfContentEventId(const std::string& eventId);
    void ResetEndOfContentEvent();

    int GetLastStarTournamentScore() const;
    int GetLastStarTournamentRank() const;
    void SaveStarTournamentProgress(const StarTournamentEvent& event, int lastScore, int lastRank);
    StarTournamentEvent GetSavedStarTournamentEvent() const;
    void ResetStarTournamentEvent();

    // Forgets the results in memory; what is stored stays until something is saved.
    void ResetUserProgress();
    // Erases every player on this device.
    void DebugResetEverything();

private:
    // Reads the player's results; runs again for another player.
    void ReadPlayer();
    void LoadSavedScores();
    void MigrateFromLegacyScores();

    IUserPrefs* m_userPrefs = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
    RecordCollection m_records;
    int m_totalStarsCollected = 0;
    StarPinataState m_currentStarPinataState;
};

}
