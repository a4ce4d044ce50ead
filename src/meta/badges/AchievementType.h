/*
 * Numbers the badges in blocks and tells the kind of a badge by the block that its number falls
 * in. The checks compare plain numbers, so a new badge gets its kind from its value alone, and
 * None, as 0, belongs to no kind.
 */
#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// Which badge. The server knows badges by these numbers.
enum class AchievementType {
    None = 0,
    SimpleDispose1 = 1,
    SimpleDispose2 = 2,
    SimpleDispose3 = 3,
    SimpleDispose4 = 4,
    SimpleDispose5 = 5,
    SimpleDispose6 = 6,
    SimpleDispose7 = 7,
    SimpleDispose8 = 8,
    SimpleDispose9 = 9,
    SimpleDispose10 = 10,
    GoalTypeDispose1 = 101,
    GoalTypeDispose2 = 102,
    GoalTypeDispose3 = 103,
    GoalTypeDispose4 = 104,
    GoalTypeDispose5 = 105,
    RubberBounce = 301,
    EnterPortal = 302,
    SimpleAimline3 = 303,
    SimpleAimline4 = 304,
    SimpleAimline5 = 305,
};
// Boost.Describe knows just the names listed here, so a new enumerator has to be added to this
// list too.
BOOST_DESCRIBE_ENUM(AchievementType, None, SimpleDispose1, SimpleDispose2, SimpleDispose3, SimpleDispose4, SimpleDispose5, SimpleDispose6,
    SimpleDispose7, SimpleDispose8, SimpleDispose9, SimpleDispose10, GoalTypeDispose1, GoalTypeDispose2, GoalTypeDispose3, GoalTypeDispose4,
    GoalTypeDispose5, RubberBounce, EnterPortal, SimpleAimline3, SimpleAimline4, SimpleAimline5)

namespace BadgeMethods {

constexpr bool IsBetween(AchievementType type, int first, int last) { return static_cast<int>(type) >= first && static_cast<int>(type) <= last; }
// The block is wider than the names in use: 11 to 100 would count as well.
constexpr bool IsSimpleDisposeAchievement(AchievementType type) { return IsBetween(type, 1, 100); }
constexpr bool IsGoalTypeDependentDisposeAchievement(AchievementType type) { return IsBetween(type, 101, 105); }
// Bounces and portals, 301 and 302, belong to this kind too.
constexpr bool IsAimlineAchievement(AchievementType type) { return IsBetween(type, 301, 305); }
constexpr bool IsCustomAchievement(AchievementType) { return false; }

}

}
