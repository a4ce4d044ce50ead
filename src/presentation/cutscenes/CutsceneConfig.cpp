/*
 * Searches the placements in their order for a level and chapter.
 */
#include "presentation/cutscenes/CutsceneConfig.h"
#include "engine/core/RecordCode.h"
#include <algorithm>

template struct engine::Record<zarn::CutsceneConfig>;

namespace zarn {

const CutsceneConfig::CutscenePlacement* CutsceneConfig::FindCutscene(int level, int chapter) const
{
    const auto found = std::find_if(placements.begin(), placements.end(),
        [&](const CutscenePlacement& placement) { return placement.level == level && placement.chapter == chapter; });
    // The result points into placements, so it holds only as long as that vector stays unchanged.
    return found == placements.end() ? nullptr : &*found;
}

}
