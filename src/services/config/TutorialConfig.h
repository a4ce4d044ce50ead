#pragma once
#include "engine/core/Describe.h"
#include "foundation/Flags.h"
#include "foundation/signals/LevelTutorialType.h"
#include "services/config/OrvelConfig.h"
#include <optional>
#include <string>
#include <vector>

namespace zarn {

// Which shot brings a lesson up. Those without one come as their level begins.
enum class TutorialShowingCondition { None = 0, AnyShotFired = 1, NoMatchWithFirstShot = 2, NoMatchWithAnyShot = 3 };
BOOST_DESCRIBE_ENUM(TutorialShowingCondition, None, AnyShotFired, NoMatchWithFirstShot, NoMatchWithAnyShot)

// After what a lesson does not come again.
enum class SkipTutorialInTheFutureCondition {
    Never = 0,
    WhenSeen = 1,
    WhenBubbleSwapped = 2,
    WhenSeenOrBubbleSwapped = 3,
    WhenLevelFinished = 4,
    WhenLevelFinishedWithThreeStars = 8,
};
BOOST_DESCRIBE_ENUM(
    SkipTutorialInTheFutureCondition, Never, WhenSeen, WhenBubbleSwapped, WhenSeenOrBubbleSwapped, WhenLevelFinished, WhenLevelFinishedWithThreeStars)
constexpr bool IsSetOfFlags(SkipTutorialInTheFutureCondition) { return true; }

// A cell of the grid.
struct GridCoordinate {
    int x = 0;
    int y = 0;
};
BOOST_DESCRIBE_STRUCT(GridCoordinate, (), (x, y))

// One lesson of one level.
struct LevelTutorialConfig {
    LevelTutorialType type = LevelTutorialType::Undefined;
    std::string tutorialID = {};
    // In the whole saga. Below 0 it follows from what the lesson is about: the first level with this goal, or with this feature.
    int sagaLevel = 0;
    TutorialShowingCondition specialShowingCondition = TutorialShowingCondition::None;
    SkipTutorialInTheFutureCondition skipTutorialInTheFutureCondition = SkipTutorialInTheFutureCondition::Never;
    // What the hammer is to hit.
    std::optional<GridCoordinate> hintPosition = {};
    // So many of the power-up that it teaches, once the level is won.
    int giftAmount = 0;

    bool IsAutoLevel() const { return sagaLevel < 0; }
};
BOOST_DESCRIBE_STRUCT(
    LevelTutorialConfig, (), (type, tutorialID, sagaLevel, specialShowingCondition, skipTutorialInTheFutureCondition, hintPosition, giftAmount))

struct TutorialData {
    // Told with every step that a new player takes, so that different lessons can be compared.
    int tutorialVersion = 0;
    bool tutorialsEnabled = false;
    // Characters explain themselves from this level on.
    int firstLevelAllowingCharacterTutorials = 0;
    // Those of one level come in this order.
    std::vector<LevelTutorialConfig> levelTutorials = {};
};
BOOST_DESCRIBE_STRUCT(TutorialData, (), (tutorialVersion, tutorialsEnabled, firstLevelAllowingCharacterTutorials, levelTutorials))

class TutorialConfig : public ConfigSection<TutorialData> {
public:
    using ConfigSection::ConfigSection;
    std::string_view GetRuleName() const override { return "TutorialConfig"; }
    std::string_view GetConfigName() const override { return "TutorialConfig"; }
};

}
