/*
 * Builds a small authored template in a temporary folder, turns it into a Level through
 * EditorLevelParams and checks what is kept, changed or dropped. The name is parsed and the params
 * validated before the level is made. Converting also consumes the scene objects that described
 * tiles, so the last part looks at what remains below the params object.
 */
#include "level/authoring/EditorLevelParams.h"
#include "engine/core/Runtime.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/scene/Templates.h"
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace zarn {
namespace {

TEST(EditorLevelParamsTest, MakesALevelOfTheDrawnTilesAndUsesThemUp)
{
    const TemporaryFolder folder;
    std::filesystem::create_directory(folder.GetPath() + "/templates");
    // Lost lies at column 40 and is missing from the tiles expected below. B names group 9
    // although its parent names 5, while A names none and C gives 5 from outside the parent.
    std::ofstream(folder.GetPath() + "/templates/drawn.json") << R"({
        "EditorLevelParams": {"moveLimit": 7, "height": 3, "bubbleSequence": ["BubbleColor2", "Glass"]},
        "children": [
            {"name": "Random", "EditorTileObject": {"tileObjectType": "RandomBubble3", "tileX": 4}},
            {"name": "Lost", "EditorTileObject": {"tileObjectType": "BubbleColor1", "tileX": 40}},
            {"name": "Other"},
            {"name": "Group", "EditorTileObjectGroup": {"groupId": 5}, "children": [
                {"name": "B", "EditorTileObject": {"tileObjectType": "LaserGateColor1", "tileX": 2, "tileY": 1, "indexInGroup": 3, "groupId": 9}},
                {"name": "A", "EditorTileObject": {"tileObjectType": "LaserGateColor1", "tileX": 1, "tileY": 1, "indexInGroup": 3}}
            ]},
            {"name": "C", "EditorTileObject": {"tileObjectType": "LaserGateColor1", "tileX": 0, "tileY": 1, "groupId": 5}}
        ]
    })";
    Runtime runtime;
    SceneTree tree(runtime);
    Templates templates(tree, folder.GetPath());
    auto& params = templates.Create<EditorLevelParams>(TemplateName("drawn"), tree.GetRoot());
    params.ParseLevelName("bridge.level.json");
    EXPECT_EQ(params.GetLevelName(), "bridge");
    params.Validate();

    const std::optional<Level> level = params.MakeLevelFromEditor();
    ASSERT_TRUE(level);
    EXPECT_EQ(level->turns, 7);
    EXPECT_EQ(level->numRandomGroupsUsed, 3);
    // Glass cannot be fed to the catapult, so BubbleColor1 stands in its place.
    EXPECT_THAT(level->bubbleFeederSequence, ElementsAre(TileObjectType::BubbleColor2, TileObjectType::BubbleColor1));
    const auto isAt = [](int x, int y) { return testing::Field(&TileObjectSpec::pos, IntVec2{x, y}); };
    EXPECT_THAT(level->tiles, ElementsAre(isAt(4, 0), isAt(0, 1), isAt(2, 1), isAt(1, 1)));
    // C and A end up in one group: A takes the 5 from its parent, C states it itself.
    EXPECT_EQ(level->tiles[1].groupId, level->tiles[3].groupId);

    runtime.Step(0.1);
    ASSERT_EQ(params.GetObject().GetChildren().size(), 1U);
    EXPECT_EQ(params.GetObject().GetChildren()[0]->GetName(), "Other");
}

}
}
