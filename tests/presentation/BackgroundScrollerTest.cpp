/*
 * Creates each level scenery in turn, photographs it in a tall and a wide window at both ends of
 * the climb, and counts the pixels that stayed black. The names come from the stage's own list, so
 * new scenery is tested without a change here.
 */
#include "presentation/BackgroundScroller.h"
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "foundation/IntVec2.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {

// Nothing but scenery is behind a level, so a place that it leaves out stays black.
TEST(BackgroundScroller, FillsWindowsOfEveryShapeHoweverFarThePlayerHasClimbed)
{
    Stage stage({.headless = true}, CONTENT_FOLDER);
    CoreInstaller::Install(stage, CONTENT_FOLDER);
    const auto countHoles = [&stage] {
        stage.Step(Stage::FRAME);
        stage.Step(Stage::FRAME);
        // Four bytes make a pixel. It is a hole if red, green and blue are all zero; the fourth
        // byte is left out of the sum.
        const std::vector<std::uint8_t> rgba = stage.GetScreen().GetPainter().Photograph().rgba;
        int holes = 0;
        for (std::size_t i = 0; i < rgba.size(); i += 4)
            holes += rgba[i] + rgba[i + 1] + rgba[i + 2] == 0;
        return holes;
    };
    for (const TemplateName& name : stage.GetTemplates().List()) {
        if (!name.GetText().starts_with("scenery/level-"))
            continue;
        auto& scenery = stage.GetTemplates().Create<BackgroundScroller>(name, stage.GetTree().GetRoot());
        for (const IntVec2 size : {IntVec2{60, 200}, IntVec2{160, 60}})
            for (const float climbed : {0.0F, 1.0F}) {
                stage.GetScreen().Resize(size.x, size.y);
                scenery.SetNormalizedLevelScroll(climbed);
                EXPECT_EQ(countHoles(), 0) << name.GetText() << " in " << size.x << "x" << size.y << " at " << climbed;
            }
        // Left in place, it could cover the holes of the next scenery.
        scenery.GetObject().Destroy();
    }
}

}
