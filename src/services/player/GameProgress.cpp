/*
 * Keeps one player's progress in two ways: level results and the star pinata state are held in
 * memory and stored as text records, while the small values go straight to the user preferences at
 * each call. Inject has to come before Initialize, which reads the player and does so again
 * whenever the user changes. Results come from storage, from SaveScore or from SyncScores, and
 * each of these paths ends by counting the total stars anew.
 */
#include "services/player/GameProgress.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "foundation/LegacyScores.h"
#include "foundation/StringUtils.h"
#include "meta/events/CalendarEvents.h"
#include "services/ServiceSignals.h"
#include "services/gameserver/ServerReplies.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/StoredRecord.h"

using namespace engine;

namespace zarn {

namespace {

// Stored values are found by these exact texts, so after a change of one the old value is no
// longer found and its getter returns the fallback.
const std::string KEY_PLAYER_DATA_VERSION = "PlayerDataVersion";
const std::string KEY_LAST_RATED_VERSION = "RatingPromptLastRatedVersion";
const std::string KEY_CURRENT_CHAPTER = "CurrentChapter";
const std::string KEY_LAST_LEVEL = "LastLevel";
const std::string KEY_STAR_PINATA = "StarPinata";
const std::string KEY_PLAYER_LEVEL = "PlayerLevel";
const std::string KEY_PLAYER_FLAGS = "PlayerFlags";
const std::string KEY_PLAYER_NICKNAME = "PlayerNickname";
const std::string KEY_PLAYER_AVATAR = "PlayerAvatar";
const std::string KEY_SERVER_NICKNAME = "ServerNickname";
const std::string KEY_SERVER_AVATAR = "ServerAvatar";
const std::string KEY_SELECTED_CHARACTER_A = "SelectedCharacterA";
const std::string KEY_SELECTED_CHARACTER_B = "SelectedCharacterB";
const std::string KEY_WINSTREAK = "winstreak";
const std::string KEY_CURRENT_WINSTREAK_ID = "current_winstreak_id";
const std::string KEY_NEXT_WINSTREAK_ID = "next_winstreak_id";
const std::string KEY_NEXT_WINSTREAK_START = "next_winstreak_start";
const std::string KEY_NEXT_WINSTREAK_END = "next_winstreak_end";
const std::string KEY_CURRENT_EOC_ID = "current_eoc_id";
const std::string KEY_CURRENT_STARTOURNAMENT_ID = "current_startournament_id";
const std::string KEY_CURRENT_STARTOURNAMENT_START = "current_startournament_start";
const std::string KEY_CURRENT_STARTOURNAMENT_END = "current_startournament_end";
const std::string KEY_LAST_STARTOURNAMENT_SCORE = "startournament_score";
const std::string KEY_LAST_STARTOURNAMENT_RANK = "startournament_rank";
const std::string KEY_LEGACY_SCORES = "Scores";
const std::string KEY_LEVEL_RECORDS = "LevelRecords";

// Stands for an event that the server never named.
const std::string NO_EVENT = "default_set_by_client";
// Written after each read of a player, so a stored 1 marks results that still lie under the legacy
// key.
constexpr int CURRENT_DATA_VERSION = 2;

}

void GameProgress::Inject(Container& services)
{
    services.Get(m_userPrefs);
    m_chapterDatabase = services.Find<IChapterDatabase>();
}

void GameProgress::Initialize()
{
    Listen<GameSignals::UserChanged>([this] { ReadPlayer(); });
    // The handler covers later changes of user; the player who is current now has to be read here.
    ReadPlayer();
}

void GameProgress::ReadPlayer()
{
    // Loading puts in chapters one by one, so without this the previous player's chapters would
    // stay wherever the new player has none.
    ResetUserProgress();
    m_currentStarPinataState = ReadStoredRecord<StarPinataState>(*m_userPrefs, KEY_STAR_PINATA);
    // A player without a stored version gets 0 and takes the loading branch, as 2 does; only 1
    // migrates.
    const int version = m_userPrefs->GetInt(KEY_PLAYER_DATA_VERSION);
    if (version == 1) {
        LogInfo("Migrating player data from version " + std::to_string(version) + " to " + std::to_string(CURRENT_DATA_VERSION));
        MigrateFromLegacyScores();
    } else {
        // Whoever goes back from a later version of the game keeps all results that this one understands.
        LoadSavedScores();
    }
    // Set after the migration so that it runs once: the next read finds 2 and loads
    // KEY_LEVEL_RECORDS instead.
    m_userPrefs->SetInt(KEY_PLAYER_DATA_VERSION, CURRENT_DATA_VERSION);
    // Earlier versions did not remember what the game server said, only what they had made of it.
    for (const auto& [server, own] : {std::pair(KEY_SERVER_NICKNAME, KEY_PLAYER_NICKNAME), std::pair(KEY_SERVER_AVATAR, KEY_PLAYER_AVATAR)})
        if (!m_userPrefs->HasString(server))
            m_userPrefs->SetString(server, m_userPrefs->GetString(own));
}

// Rebuilds the records from the stored list through AddLevelRecord and AddChapterRecord, which
// refuse numbers below 1 with a warning. When a number occurs twice, the later entry replaces the
// earlier one.
void GameProgress::LoadSavedScores()
{
    for (const auto& stored : ReadStoredRecord<SerializableRecordCollection>(*m_userPrefs, KEY_LEVEL_RECORDS).chapters) {
        ChapterRecordCollection chapter(stored.chapterNumber);
        chapter.timestamp = stored.timestamp;
        for (const LevelRecord& record : stored.levels)
            chapter.AddLevelRecord(record);
        m_records.AddChapterRecord(std::move(chapter));
    }
    RefreshTotalStars();
}

// Turns the old form, a score by the names of chapter and level, into records. Their stars stay 0,
// which is how RecalculateLocalStars recognises them later.
void GameProgress::MigrateFromLegacyScores()
{
    for (const auto& [name, stored] : ReadStoredRecord<Legacy::LegacyScoreCollection>(*m_userPrefs, KEY_LEGACY_SCORES).chapters) {
        // A chapter or level whose name is no number is passed over without stopping the rest, and
        // is gone once the old key is deleted.
        const std::optional<int> number = StringUtils::ParseNumber(name);
        if (!number)
            continue;
        ChapterRecordCollection chapter(*number);
        chapter.timestamp = stored.timestamp;
        for (const auto& [levelName, score] : stored.levels)
            if (const std::optional<int> level = StringUtils::ParseNumber(levelName))
                chapter.AddLevelRecord({.id = *level, .score = score});
        m_records.AddChapterRecord(std::move(chapter));
    }
    SaveScores();
    m_userPrefs->DeleteKey(KEY_LEGACY_SCORES);
}

int GameProgress::GetCurrentChapter() const { return m_userPrefs->GetInt(KEY_CURRENT_CHAPTER); }
void GameProgress::SetCurrentChapter(int chapter) { m_userPrefs->SetInt(KEY_CURRENT_CHAPTER, chapter); }
int GameProgress::GetLastLevel() const { return m_userPrefs->GetInt(KEY_LAST_LEVEL); }
void GameProgress::SetLastLevel(int level) { m_userPrefs->SetInt(KEY_LAST_LEVEL, level); }

bool GameProgress::LevelPlayedBefore(int chapter, int level) const
{
    // Compares the chapter first, then the level: when the last win is chapter 3, level 5, then
    // 2/9 and 3/5 count as played, but 3/6 and 4/1 do not.
    return chapter < GetCurrentChapter() || (chapter == GetCurrentChapter() && level <= GetLastLevel());
}

int GameProgress::GetHighestSagaLevelNumberReached() const
{
    // Without a catalog there is only the first level.
    return m_chapterDatabase ? GetHighestSagaLevelNumberReached(*m_chapterDatabase) : 1;
}

int GameProgress::GetHighestSagaLevelNumberReached(const IChapterDatabase& chapterDatabase) const
{
    // The catalog turns chapter and level into one running number, and the next level is one more:
    // a last win at 41 gives 42.
    return chapterDatabase.GetSagaLevelNumber(GetCurrentChapter(), GetLastLevel()) + 1;
}

// Creates the chapter and the level when they have no record yet, keeps the better of old and new
// for score and stars separately, then stores all chapters again. The place on the map does not
// move; that takes SetCurrentChapter and SetLastLevel.
void GameProgress::SaveScore(int chapter, int level, int newScore, int newStars)
{
    GetChapterRecord(chapter).UpdateScore(level, newScore, newStars);
    SaveScores();
}

void GameProgress::SyncScores(const std::vector<ChapterUpdated>& chaptersUpdated)
{
    for (const ChapterUpdated& updated : chaptersUpdated) {
        ChapterRecordCollection& chapter = GetChapterRecord(updated.chapter);
        // The server's time is taken over as it is, while scores and stars go through UpdateScore
        // and so never fall below what is already here.
        chapter.timestamp = updated.updateTime;
        for (const LevelRecord& record : updated.levels)
            chapter.UpdateScore(record.id, record.score, record.stars);
        LogInfo("Chapter " + std::to_string(updated.chapter) + " synced with server");
    }
    SaveScores();
}

// Stores every chapter in memory as one text, ordered by chapter and level because both maps are
// sorted. Empty records that a lookup has created are stored too.
void GameProgress::SaveScores()
{
    SerializableRecordCollection stored;
    for (const auto& [number, chapter] : m_records)
        stored.chapters.push_back({number, chapter.timestamp, chapter.GetAllLevelRecords()});
    m_userPrefs->SetString(KEY_LEVEL_RECORDS, Record<SerializableRecordCollection>::WriteText(stored));
    RefreshTotalStars();
}

// Rates records without stars by their score, with the star data of the level in the catalog. A
// level that the catalog doesn't know keeps 0 stars and is named in the log. The new stars stay in
// memory until SaveScores runs.
void GameProgress::RecalculateLocalStars(const IChapterDatabase& chapterDatabase)
{
    for (auto& [number, chapter] : m_records)
        for (auto& [level, record] : chapter.GetLevelRecords()) {
            // Stars that are already there stay, even if the catalog would now rate the score
            // differently.
            if (record.stars != 0)
                continue;
            if (const LevelInfoConfig::LevelMetaData* info = chapterDatabase.GetLevel(number, level))
                record.stars = info->stars.GetStarRating(record.score);
            else
                LogWarning("Invalid record (level " + std::to_string(level) + " chapter " + std::to_string(number) + ") saved to GameProgress");
        }
    RefreshTotalStars();
}

// Changes made through the reference from GetCurrentStarPinataState last only once this has run;
// the next ReadPlayer replaces whatever was not stored.
void GameProgress::SaveLocalStarPinataState()
{
    m_userPrefs->SetString(KEY_STAR_PINATA, Record<StarPinataState>::WriteText(m_currentStarPinataState));
}

int GameProgress::GetPlayerLevel() const { return m_userPrefs->GetInt(KEY_PLAYER_LEVEL, 1); }
void GameProgress::SetPlayerLevel(int level) { m_userPrefs->SetInt(KEY_PLAYER_LEVEL, level); }
std::int64_t GameProgress::GetPlayerFlags() const { return m_userPrefs->GetLong(KEY_PLAYER_FLAGS); }
void GameProgress::SetPlayerFlags(std::int64_t flags) { m_userPrefs->SetLong(KEY_PLAYER_FLAGS, flags); }
std::string GameProgress::GetPlayerNickname() const { return m_userPrefs->GetString(KEY_PLAYER_NICKNAME); }
void GameProgress::SetPlayerNickname(const std::string& nickname) { m_userPrefs->SetString(KEY_PLAYER_NICKNAME, nickname); }
std::string GameProgress::GetPlayerAvatar() const { return m_userPrefs->GetString(KEY_PLAYER_AVATAR); }
void GameProgress::SetPlayerAvatar(const std::string& avatar) { m_userPrefs->SetString(KEY_PLAYER_AVATAR, avatar); }
std::string GameProgress::GetServerNickname() const { return m_userPrefs->GetString(KEY_SERVER_NICKNAME); }
void GameProgress::SetServerNickname(const std::string& nickname) { m_userPrefs->SetString(KEY_SERVER_NICKNAME, nickname); }
std::string GameProgress::GetServerAvatar() const { return m_userPrefs->GetString(KEY_SERVER_AVATAR); }
void GameProgress::SetServerAvatar(const std::string& avatar) { m_userPrefs->SetString(KEY_SERVER_AVATAR, avatar); }
std::string GameProgress::GetActiveTirloCharacter() const { return m_userPrefs->GetString(KEY_SELECTED_CHARACTER_A); }
void GameProgress::SetActiveTirloCharacter(const std::string& characterId) { m_userPrefs->SetString(KEY_SELECTED_CHARACTER_A, characterId); }
std::string GameProgress::GetActiveGrobCharacter() const { return m_userPrefs->GetString(KEY_SELECTED_CHARACTER_B); }
void GameProgress::SetActiveGrobCharacter(const std::string& characterId) { m_userPrefs->SetString(KEY_SELECTED_CHARACTER_B, characterId); }
std::string GameProgress::GetLastRatedVersion() const { return m_userPrefs->GetString(KEY_LAST_RATED_VERSION); }
void GameProgress::SetLastRatedVersion(const std::string& version) { m_userPrefs->SetString(KEY_LAST_RATED_VERSION, version); }

int GameProgress::GetCurrentWinStreakTier() const { return m_userPrefs->GetInt(KEY_WINSTREAK); }
std::string GameProgress::GetCurrentWinStreakId() const { return m_userPrefs->GetString(KEY_CURRENT_WINSTREAK_ID, NO_EVENT); }

void GameProgress::SetWinStreakTier(const std::string& eventId, int tier)
{
    m_userPrefs->SetString(KEY_CURRENT_WINSTREAK_ID, eventId);
    m_userPrefs->SetInt(KEY_WINSTREAK, tier);
}

// Deletes the keys rather than storing zeros, so the identifier reads as NO_EVENT again and the
// tier as 0. The next event that was saved stays.
void GameProgress::ResetWinStreak()
{
    m_userPrefs->DeleteKey(KEY_CURRENT_WINSTREAK_ID);
    m_userPrefs->DeleteKey(KEY_WINSTREAK);
}

void GameProgress::SaveNextWinStreakEvent(const WinStreakEvent& event)
{
    m_userPrefs->SetString(KEY_NEXT_WINSTREAK_ID, event.id);
    m_userPrefs->SetLong(KEY_NEXT_WINSTREAK_START, event.startDateSec);
    m_userPrefs->SetLong(KEY_NEXT_WINSTREAK_END, event.endDateSec);
}

// When nothing was saved, this gives NO_EVENT with both dates 0, so callers have to look at the
// identifier before they use the dates.
WinStreakEvent GameProgress::ReadNextWinStreakEvent() const
{
    return {m_userPrefs->GetString(KEY_NEXT_WINSTREAK_ID, NO_EVENT), m_userPrefs->GetLong(KEY_NEXT_WINSTREAK_START),
        m_userPrefs->GetLong(KEY_NEXT_WINSTREAK_END)};
}

std::string GameProgress::GetCurrentEndOfContentEventId() const { return m_userPrefs->GetString(KEY_CURRENT_EOC_ID, NO_EVENT); }
void GameProgress::SetCurrentEndOfContentEventId(const std::string& eventId) { m_userPrefs->SetString(KEY_CURRENT_EOC_ID, eventId); }
void GameProgress::ResetEndOfContentEvent() { m_userPrefs->DeleteKey(KEY_CURRENT_EOC_ID); }

int GameProgress::GetLastStarTournamentScore() const { return m_userPrefs->GetInt(KEY_LAST_STARTOURNAMENT_SCORE); }
int GameProgress::GetLastStarTournamentRank() const { return m_userPrefs->GetInt(KEY_LAST_STARTOURNAMENT_RANK); }

void GameProgress::SaveStarTournamentProgress(const StarTournamentEvent& event, int lastScore, int lastRank)
{
    m_userPrefs->SetString(KEY_CURRENT_STARTOURNAMENT_ID, event.id);
    m_userPrefs->SetLong(KEY_CURRENT_STARTOURNAMENT_START, event.startDateSec);
    m_userPrefs->SetLong(KEY_CURRENT_STARTOURNAMENT_END, event.endDateSec);
    m_userPrefs->SetInt(KEY_LAST_STARTOURNAMENT_SCORE, lastScore);
    m_userPrefs->SetInt(KEY_LAST_STARTOURNAMENT_RANK, lastRank);
}

StarTournamentEvent GameProgress::GetSavedStarTournamentEvent() const
{
    return {m_userPrefs->GetString(KEY_CURRENT_STARTOURNAMENT_ID, NO_EVENT), m_userPrefs->GetLong(KEY_CURRENT_STARTOURNAMENT_START),
        m_userPrefs->GetLong(KEY_CURRENT_STARTOURNAMENT_END)};
}

void GameProgress::ResetStarTournamentEvent()
{
    // These are the five keys that SaveStarTournamentProgress writes; a key added there belongs
    // here too, or its value outlives the event.
    for (const std::string& key : {KEY_CURRENT_STARTOURNAMENT_ID, KEY_CURRENT_STARTOURNAMENT_START, KEY_CURRENT_STARTOURNAMENT_END,
             KEY_LAST_STARTOURNAMENT_SCORE, KEY_LAST_STARTOURNAMENT_RANK})
        m_userPrefs->DeleteKey(key);
}

void GameProgress::ResetUserProgress()
{
    // This destroys the records that GetChapterRecord and GetLevelRecord hand out references to,
    // so none may be held across a change of user.
    m_records.clear();
    m_totalStarsCollected = 0;
    m_currentStarPinataState = {};
}

// Both places have to be cleared: if the results stayed in memory, the next SaveScores would store
// them again.
void GameProgress::DebugResetEverything()
{
    ResetUserProgress();
    m_userPrefs->DeleteAll();
}

}
