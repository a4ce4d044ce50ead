/*
 * Shoots a booster over a small drawn playfield and checks the landing marker that the preview
 * puts under the grid object. Shoot has to come before UpdateShotPreview, which works from the
 * picture's calculator.
 */
#include "level/previews/UmbekPreviewHandler.h"
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "tests/Folders.h"
#include "tests/puzzle/shot/ShotPicture.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(UmbekPreviewHandler, MarksWhereHeLandsUnlessHeFliesOutOfTheLevel)
{
    engine::Stage stage({.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER);
    CoreInstaller::Install(stage, CONTENT_FOLDER);
    ShotPicture level(". . . . .\n"
                      " . . . . \n"
                      "r . . . .\n"
                      " . . . . \n"
                      ". . ^ . .\n");
    engine::SceneObject& grid = stage.GetTree().GetRoot().AddChild("Grid");
    UmbekPreviewHandler preview(stage.GetTemplates(), engine::TemplateName("aim/landing"), grid, level.calculator);
    for (const auto& [angle, isMarked] : {std::pair(-50.0F, true), std::pair(0.0F, false)}) {
        level.Shoot(TileObjectType::BoosterShot3, angle);
        preview.UpdateShotPreview();
        // One child in both rounds: the marker of the first shot stays and is merely inactive for
        // the second, which goes straight up and out.
        ASSERT_EQ(grid.GetChildren().size(), 1U);
        EXPECT_EQ(grid.GetChildren().front()->IsActive(), isMarked) << angle;
    }
}

}
