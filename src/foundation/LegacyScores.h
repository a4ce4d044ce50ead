#pragma once
#include "engine/core/Describe.h"
#include <cstdint>
#include <map>
#include <string>

// How the first versions of the game stored a player's scores. They are read once, and then kept in the new form.
namespace zarn::Legacy {

struct LegacyChapterScores {
    // By the level's number in its chapter.
    std::map<std::string, int> levels;
    std::int64_t timestamp = 0;
};
BOOST_DESCRIBE_STRUCT(LegacyChapterScores, (), (levels, timestamp))

struct LegacyScoreCollection {
    // By the chapter's number.
    std::map<std::string, LegacyChapterScores> chapters;
};
BOOST_DESCRIBE_STRUCT(LegacyScoreCollection, (), (chapters))

}
