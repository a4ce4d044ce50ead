/*
 * Finds how a goal is shown by searching the list from the front, so the first entry of a type
 * wins.
 */
#include "services/levels/GoalConfig.h"
#include "engine/core/RecordCode.h"
#include <algorithm>

template struct engine::Record<zarn::GoalConfig>;

namespace zarn {

const GoalConfig::Goal& GoalConfig::operator[](LevelObjectiveType type) const
{
    // Static, because a reference to it leaves this function.
    static const Goal NONE;
    const auto found = std::ranges::find(goalConfigs, type, &Goal::objectiveType);
    return found == goalConfigs.end() ? NONE : *found;
}

}
