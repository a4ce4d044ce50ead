/*
 * Pins down when component hooks run, in which order, and what happens when they change the tree
 * or throw. A reporter writes a line for each hook into a shared list and can then call back into
 * the test, which is how a test acts from inside a hook. Tests step the runtime, take the lines
 * written since the last look and compare them. Adding, enabling and pausing call hooks at once,
 * while starting, quitting and removing wait for a step.
 */
#include "engine/scene/SceneTree.h"
#include "engine/scene/Container.h"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Lines = std::vector<std::string>;

// Writes down its hooks, or only those that a test asks for.
class Reporter : public Component {
public:
    Reporter(Lines& lines, std::string name, std::function<void(const std::string&)> onHook = nullptr)
        : m_lines(lines)
        , m_name(std::move(name))
        , m_onHook(std::move(onHook))
    {
    }
    // Takes the text by value, as the routine outlives the call that made it. Writes one line per
    // frame, the first before any wait.
    Routine CoReport(std::string text, int times)
    {
        for (; times > 0; times--) {
            m_lines.push_back(text);
            co_await NextFrame();
        }
    }

private:
    void Inject(Container&) override { Report("injected"); }
    void OnCreated() override { Report("created"); }
    void OnEnabled() override { Report("enabled"); }
    void OnStarted() override { Report("started"); }
    void OnFixedUpdate() override { Report("fixed update"); }
    void OnUpdate() override { Report("update"); }
    void OnAnimate() override { Report("animate"); }
    void OnLateUpdate() override { Report("late update"); }
    void OnPaused() override { Report("paused"); }
    void OnResumed() override { Report("resumed"); }
    void OnQuitting() override { Report("quitting"); }
    void OnDisabled() override { Report("disabled"); }
    void OnDestroyed() override { Report("destroyed"); }

    void Report(const std::string& hook)
    {
        // The line is written before the callback runs, so a hook whose callback throws still
        // leaves its trace.
        m_lines.push_back(m_name + " " + hook);
        if (m_onHook)
            m_onHook(hook);
    }

    // Must outlive the reporter, which writes its last lines while the tree is being destroyed.
    Lines& m_lines;
    std::string m_name;
    std::function<void(const std::string&)> m_onHook;
};

class SceneTreeTest : public testing::Test {
protected:
    void Step(int frames = 1)
    {
        // Each step lasts exactly one fixed step, so a running component gets one fixed update per
        // frame.
        while (frames-- > 0)
            m_runtime.Step(Runtime::FIXED_STEP);
    }
    // Empties the list as well, so the next check sees only newer lines.
    Lines Take() { return std::exchange(m_lines, {}); }

    Lines m_lines;
    Runtime m_runtime;
    SceneTree m_tree{m_runtime};
    SceneObject& m_root = m_tree.GetRoot();
};

}

