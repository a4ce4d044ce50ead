/*
 * Draws the aiming ribbon on a stage without a window and judges it by the rectangle around its
 * strips. A path is set, a frame is stepped so that the ribbon takes shape, and the rectangle is
 * compared with the path's points.
 */
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/draw/Strip.h"
#include "presentation/aim/AimLineBase.h"
#include "puzzle/playfield/ShotPath.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {
namespace {

// The rectangle in which dots are drawn; empty without any.
Rect GetDrawnArea(const SceneObject& line)
{
    // Stays empty until the first corner, which then starts the rectangle. Starting from a default
    // one would pull the origin into every result.
    std::optional<Rect> area;
    // Strips that are inactive or have no triangles show nothing, so their corners must not count.
    for (const Strip* strip : line.GetAllInChildren<Strip>())
        if (strip->GetObject().IsActive() && !strip->GetIndices().empty())
            for (const MeshPoint& corner : strip->GetCorners()) {
                area = area.value_or(Rect{corner.position, corner.position});
                area->min = {std::min(area->min.x, corner.position.x), std::min(area->min.y, corner.position.y)};
                area->max = {std::max(area->max.x, corner.position.x), std::max(area->max.y, corner.position.y)};
            }
    return area.value_or(Rect());
}

TEST(AimLine, LeadsAlongThePathUntilItIsCleared)
{
    Stage stage({.width = 540, .height = 960, .headless = true}, CONTENT_FOLDER);
    CoreInstaller::Install(stage, CONTENT_FOLDER);
    auto& line = stage.GetTemplates().Create<AimLineBase>(TemplateName("aim/ribbon"), stage.GetTree().GetRoot());
    stage.Step(Stage::FRAME);
    ShotPath path;
    path.AddPoint({.coord = {3, -9}, .pathEvent = PathEvent::Start});
    path.AddPoint({.coord = {6.5F, -5}, .pathEvent = PathEvent::Bounce});
    path.AddPoint({.coord = {2, -1.5F}, .pathEvent = PathEvent::End});
    line.SetPoints(path);
    stage.Step(Stage::FRAME);
    // The path swings right to 6.5 and back to 2, ending at a height of -1.5. Nothing is asked of
    // the lower end.
    const Rect drawn = GetDrawnArea(line.GetObject());
    EXPECT_NEAR(drawn.min.x, 2, 0.5);
    EXPECT_NEAR(drawn.max.x, 6.5, 0.5);
    EXPECT_NEAR(drawn.max.y, -1.5, 0.6);

    line.Clear();
    stage.Step(Stage::FRAME);
    EXPECT_EQ(GetDrawnArea(line.GetObject()).GetSize(), Vec2());

    // Created only now, so that messages from the first path do not count.
    const LogCapture log;
    ShotPath straightOut;
    straightOut.AddPoint({.coord = {3, -9}, .pathEvent = PathEvent::Start});
    straightOut.AddPoint({.coord = {3, 40}, .pathEvent = PathEvent::End});
    line.SetPoints(straightOut);
    // The text is put together only on failure, when the log has a last line.
    EXPECT_FALSE(log.Has(LogLevel::Warning, "")) << log.GetLines().back().text;
}

}
}
