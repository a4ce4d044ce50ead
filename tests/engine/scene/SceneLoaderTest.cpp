/*
 * Checks how scenes take turns: when the old one leaves, when the hooks of the new one run, and
 * what becomes of a load that fails or is cut short. The registered builders fill a root object,
 * either at once or in a routine that takes time, and residents write their coming and going into
 * shared lines. The order of those lines shows the order of the switch.
 */
#include "engine/scene/SceneLoader.h"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

using Lines = std::vector<std::string>;

class Resident : public Component {
public:
    Resident(Lines& lines, std::string name)
        : m_lines(lines)
        , m_name(std::move(name))
    {
    }

private:
    void OnCreated() override { m_lines.push_back(m_name + " comes"); }
    void OnDisabled() override { m_lines.push_back(m_name + " goes"); }

    Lines& m_lines;
    std::string m_name;
};

class SceneLoaderTest : public testing::Test {
protected:
    SceneLoaderTest()
    {
        m_loader.Register("Menu", [this](SceneObject& root) -> Routine {
            root.Add<Resident>(m_lines, "menu");
            return {};
        });
        m_loader.Register("Map", [this](SceneObject& root) { return CoBuildMap(root, m_lines); });
        // Throws before there is a routine to wait for, so this is a builder that fails outright.
        m_loader.Register("Ruin", [](SceneObject&) -> Routine { throw std::runtime_error("the roof is missing"); });
    }
    static Routine CoBuildMap(SceneObject& root, Lines& lines)
    {
        // Takes several steps of 0.1 seconds, in which the old scene can be seen still standing.
        // Both references must stay valid over this wait.
        co_await Seconds(0.5);
        root.Add<Resident>(lines, "map");
    }
    void Step(int frames = 1)
    {
        while (frames-- > 0)
            m_runtime.Step(0.1);
    }

    // Declared first and so destroyed last, because residents still write here when the tree takes
    // them down.
    Lines m_lines;
    Runtime m_runtime;
    SceneTree m_tree{m_runtime};
    SceneLoader m_loader{m_tree};
};

}

TEST_F(SceneLoaderTest, TheOldSceneGoesOnUntilTheNewOneStands)
{
    m_loader.Load("Menu");
    EXPECT_TRUE(m_lines.empty());
    Step();
    EXPECT_THAT(m_lines, ElementsAre("menu comes"));
    const Ref<SceneObject> menu = m_loader.GetScene();
    SceneObject& music = menu->AddChild("music");
    // The music hangs below the menu and would go with it. Kept, it is the same object after the
    // switch.
    m_loader.Keep(music);

    // Captures nothing and takes what it needs as parameters, since a coroutine keeps its
    // parameters over a wait but not the captures of its lambda.
    static constexpr auto CO_SWITCH = [](SceneLoader* loader, Lines& lines) -> Routine {
        Routine loading = loader->CoLoad("Map");
        co_await loading;
        lines.push_back("fade in");
    };
    m_runtime.GetRoutines().Begin(CO_SWITCH(&m_loader, m_lines));
    // Whoever asked for this one dies with the menu; the load comes to its end all the same.
    menu->Get<Resident>()->BeginRoutine(m_loader.CoAdd("Menu"));
    Step(5);
    EXPECT_TRUE(m_loader.IsLoading());
    EXPECT_EQ(m_loader.GetScene(), menu.Get());
    Step();
    EXPECT_THAT(m_lines, ElementsAre("menu comes", "menu goes", "map comes", "fade in"));
    EXPECT_FALSE(menu);
    EXPECT_EQ(m_loader.GetScene()->GetName(), "Map");
    EXPECT_EQ(m_tree.Find("music"), &music);

    // The added menu waited behind the map. It stands beside the map and does not become the
    // current scene.
    Step();
    EXPECT_EQ(m_lines.back(), "menu comes");
    EXPECT_EQ(m_loader.GetScene()->GetName(), "Map");
    m_loader.Remove("Menu");
    Step();
    EXPECT_EQ(m_lines.back(), "menu goes");
    EXPECT_FALSE(m_loader.IsLoading());
}

TEST_F(SceneLoaderTest, AFailedLoadLeavesTheSceneAsItIs)
{
    m_loader.Load("Menu");
    Step();
    LogCapture log;
    m_loader.Load("Ruin");
    // Waits behind the load that fails, and must still get its turn.
    m_loader.Load("Map");
    Step();
    EXPECT_TRUE(log.Has(LogLevel::Error, "the roof is missing"));
    EXPECT_EQ(m_loader.GetScene()->GetName(), "Menu");
    Step(9);
    EXPECT_EQ(m_loader.GetScene()->GetName(), "Map");
    // A name that nobody registered throws at the call, whereas a builder that fails is only
    // logged.
    EXPECT_THROW(m_loader.Load("Moon"), std::logic_error);
}

TEST_F(SceneLoaderTest, AHalfBuiltSceneGoesBeforeTheTree)
{
    struct Visitor : Component {
        explicit Visitor(bool& isThere)
            : isThere(isThere)
        {
        }
        ~Visitor() override { isThere = false; }
        bool& isThere;
    };
    bool isThere = true;
    auto tree = std::make_unique<SceneTree>(m_runtime);
    auto loader = std::make_unique<SceneLoader>(*tree);
    // Adds the visitor at once and then waits, so the scene is half built when the loader goes.
    loader->Register("Tower", [&](SceneObject& root) {
        root.Add<Visitor>(isThere);
        return CoBuildMap(root, m_lines);
    });
    loader->Load("Tower");
    // The loader refers to the tree and has to go first. What it was building lives on until the
    // tree ends.
    loader = nullptr;
    EXPECT_TRUE(isThere);
    tree = nullptr;
    EXPECT_FALSE(isThere);
}
