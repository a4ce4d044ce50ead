/*
 * Creates scene templates from the test folder in a live tree and checks what their components do
 * over events, calls, frames and drawing. The fixture ties its service container to the root of
 * the tree, and a test fills that container before it creates a template. A bell component records
 * the numbers rung by the content, so a test can read back which calls arrived and in what order.
 */
#include "engine/core/Log.h"
#include "engine/draw/Ribbon.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "tests/Folders.h"
#include "tests/engine/draw/TestScreen.h"
#include "ui/scene/DataEvent.h"
#include <gmock/gmock.h>

namespace zarn {

using testing::ElementsAre;

class TestBell : public engine::Component {
public:
    void Ring(int tone) { m_rung.push_back(tone); }
    // Hands over the record and leaves it empty, so each check sees just the rings since the
    // previous one.
    std::vector<int> TakeRung() { return std::exchange(m_rung, {}); }

private:
    std::vector<int> m_rung;
    BOOST_DESCRIBE_CLASS(TestBell, (Component), (Ring), (), ())
};

static const engine::ComponentType<TestBell> TYPE;

class ContentComponentsTest : public testing::Test {
protected:
    ContentComponentsTest() { m_tree.GetRoot().SetContainer(m_services); }

    // The order matters: the tree is built from the runtime and the templates from the tree, and
    // destruction runs the other way round.
    engine::Runtime m_runtime;
    engine::Container m_services;
    engine::SceneTree m_tree{m_runtime};
    engine::Templates m_templates{m_tree, TEST_FOLDER + "/ui/scene"};
};

TEST_F(ContentComponentsTest, AnswerEventsAndCalls)
{
    engine::Signal<>& won = m_services.Add<DataEvents>().Get(DataEventName("LEVEL_WON"));
    TestBell& bell = m_templates.Create<TestBell>(engine::TemplateName("answers"), m_tree.GetRoot());
    engine::SceneObject& object = bell.GetObject();

    won.Dispatch();
    EXPECT_THAT(bell.TakeRung(), ElementsAre(1, 2));
    object.SetActive(false);
    won.Dispatch();
    EXPECT_THAT(bell.TakeRung(), ElementsAre());
    // The event missed while inactive is not made up for: one more dispatch gives exactly 1, 2,
    // not 1, 2, 1, 2.
    object.SetActive(true);
    won.Dispatch();
    EXPECT_THAT(bell.TakeRung(), ElementsAre(1, 2));

    const engine::JsonPlace place("test");
    // The call is given as text, as content would write it, and the last parentheses run it at
    // once.
    engine::NamedCall(object, "InvokeEvent(1)", place)();
    EXPECT_THAT(bell.TakeRung(), ElementsAre(4, 5));
    const engine::LogCapture log;
    // One index below the range and one just past it; neither may ring the bell.
    for (const char* call : {"InvokeEvent(-1)", "InvokeEvent(2)"})
        engine::NamedCall(object, call, place)();
    EXPECT_THAT(bell.TakeRung(), ElementsAre());
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Tried to invoke event at invalid index -1"));
}

TEST_F(ContentComponentsTest, HideWhatOnlyHelpsDesigners)
{
    m_services.Add<DataEvents>();
    engine::SceneObject& object = m_templates.Create(engine::TemplateName("answers"), m_tree.GetRoot());
    EXPECT_EQ(object.GetChildren().size(), 2U);
    // Both children exist right after creation; one of them goes during the first frame.
    m_runtime.Step(1 / 60.0);
    ASSERT_EQ(object.GetChildren().size(), 1U);
    EXPECT_FALSE(object.Find("Hint")->IsActive());
}

TEST_F(ContentComponentsTest, LiftARibbonAboveTheGrid)
{
    engine::TestScreen screen;
    m_services.Offer(screen.GetPictures());
    engine::SceneObject& flying = m_templates.Create(engine::TemplateName("flying"), m_tree.GetRoot());
    auto& grid = m_tree.GetRoot().AddChild("Grid").Add<engine::Ribbon>();
    // The ribbon runs from x -3 to 3 with a width of 1, so it covers the origin, where the colour
    // is read below.
    grid.SetPoints({{-3, 0}, {3, 0}});
    grid.SetWidth(1);

    m_runtime.Step(1 / 60.0);
    m_tree.GetRoot().Draw(screen.GetPainter());
    screen.Photograph();
    EXPECT_EQ(screen.At({0, 0}), (engine::Color{1, 0, 0, 1}));
    // The object goes, and a frame runs, while the screen still exists; as a local it dies before
    // the fixture's tree.
    flying.Destroy();
    m_runtime.Step(1 / 60.0);
}

}
