/*
 * Tests the scene that shows one level at a time with buttons to the next and the previous. The
 * fixture installs the game on a headless stage, and tests create the scene from its template,
 * choose a level by name and look at the objects beneath the root. They cover paging, colors that
 * depend on the clock, and names that don't exist.
 */
#include "tools/ShotPathTestScene.h"
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/core/Log.h"
#include "engine/ui/Text.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/playfield/TileObject.h"
#include "services/levels/LevelResources.h"
#include "tests/Folders.h"
#include <gmock/gmock.h>

using namespace engine;

namespace zarn {
namespace {

class ShotPathTestSceneTest : public testing::Test {
protected:
    ShotPathTestSceneTest()
    {
        CoreInstaller::Install(m_stage, CONTENT_FOLDER);
        // The login fails without a network, and the log says so before the scene begins.
        for (int i = 0; i < 4; i++)
            m_stage.Step(Stage::FRAME);
    }

    // Each call adds another scene beneath the root, so a test that opens several has to destroy
    // the old one before it searches again.
    ShotPathTestScene& Open()
    {
        return m_stage.GetTemplates().Create<ShotPathTestScene>(TemplateName("scenes/shot-path"), m_stage.GetTree().GetRoot());
    }
    SceneObject& Find(std::string_view name) { return *m_stage.GetTree().GetRoot().FindBelow(name); }
    void Tap(std::string_view button)
    {
        m_stage.GetInput().TapButton(button);
        // One frame for the finger, one for the new level.
        for (int i = 0; i < 4; i++)
            m_stage.Step(Stage::FRAME);
    }

    Stage m_stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
};

TEST_F(ShotPathTestSceneTest, LeadsThroughAllLevels)
{
    // The login fails first, without a network.
    m_stage.Step(Stage::FRAME);
    m_stage.Step(Stage::FRAME);
    // Capturing starts only after the frames above, because the check at the end allows no warning
    // and the failed login would count as one.
    const LogCapture log;
    const std::vector<std::string> names = m_stage.GetServices().Get<LevelResources>().GetNames();
    ASSERT_GE(names.size(), 8U);
    Open().SetLevelName(names.front());
    m_stage.Step(Stage::FRAME);
    // Each pass checks the level on show and then moves on, so the last tap leads from the last
    // name back to the first.
    for (const std::string& name : names) {
        SCOPED_TRACE(name);
        EXPECT_EQ(Find("Name").Get<Text>()->GetText(), name);
        const GridView& view = *m_stage.GetTree().GetRoot().GetInChildren<GridView>();
        EXPECT_GT(view.GetTileObjectViews().size(), 50U);
        EXPECT_EQ(Find("Cup").GetChildren().size(), 1U);
        Tap("Next");
    }
    EXPECT_EQ(Find("Name").Get<Text>()->GetText(), names.front()) << "the last one leads to the first";
    Tap("Previous");
    EXPECT_EQ(Find("Name").Get<Text>()->GetText(), names.back());
    for (const LogLine& line : log.GetLines())
        EXPECT_LT(line.level, LogLevel::Warning) << line.text;
}

TEST_F(ShotPathTestSceneTest, DrawsTheSameColorsInEachMinutesSameSecond)
{
    using namespace std::chrono_literals;
    // The clock is set before the scene is opened, so that the level is drawn with the given time.
    // The scene is destroyed again to leave nothing for the next call.
    const auto listTypes = [this](std::chrono::seconds now) {
        m_stage.GetRuntime().GetClock().SetWallClock(std::make_shared<SteppedWallClock>(UtcTime(now)));
        ShotPathTestScene& scene = Open();
        scene.SetLevelName("grob-feast");
        m_stage.Step(0);
        std::vector<TileObjectType> types;
        for (const Ref<TileObjectView>& view : scene.GetObject().GetInChildren<GridView>()->GetTileObjectViews())
            types.push_back(view->GetTileObject()->GetTileObjectType());
        scene.GetObject().Destroy();
        return types;
    };
    const std::vector<TileObjectType> types = listTypes(7s);
    // 2min + 7s is 127 seconds, and 127 % 60 = 7, the same second of the minute as before.
    EXPECT_EQ(listTypes(2min + 7s), types);
    EXPECT_NE(listTypes(8s), types);
}

TEST_F(ShotPathTestSceneTest, NamesTheLevelsWhenThereIsNoneOfThatName)
{
    ShotPathTestScene& scene = Open();
    try {
        scene.SetLevelName("../levels/two-locks");
        // Reached only if the path was accepted as a name. The expected error has to list names
        // that do exist.
        ADD_FAILURE();
    } catch (const std::invalid_argument& error) {
        EXPECT_THAT(error.what(), testing::HasSubstr("heart-of-the-village"));
    }
}

}
}
