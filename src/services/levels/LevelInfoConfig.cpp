/*
 * Derives from the manifest's level data what is not stored there: a difficulty from the tags, a
 * text for the log, and pools that gather the level names under each tag.
 */
#include "services/levels/LevelInfoConfig.h"
#include "engine/core/Enumeration.h"
#include "engine/core/RecordCode.h"
#include <algorithm>
#include <boost/algorithm/string/join.hpp>

template struct engine::Record<zarn::LevelInfoConfig::LevelPack>;

namespace zarn {

namespace {

// An empty list gives an empty text.
std::string Join(const std::vector<CharacterType>& characters)
{
    std::vector<std::string> names;
    for (const CharacterType character : characters)
        names.emplace_back(engine::GetEnumeratorName(character));
    return boost::algorithm::join(names, ", ");
}

}

LevelDifficulty LevelInfoConfig::LevelMetaData::GetDifficulty() const
{
    // The tags are compared by their text, and one match is enough. The extreme tags are asked
    // first, so a level tagged both "HardLevels" and "NightmareLevels" is Extreme; one with
    // neither kind of tag is Normal.
    const auto hasAnyOf = [&](const auto& known) { return std::ranges::find_first_of(tags, known) != tags.end(); };
    if (hasAnyOf(EXTREME_LEVEL_TAGS))
        return LevelDifficulty::Extreme;
    return hasAnyOf(HARD_LEVEL_TAGS) ? LevelDifficulty::Hard : LevelDifficulty::Normal;
}

std::string LevelInfoConfig::LevelMetaData::ToString() const
{
    const auto getName = [](auto value) { return std::string(engine::GetEnumeratorName(value)); };
    return "Level name: " + levelName + "\nGoal count: " + std::to_string(goalCount) + "\nLevel objective: " + getName(levelObjectiveType)
        + "\nStar limits: " + std::to_string(stars.oneStarScore) + ", " + std::to_string(stars.twoStarsScore) + ", "
        + std::to_string(stars.threeStarsScore) + "\nAvailable tirlos: " + Join(tirlos) + "\nAvailable grobs: " + Join(grobs)
        + "\nRecommended tirlo '" + getName(recommendedTirlo) + "', recommended grob '" + getName(recommendedGrob) + "'";
}

LevelPoolContainer LevelInfoConfig::LevelPack::GetLevelPools() const
{
    LevelPoolContainer pools;
    // A level goes into the pool of each of its tags: one with two tags is listed twice, once in
    // each pool. Names are added in the order of play.
    for (const Chapter& chapter : chapters)
        for (const LevelMetaData& level : chapter.levels)
            for (const std::string& tag : level.tags)
                if (!tag.empty())
                    pools.GetLevelPool(tag).levels.push_back(level.levelName);
    return pools;
}

}