TEST_F(SceneTreeTest, AFrameRunsInItsOrderAndWhatBeginsInItAdvancesInTheNext)
{
    // Listed in another order than they run in, to show that the phase decides and not the order
    // of registering.
    const std::pair<Phase, const char*> phases[] = {{Phase::Save, "save"}, {Phase::Draw, "draw"}, {Phase::Layout, "layout"},
        {Phase::Services, "services"}, {Phase::Input, "input"}, {Phase::Requests, "requests"}};
    for (const auto& [phase, name] : phases)
        m_runtime.On(phase, [this, name = name] { m_lines.push_back(name); });

    // Still null while Add runs the first hooks. The callback uses it only in "update", and by
    // then it is set.
    Reporter* old = nullptr;
    bool hasSpawned = false;
    const auto spawn = [&](const std::string& hook) {
        // The exchange is evaluated only for "update", so the flag is set by the first update and
        // later ones spawn nothing.
        if (hook != "update" || std::exchange(hasSpawned, true))
            return;
        Reporter& young = m_root.AddChild("young").Add<Reporter>(m_lines, "young");
        // Tween and delayed call begin in this frame but first show in the next one. The routine
        // already writes its first line in this frame and its second and last in the next.
        old->Change(0.0F, 1.0F, {.seconds = 0.03F}, [this](float) { m_lines.push_back("tween"); });
        old->After(0, [this] { m_lines.push_back("delayed call"); });
        young.BeginRoutine(young.CoReport("routine", 2));
    };
    old = &m_root.AddChild("old").Add<Reporter>(m_lines, "old", spawn);
    // The first frame has no update, fixed or otherwise, for an object added before it. It is
    // started just before its first late update.
    Step();
    EXPECT_THAT(Take(),
        ElementsAre("old created", "old enabled", "requests", "input", "services", "old started", "old late update", "layout", "draw", "save"));
    Step();
    EXPECT_THAT(Take(),
        ElementsAre("requests", "input", "services", "old fixed update", "old update", "young created", "young enabled", "routine", "old animate",
            "young started", "old late update", "young late update", "layout", "draw", "save"));
    // Only marks the object. It still goes through the whole next frame and is removed after the
    // late updates, before layout.
    m_root.Find("old")->Destroy();
    Step();
    EXPECT_THAT(Take(),
        ElementsAre("requests", "input", "services", "old fixed update", "young fixed update", "old update", "young update", "tween", "delayed call",
            "routine", "old animate", "young animate", "old late update", "young late update", "old disabled", "old destroyed", "layout", "draw",
            "save"));
    Step();
    EXPECT_THAT(Take(),
        ElementsAre(
            "requests", "input", "services", "young fixed update", "young update", "young animate", "young late update", "layout", "draw", "save"));
}

TEST_F(SceneTreeTest, HooksRunInTheirOrder)
{
    Container container;
    m_root.SetContainer(container);
    // Made outside the tree, so its components get no hooks until it is adopted.
    std::unique_ptr<SceneObject> screen = m_tree.Make("screen");
    screen->Add<Reporter>(m_lines, "screen");
    SceneObject& button = screen->AddChild("button");
    button.Add<Reporter>(m_lines, "button");
    SceneObject& hidden = screen->AddChild("hidden");
    hidden.SetActive(false);
    hidden.Add<Reporter>(m_lines, "hidden");
    EXPECT_THAT(Take(), IsEmpty());

    // Each round of hooks goes through the whole branch, parents first, before the next round
    // begins. The inactive object gets its services too, but is not created before it becomes
    // active.
    SceneObject& adopted = m_root.Adopt(std::move(screen));
    EXPECT_THAT(Take(),
        ElementsAre("screen injected", "button injected", "hidden injected", "screen created", "button created", "screen enabled", "button enabled"));
    Step();
    EXPECT_THAT(Take(), ElementsAre("screen started", "button started", "screen late update", "button late update"));

    button.SetActive(false);
    hidden.SetActive(true);
    adopted.SetActive(false);
    // Without effect for now, because the parent is inactive. The hook follows when the parent is
    // switched on again.
    button.SetActive(true);
    EXPECT_FALSE(button.IsActive());
    adopted.SetActive(true);
    EXPECT_THAT(Take(),
        ElementsAre("button disabled", "hidden created", "hidden enabled", "screen disabled", "hidden disabled", "screen enabled", "button enabled",
            "hidden enabled"));

    // The object stays active, but its disabled component is left out when the game pauses.
    button.Get<Reporter>()->SetEnabled(false);
    Take();
    m_runtime.Pause();
    m_runtime.Resume();
    EXPECT_THAT(Take(), ElementsAre("screen paused", "hidden paused", "screen resumed", "hidden resumed"));

    hidden.SetActive(false);
    Take();
    // Quitting is only asked for here. The hook runs in the next step, and only the screen still
    // has a running component to get it.
    m_runtime.Quit();
    EXPECT_THAT(Take(), IsEmpty());
    Step();
    EXPECT_TRUE(m_runtime.HasQuit());
    EXPECT_EQ(Take().back(), "screen quitting");
    adopted.Destroy();
    Step();
    const Lines last = Take();
    // Only the screen was still enabled and gets "disabled". All three were created once, so all
    // three are destroyed, parent first.
    EXPECT_THAT(Lines(last.end() - 4, last.end()), ElementsAre("screen disabled", "screen destroyed", "button destroyed", "hidden destroyed"));
}

