#pragma once
#include "engine/core/Name.h"
#include "puzzle/config/ObjectiveTypes.h"
#include <string>
#include <vector>

namespace zarn {

// How each kind of goal is shown to the player.
struct GoalConfig {
    struct Goal {
        LevelObjectiveType objectiveType = LevelObjectiveType::None;
        engine::ImageName icon = {};
        // A template with a figure that moves.
        engine::TemplateName animatedCharacterIcon = {};
        // The key of its text.
        std::string objectiveText = {};
        BOOST_DESCRIBE_CLASS(Goal, (), (objectiveType, icon, animatedCharacterIcon, objectiveText), (), ())
    };

    std::vector<Goal> goalConfigs = {};

    // An empty one for a type that has none.
    const Goal& operator[](LevelObjectiveType type) const;
};
BOOST_DESCRIBE_STRUCT(GoalConfig, (), (goalConfigs))

}
