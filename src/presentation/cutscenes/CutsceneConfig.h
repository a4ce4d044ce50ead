#pragma once
#include "engine/core/Name.h"
#include <boost/describe.hpp>
#include <vector>

namespace zarn {

// Which levels end with a cutscene instead of the celebration.
struct CutsceneConfig {
    struct CutscenePlacement {
        // Both count from 1, the level within its chapter.
        int chapter = 0;
        int level = 0;
        // Has a CustomDirector.
        engine::TemplateName scene;
    };

    // The first one that fits; none for most levels.
    const CutscenePlacement* FindCutscene(int level, int chapter) const;

    std::vector<CutscenePlacement> placements = {};
};
BOOST_DESCRIBE_STRUCT(CutsceneConfig::CutscenePlacement, (), (chapter, level, scene))
BOOST_DESCRIBE_STRUCT(CutsceneConfig, (), (placements))

}