TEST_F(SceneTreeTest, AComponentThatMissesAServiceNeverRuns)
{
    Container container;
    m_root.SetContainer(container);
    const LogCapture log;
    SceneObject& object = m_root.AddChild("lost");
    // The container is empty, so the callback throws during Inject. The component is then left out
    // for good, while its neighbor on the same object runs as usual.
    Reporter& lost = object.Add<Reporter>(m_lines, "lost", [&](const std::string&) { container.Get<Reporter>(); });
    object.Add<Reporter>(m_lines, "neighbor");
    EXPECT_TRUE(log.Has(LogLevel::Error, "Reporter::Inject of 'lost'"));
    EXPECT_FALSE(lost.IsRunning());
    EXPECT_THAT(Take(), ElementsAre("lost injected", "neighbor injected", "neighbor created", "neighbor enabled"));
    // Switching the object off and on must not wake the component that failed.
    object.SetActive(false);
    object.SetActive(true);
    object.Destroy();
    Step();
    EXPECT_THAT(Take(), testing::Each(testing::StartsWith("neighbor")));
}

TEST_F(SceneTreeTest, FindsWhatStandsAtAPathOrSaysWhatIsMissing)
{
    SceneObject& list = m_root.AddChild("list");
    for (const char* row : {"first", "second"})
        list.AddChild(row).AddChild("buy").Add<Reporter>(m_lines, row);
    Reporter& second = list.Get<Reporter>("second/buy");
    // The tree finds a path that begins deeper than its root: "second" stands below "list".
    EXPECT_EQ(&second.GetObject(), m_tree.Find("second/buy"));
    EXPECT_EQ(m_tree.Find("second/sell"), nullptr);
    // A list that is filled anew within a frame.
    second.GetObject().GetParent()->Destroy();
    Reporter& anew = list.AddChild("second").AddChild("buy").Add<Reporter>(m_lines, "anew");
    // The old row is marked but no step has removed it yet. The lookup passes over it and finds
    // the new one.
    EXPECT_EQ(&list.Get<Reporter>("second/buy"), &anew);
    const struct {
        const char* path;
        const char* message;
    } CASES[] = {{"third/buy", "'list' finds nothing at 'third/buy'"}, {"second", "'list/second' has no Reporter"}};
    // With nothing at the path, the message names the object where the search began. With an
    // object there that lacks the component, it names that object.
    for (const auto& [path, message] : CASES) {
        try {
            list.Get<Reporter>(path);
            ADD_FAILURE() << "found " << path;
        } catch (const std::invalid_argument& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

TEST_F(SceneTreeTest, HooksMayChangeTheTreeAroundThem)
{
    SceneObject& shelf = m_root.AddChild("shelf");
    SceneObject& other = m_root.AddChild("other");
    std::unique_ptr<SceneObject> books = m_tree.Make("books");
    // These pointers stay valid when the books are adopted, since only the ownership moves.
    SceneObject* first = &books->AddChild("first");
    SceneObject* second = &books->AddChild("second");
    // Moves itself to another parent in the middle of the round of hooks, then switches off its
    // sibling before that one is enabled. So "second" is created but never gets "enabled".
    first->Add<Reporter>(m_lines, "first", [&](const std::string& hook) {
        if (hook == "created")
            first->SetParent(other);
        if (hook == "enabled")
            second->SetActive(false);
    });
    second->Add<Reporter>(m_lines, "second");
    shelf.Adopt(std::move(books));
    EXPECT_THAT(Take(), ElementsAre("first created", "second created", "first enabled"));
    EXPECT_EQ(first->GetParent(), &other);

    // One that marks another in its last hook takes it along.
    Ref<SceneObject> heir = &m_root.AddChild("heir");
    other.AddChild("testator").Add<Reporter>(m_lines, "testator", [&](const std::string& hook) {
        if (hook == "destroyed")
            heir->Destroy();
    });
    other.Destroy();
    // A second mark changes nothing.
    other.Destroy();
    // One step removes both, although the heir is marked only while the first removal is under
    // way.
    Step();
    EXPECT_FALSE(heir);
    EXPECT_EQ(m_tree.Find("other"), nullptr);
    // Still below the books on the shelf. Its sibling went with "other", so the pointer to it is
    // no longer valid here.
    EXPECT_EQ(m_tree.Find("second"), second);
}

TEST_F(SceneTreeTest, RoutinesEndWhenTheirComponentStopsRunningAndTweensGoOn)
{
    SceneObject& object = m_root.AddChild("door");
    Reporter& door = object.Add<Reporter>(m_lines, "door");
    struct Way {
        std::function<void()> stop;
        std::function<void()> goOn;
    };
    // Stopping the routines leaves the component running, so there is nothing to switch on again.
    const Way ways[] = {
        {[&] { object.SetActive(false); }, [&] { object.SetActive(true); }},
        {[&] { door.SetEnabled(false); }, [&] { door.SetEnabled(true); }},
        {[&] { door.StopRoutines(); }, [] {}},
    };
    for (const Way& way : ways) {
        object.SetPosition({});
        // Long enough to outlast the ten steps below, so only the stop can silence it.
        const RoutineHandle routine = door.BeginRoutine(door.CoReport("routine", 1000));
        // Lasts exactly ten steps and must reach its end although the component that began it
        // stands still.
        door.MoveTo(object, {10, 0}, {.seconds = 10 * static_cast<float>(Runtime::FIXED_STEP)});
        way.stop();
        EXPECT_FALSE(routine.IsRunning());
        // Throws away the line that the routine wrote before it was stopped.
        Take();
        Step(10);
        way.goOn();
        EXPECT_THAT(Take(), testing::Not(testing::Contains("routine")));
        EXPECT_EQ(object.GetPosition(), (Vec2{10, 0}));
    }

    // An inactive component gets a handle that does not run and an error in the log, not an
    // exception.
    object.SetActive(false);
    LogCapture log;
    EXPECT_FALSE(door.BeginRoutine(door.CoReport("routine", 1)).IsRunning());
    EXPECT_TRUE(log.Has(LogLevel::Error, "Reporter of 'door' cannot begin a routine"));
}

TEST_F(SceneTreeTest, AnErrorInAHookIsLoggedAndTheGameGoesOn)
{
    LogCapture log;
    m_runtime.On(Phase::Draw, [] { throw std::runtime_error("no paint left"); });
    // No container is set here, so there is no "injected" among the lines.
    const Lines hooks = {"created", "enabled", "started", "update", "late update", "paused", "disabled", "destroyed"};
    SceneObject& shop = m_root.AddChild("shop");
    // Throws in each hook it gets. Unlike a failed Inject, this does not end the component, which
    // goes on to its next hook.
    shop.AddChild("door").Add<Reporter>(m_lines, "door", [](const std::string& hook) { throw std::runtime_error(hook + " went wrong"); });
    shop.AddChild("window").Add<Reporter>(m_lines, "window");
    // The first step brings "started" and "late update", the second adds "update".
    Step(2);
    m_runtime.Pause();
    // Removal also works while the game is paused.
    shop.Destroy();
    Step();
    for (const std::string& hook : hooks) {
        EXPECT_TRUE(log.Has(LogLevel::Error, "'shop/door' failed: " + hook + " went wrong"));
        EXPECT_THAT(m_lines, testing::Contains("window " + hook));
    }
    EXPECT_TRUE(log.Has(LogLevel::Error, "Reporter::OnUpdate of 'shop/door'"));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Draw failed: no paint left"));
}

TEST_F(SceneTreeTest, EndsAllThatStandsWhenItIsItselfGone)
{
    // Stands outside the block, so it can still be read when tree and runtime are gone.
    Lines lines;
    {
        Runtime runtime;
        SceneTree tree(runtime);
        SceneObject& object = tree.GetRoot().AddChild("last");
        // Adds a child to an object that is already being destroyed. The newcomer gets no hooks at
        // all, not even "created".
        object.Add<Reporter>(lines, "last", [&](const std::string& hook) {
            if (hook == "destroyed")
                object.AddChild("too late").Add<Reporter>(lines, "too late");
        });
    }
    EXPECT_THAT(lines, ElementsAre("last created", "last enabled", "last disabled", "last destroyed"));
}
