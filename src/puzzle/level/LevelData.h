#pragma once
#include "foundation/definitions/CharacterType.h"
#include "puzzle/config/ObjectiveTypes.h"
#include "puzzle/level/Stars.h"
#include <string>
#include <vector>

namespace zarn {

// One tile of a stored group; the type is its stored code.
struct StoredTile {
    int x = 0;
    int y = 0;
    int direction = 0;
    int variant = 0;
    int modifier = 0;
    int tileObjectType = 0;
};
BOOST_DESCRIBE_STRUCT(StoredTile, (), (x, y, direction, variant, modifier, tileObjectType))

struct StoredGroup {
    int id = 0;
    std::vector<StoredTile> tiles;
};
BOOST_DESCRIBE_STRUCT(StoredGroup, (), (id, tiles))

// Rows of a level as they are stored: a whole level, or a piece of an endless one.
struct LevelSegmentData {
    // Of the cells' layout.
    int version = 1;
    std::vector<std::string> tags = {};
    int numRandomGroupsUsed = 0;
    int height = 0;
    // 11 cells a row from the top, also for the shorter rows.
    std::vector<int> tileData = {};
    std::vector<StoredGroup> groupData = {};
    std::string name = {};
};
BOOST_DESCRIBE_STRUCT(LevelSegmentData, (), (version, tags, numRandomGroupsUsed, height, tileData, groupData, name))

// A level file.
struct LevelData {
    int moveLimit = 0;
    // Stored codes of the first bubbles to shoot.
    std::vector<int> bubbleFeederSequence = {};
    LevelSegmentData segmentData = {};
    LevelObjectiveType levelObjectiveType = LevelObjectiveType::None;
    std::vector<LockObjectiveType> scrollLocks = {};
    Stars stars = {};
    std::vector<CharacterType> grobs = {};
    std::vector<CharacterType> tirlos = {};
    CharacterType recommendedTirlo = CharacterType::None;
    CharacterType recommendedGrob = CharacterType::None;
    std::vector<std::string> tags = {};
};
BOOST_DESCRIBE_STRUCT(LevelData, (),
    (moveLimit, bubbleFeederSequence, segmentData, levelObjectiveType, scrollLocks, stars, grobs, tirlos, recommendedTirlo, recommendedGrob, tags))

}
