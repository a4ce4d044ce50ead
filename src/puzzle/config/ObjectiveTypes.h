/*
 * Names the goals of levels and of scroll locks in two separate enums.
 */
#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// What wins a level.
enum class LevelObjectiveType {
    // The gaps between the numbers leave room for new objectives without renumbering.
    None = 0,
    RescueTirlets = 10,
    RescueGroblets = 11,
    PopAllBubbles = 12,
    CollectAllCollectibles = 13,
    DefeatEnemies = 100,
    ScoreLimit = 200,
    OpenAllLocks = 300,
};
BOOST_DESCRIBE_ENUM(
    LevelObjectiveType, None, RescueTirlets, RescueGroblets, PopAllBubbles, CollectAllCollectibles, DefeatEnemies, ScoreLimit, OpenAllLocks)

// What opens a scroll lock.
enum class LockObjectiveType {
    // 0 is a real objective here, so a zeroed value means DefeatEnemies, not none.
    DefeatEnemies = 0,
    CollectKeys = 1,
    CollectCollectibles = 2,
};
BOOST_DESCRIBE_ENUM(LockObjectiveType, DefeatEnemies, CollectKeys, CollectCollectibles)

}
