#pragma once
#include "engine/core/Name.h"
#include "meta/badges/AchievementType.h"
#include "puzzle/config/ObjectiveTypes.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/tiles/DisposeReasons.h"
#include "puzzle/tiles/StoredTileType.h"
#include <string>
#include <vector>

namespace zarn {

class IconMappingGroup;

// What it takes to complete one level of a badge, and what it brings.
struct BadgeLevel {
    int requirement = 0;
    int xpReward = 0;
};
BOOST_DESCRIBE_STRUCT(BadgeLevel, (), (requirement, xpReward))

// Something that the player does again and again, level after level. The kinds below say what counts.
struct Badge {
    AchievementType type = AchievementType::None;
    std::string iconId = {};
    std::string titleKey = {};
    std::string descriptionKey = {};
    // The level of the saga that opens it.
    int unlockLevel = 0;
    std::vector<BadgeLevel> badgeLevels = {};

    int GetMaxLevel() const { return static_cast<int>(badgeLevels.size()); }
    // Beyond the last level there is nothing to do and nothing to get.
    BadgeLevel GetBadgeLevel(int index) const;
    // The picture that was set, or the one from the table, which may be missing.
    engine::ImageName GetIcon(const IconMappingGroup* icons) const;
    void SetIcon(engine::ImageName picture);

private:
    engine::ImageName m_icon;
    BOOST_DESCRIBE_CLASS(Badge, (), (type, iconId, titleKey, descriptionKey, unlockLevel, badgeLevels), (), ())
};

// Counts tiles that leave the grid.
struct SimpleDisposeBadge : Badge {
    DisposeReasons acceptedDisposeMethods = DisposeReasons::None;
    std::vector<StoredTileType> disposeTargets = {};

    bool IsAcceptedTarget(TileObjectType target) const;
    bool Accepts(TileObjectType target, DisposeReasons reason) const;
};
BOOST_DESCRIBE_STRUCT(SimpleDisposeBadge, (Badge), (acceptedDisposeMethods, disposeTargets))

// Counts them only in levels with this goal.
struct GoalTypeDependentDisposeBadge : SimpleDisposeBadge {
    LevelObjectiveType goalType = LevelObjectiveType::None;
};
BOOST_DESCRIBE_STRUCT(GoalTypeDependentDisposeBadge, (SimpleDisposeBadge), (goalType))

// Counts what happens to a shot on its way.
struct AimLineEventBadge : Badge {
    std::vector<PathEvent> pathEvents = {};
    // Empty when it does not matter what the shot meets.
    std::vector<StoredTileType> collisionTargets = {};

    bool IsAcceptedCollision(const TileObject* tileObject) const;
    bool Accepts(const PathPoint& point) const;
};
BOOST_DESCRIBE_STRUCT(AimLineEventBadge, (Badge), (pathEvents, collisionTargets))

}
