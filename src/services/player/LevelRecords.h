#pragma once
#include "engine/core/Describe.h"
#include <cstdint>
#include <map>
#include <vector>

namespace zarn {

// The best that the player has reached in one level.
struct LevelRecord {
    // The level's number in its chapter, from 1.
    int id = 0;
    int score = 0;
    int stars = 0;
};
BOOST_DESCRIBE_STRUCT(LevelRecord, (), (id, score, stars))

// The player's results in one chapter.
class ChapterRecordCollection {
public:
    explicit ChapterRecordCollection(int chapterNumber = 0)
        : chapterNumber(chapterNumber)
    {
    }

    int chapterNumber;
    // When the server last changed these results, by its own clock; 0 when it never told us.
    std::int64_t timestamp = 0;

    std::vector<LevelRecord> GetAllLevelRecords() const;
    const std::map<int, LevelRecord>& GetLevelRecords() const { return m_levels; }
    std::map<int, LevelRecord>& GetLevelRecords() { return m_levels; }
    void AddLevelRecord(const LevelRecord& record);
    // An empty record for a level that was never won.
    LevelRecord& GetLevelRecord(int level);
    // Neither the score nor the stars ever get worse.
    void UpdateScore(int level, int newScore, int newStars);
    int GetChapterStarCount() const;

private:
    std::map<int, LevelRecord> m_levels;
};

// The player's results in all chapters, by the chapter's number.
class RecordCollection : public std::map<int, ChapterRecordCollection> {
public:
    int GetTotalStarCount() const;
    ChapterRecordCollection& GetChapterRecord(int chapterNumber);
    void AddChapterRecord(ChapterRecordCollection chapter);
};

// How results are stored.
struct SerializableChapterRecordCollection {
    int chapterNumber = 0;
    std::int64_t timestamp = 0;
    std::vector<LevelRecord> levels = {};
};
BOOST_DESCRIBE_STRUCT(SerializableChapterRecordCollection, (), (chapterNumber, timestamp, levels))

struct SerializableRecordCollection {
    std::vector<SerializableChapterRecordCollection> chapters;
};
BOOST_DESCRIBE_STRUCT(SerializableRecordCollection, (), (chapters))

}
