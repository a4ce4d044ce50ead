#pragma once
#include "services/levels/LevelInfoConfig.h"
#include "services/levels/LevelPlace.h"
#include <optional>
#include <string_view>

namespace zarn {

struct LevelInChapter {
    int levelNumber = 0;
    int sagaLevelNumber = 0;
    const LevelInfoConfig::Chapter* chapter = nullptr;
    const LevelInfoConfig::LevelMetaData* level = nullptr;
};

// All chapters and levels. Their numbers count from 1; a saga level number counts through all chapters. A player may have come further
// than these levels go, with newer ones on another device, and then stands at their end.
class IChapterDatabase {
public:
    virtual ~IChapterDatabase() = default;

    // None, with a line in the log, for a number that does not exist.
    virtual const LevelInfoConfig::Chapter* GetChapter(int chapterNumber) const = 0;
    virtual const LevelInfoConfig::LevelMetaData* GetLevel(int chapterNumber, int levelNumber) const = 0;
    virtual std::vector<LevelInChapter> GetLevels(int chapterNumber) const = 0;
    virtual const LevelInfoConfig::LevelMetaData* FindLevelByName(std::string_view levelName) const = 0;
    virtual bool IsLastChapter(int chapterNumber) const = 0;
    // 0 before the first chapter.
    virtual int GetSagaLevelNumber(int chapterNumber, int levelNumber) const = 0;
    virtual int GetEndOfContentLevel() const = 0;
    virtual int GetChapterCount() const = 0;
    virtual int GetLevelCountInChapter(int chapterNumber) const = 0;
    // None when there is no such level.
    virtual std::optional<LevelPlace> GetLevelNumber(int sagaLevel) const = 0;
    // The level after the last one that was won; at the end of the saga, that one again.
    virtual LevelPlace GetActiveLevel(int currentChapter, int lastLevel) const = 0;
};

}
