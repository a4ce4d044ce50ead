/*
 * Holds results in two nested sorted maps, chapters by number and levels by number within them.
 * Add methods replace a whole entry, lookups create what is missing, and star counts are summed
 * anew at each call.
 */
#include "services/player/LevelRecords.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::SerializableRecordCollection>;

namespace zarn {

std::vector<LevelRecord> ChapterRecordCollection::GetAllLevelRecords() const
{
    std::vector<LevelRecord> records;
    for (const auto& [level, record] : m_levels)
        records.push_back(record);
    return records;
}

// Replaces a record of the same number even by a worse one; keeping the better is left to
// UpdateScore.
void ChapterRecordCollection::AddLevelRecord(const LevelRecord& record)
{
    if (record.id > 0)
        m_levels[record.id] = record;
    else
        engine::LogWarning("Cannot add level with invalid number: " + std::to_string(record.id));
}

// An existing record is left alone, and a new one gets its number at once, so that it is stored
// under the right level.
LevelRecord& ChapterRecordCollection::GetLevelRecord(int level) { return m_levels.try_emplace(level, LevelRecord{.id = level}).first->second; }

void ChapterRecordCollection::UpdateScore(int level, int newScore, int newStars)
{
    LevelRecord& record = GetLevelRecord(level);
    // Each maximum stands by itself: 5000 points with 1 star, then 4000 with 2, leaves 5000 with
    // 2.
    record.score = std::max(record.score, newScore);
    record.stars = std::max(record.stars, newStars);
}

int ChapterRecordCollection::GetChapterStarCount() const
{
    int stars = 0;
    for (const auto& [level, record] : m_levels)
        stars += record.stars;
    return stars;
}

int RecordCollection::GetTotalStarCount() const
{
    int stars = 0;
    for (const auto& [number, chapter] : *this)
        stars += chapter.GetChapterStarCount();
    return stars;
}

ChapterRecordCollection& RecordCollection::GetChapterRecord(int chapterNumber) { return try_emplace(chapterNumber, chapterNumber).first->second; }

void RecordCollection::AddChapterRecord(ChapterRecordCollection chapter)
{
    if (chapter.chapterNumber > 0)
        insert_or_assign(chapter.chapterNumber, std::move(chapter));
    else
        engine::LogWarning("Cannot add chapter with invalid number: " + std::to_string(chapter.chapterNumber));
}

}
