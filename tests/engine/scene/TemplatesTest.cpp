/*
 * Checks how JSON templates become objects with components, and how such objects are cloned. The
 * fixture writes template files into a temporary folder, creates objects from them and compares
 * fields, references and calls with the text. The components describe their members, and content
 * addresses them by name without the "m_". References and services must be in place before the
 * first hook, and a mistake in a file is reported with the file and the place in it.
 */
#include "engine/scene/Templates.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <map>

using namespace engine;
namespace fs = std::filesystem;
using testing::HasSubstr;

namespace {

// Never empty, so a component that finds no coins has not been given its services.
struct Wallet {
    int coins = 12;
};

struct Row {
    std::string label;
    OptionalRef<SceneObject> place;
};
BOOST_DESCRIBE_STRUCT(Row, (), (label, place))

struct Palette {
    std::vector<Color> colors;
};
BOOST_DESCRIBE_STRUCT(Palette, (), (colors))

class Bar : public Component {
public:
    // The key in a template is "width". A Bar that says nothing about it keeps this 1.
    float m_width = 1;
    ImageName m_image;
    BOOST_DESCRIBE_CLASS(Bar, (Component), (m_width, m_image), (), ())
};
const ComponentType<Bar> BAR;

class Counter : public Component {
public:
    void Add(int count, const std::string& why)
    {
        m_count += count;
        m_why = why;
    }

    int m_count = 3;
    // Not described below, so content cannot set it. Only a call of Add fills it.
    std::string m_why;
    OptionalRef<Bar> m_fill;
    std::vector<Ref<Bar>> m_bars;
    std::map<std::string, Row> m_rows;
    TemplateName m_next;
    std::shared_ptr<const Palette> m_palette;
    // What the first hook found.
    int m_coins = 0;
    bool m_wasComplete = false;

private:
    void Inject(Container& container) override { m_coins = container.Get<Wallet>().coins; }
    // True only if both the reference from the template and the service were there before this
    // hook.
    void OnCreated() override { m_wasComplete = m_fill && m_coins > 0; }
    void Reset() { m_count = 0; }
    // Counts once when called and once more a frame later, which shows whether a caller really
    // runs it as a routine.
    Routine CoCount()
    {
        m_count++;
        co_await NextFrame();
        m_count++;
    }

    // What stands here is open to content, fields and methods alike. Reset and CoCount are private
    // but listed, so content can call them.
    BOOST_DESCRIBE_CLASS(Counter, (Component), (m_count, m_fill, m_bars, m_rows, m_next, m_palette, Add), (), (Reset, CoCount))
};
const ComponentType<Counter> COUNTER;

class Plug : public Component {
public:
    NamedCall m_pulled;
    // Unlike an OptionalRef, this must be given. A template that leaves it out is refused.
    Ref<Counter> m_counter;
    BOOST_DESCRIBE_CLASS(Plug, (Component), (m_pulled, m_counter), (), ())
};
const ComponentType<Plug> PLUG;

class TemplatesTest : public testing::Test {
protected:
    void SetUp() override
    {
        m_container.Add<Wallet>();
        m_tree.GetRoot().SetContainer(m_container);
        m_templates = std::make_unique<Templates>(m_tree, m_folder);
        fs::create_directories(m_folder + "/art/ui");
        // An empty file is enough, since only its presence counts here.
        std::ofstream(m_folder + "/art/ui/bar.svg");
        Write("templates/bar", R"({"Bar": {"width": 40, "image": "ui/bar"}, "children": [{"name": "Glow", "Bar": {}}]})");
        // Paths start at the object that holds the component: "Bar/Glow" lies below the counter,
        // and ".." leads from the plug to it. A call is a path, a colon and a method with its
        // arguments. The delimiter of the raw string is needed because the text itself contains a
        // bracket followed by a quote.
        Write("templates/counter", R"json({
            "Counter": {"count": 12, "fill": "Bar/Glow", "bars": ["Bar", "Bar/Glow"], "rows": {"a": {"label": "A", "place": "Bar"}}},
            "children": [
                {"name": "Bar", "include": "bar", "placement": {"position": [3, 4]}},
                {"name": "Plug", "active": false, "Plug": {"counter": "..", "pulled": "..:Add(2, \"pulled\")"}},
            ],
        })json");
    }

    void Write(const std::string& name, std::string_view text)
    {
        const fs::path file = m_folder + "/" + name + ".json";
        fs::create_directories(file.parent_path());
        // The stream closes at the end of the statement, so the file is complete before anyone
        // reads it.
        std::ofstream(file) << text;
    }
    SceneObject& Create(std::string_view name) { return m_templates->Create(TemplateName(name), m_tree.GetRoot()); }

    Runtime m_runtime;
    Container m_container;
    SceneTree m_tree{m_runtime};
    // Must come before the reference to its path.
    const TemporaryFolder m_temporary;
    const std::string& m_folder = m_temporary.GetPath();
    std::unique_ptr<Templates> m_templates;
};

}

TEST_F(TemplatesTest, MakesACompleteTreeBeforeItsFirstHook)
{
    SceneObject& made = Create("counter");
    const Counter& counter = *made.Get<Counter>();
    EXPECT_EQ(made.GetName(), "counter(Copy)");
    EXPECT_TRUE(counter.m_wasComplete);
    EXPECT_EQ(counter.m_count, 12);
    EXPECT_EQ(counter.m_fill.Get(), made.Find("Bar/Glow")->Get<Bar>());
    EXPECT_EQ(counter.m_bars, (std::vector<Ref<Bar>>{made.Find("Bar")->Get<Bar>(), made.Find("Bar/Glow")->Get<Bar>()}));
    EXPECT_EQ(counter.m_rows.at("a").place.Get(), made.Find("Bar"));
    EXPECT_EQ(made.Find("Bar")->GetPosition(), (Vec2{3, 4}));
    EXPECT_EQ(made.Get<Bar>("Bar").m_width, 40);
    EXPECT_FALSE(made.Find("Plug")->IsActiveSelf());
    // The counter names no picture itself. This one comes from the template it includes, and the
    // Bar without a picture adds nothing.
    EXPECT_EQ(m_templates->GetImages(TemplateName("counter")), std::vector{ImageName("ui/bar")});
}

TEST_F(TemplatesTest, BuildsOnOthersAndOverridesByPath)
{
    Write("palette", R"({"colors": ["#ff0000", "#00000000"]})");
    // Changes only what it names. The count goes from 12 to 99, while "Bar" keeps its position
    // from the counter and gains a rotation. A list under a component's name adds several of that
    // type to one object.
    Write("templates/screens/big", R"({
        "extends": "counter", "tag": "big", "placement": {"scale": [2, 2]},
        "Counter": {"count": 99, "palette": "palette", "next": "bar"},
        "overrides": {
            "Bar/Glow": {"Bar": {"width": 7, "isEnabled": false}},
            "Bar": {"placement": {"rotation": 90}, "children": [{"name": "New", "Bar": [{"width": 1}, {"width": 2}]}]}
        }
    })");
    SceneObject& made = Create("screens/big");
    const Counter& counter = *made.Get<Counter>();
    // The folder is left out of the name.
    EXPECT_EQ(made.GetName(), "big(Copy)");
    EXPECT_EQ(counter.m_count, 99);
    EXPECT_EQ(counter.m_fill->m_width, 7);
    EXPECT_FALSE(counter.m_fill->IsEnabled());
    // Six digits mean an opaque color, eight carry the alpha at the end.
    EXPECT_EQ(counter.m_palette->colors, (std::vector<Color>{{1, 0, 0, 1}, {0, 0, 0, 0}}));
    EXPECT_EQ(made.Find("Bar")->GetPlacement(), (Placement{.position = {3, 4}, .rotation = 90}));
    EXPECT_EQ(made.Find("Bar/New")->GetAllInChildren<Bar>().at(1)->m_width, 2);
    // What another template is built on stays as it was.
    EXPECT_EQ(Create("counter").Get<Bar>("Bar/Glow").m_width, 1);
}

TEST_F(TemplatesTest, ClonesFollowTheirOwnTree)
{
    SceneObject& outside = Create("bar");
    SceneObject& original = Create("counter");
    original.Get<Counter>()->m_count = 50;
    // Becomes the third entry, after the two from the template, and points out of the tree that is
    // cloned.
    original.Get<Counter>()->m_bars.push_back(outside.Get<Bar>());
    // Copies the present state, so the count is 50 and not the 12 of the template. References
    // inside the tree lead to the copies, those leading out of it stay as they are.
    SceneObject& copy = Clone(original, original);
    const Counter& counter = *copy.Get<Counter>();
    EXPECT_EQ(copy.GetName(), "counter(Copy)(Copy)");
    EXPECT_EQ(counter.m_count, 50);
    EXPECT_EQ(counter.m_fill.Get(), copy.Find("Bar/Glow")->Get<Bar>());
    EXPECT_EQ(counter.m_bars[2].Get(), outside.Get<Bar>());
    // The copied call goes to the copied counter: 50 + 2 = 52, and the original stays at 50.
    copy.Get<Plug>("Plug").m_pulled();
    EXPECT_EQ(counter.m_count, 52);
    EXPECT_EQ(original.Get<Counter>()->m_count, 50);
}

TEST_F(TemplatesTest, ContentCallsWhatComponentsList)
{
    SceneObject& made = Create("counter");
    Counter& counter = *made.Get<Counter>();
    SceneObject& bar = *made.Find("Bar");
    const JsonPlace place("clip");

    const NamedCall pull = made.Get<Plug>("Plug").m_pulled;
    // Adds the 2 from the template to its 12.
    pull();
    EXPECT_EQ(counter.m_count, 14);
    EXPECT_EQ(counter.m_why, "pulled");
    NamedCall(made, "Reset", place)();
    EXPECT_EQ(counter.m_count, 0);
    // The first count comes at once, the second with the step below.
    NamedCall(bar, "..:CoCount", place)();
    EXPECT_EQ(counter.m_count, 1);
    m_runtime.Step(0.1);
    EXPECT_EQ(counter.m_count, 2);

    // Without a path, whoever is nearest.
    NamedCall(bar, "Reset", place)();
    EXPECT_EQ(counter.m_count, 0);

    // Refused when the call is made up, not when it is run. Among them are an unknown method, a
    // path to nothing, a component without that method, too few or wrong arguments, an open
    // bracket, and a field in place of a method.
    for (const char* wrong :
        {"Fly", ":Fly", "Bar/Glow:Reset", "..:Fly", "Bar:Reset", "Nowhere:Reset", "Add(1)", "Add(\"x\", \"y\")", "Add(1, \"y\"", "m_count"})
        EXPECT_THROW(NamedCall(made, wrong, place), JsonError) << wrong;

    made.Destroy();
    m_runtime.Step(0.1);
    // Its target is gone, and calling it must then do no harm. The same holds for a call that was
    // never filled.
    pull();
    NamedCall()();
}

TEST_F(TemplatesTest, SaysWhatIsWrongAndWhere)
{
    // Each message begins with the way through the JSON. A child appears there by its name once it
    // has one, as in "A/Plug/counter", and otherwise by its index.
    const struct {
        const char* text;
        const char* message;
    } CASES[] = {
        {R"({"Counter": {"count": "many"}})", "Counter/count: whole number"},
        {R"({"Counter": {"cuont": 1}})", "Counter/cuont: nothing reads this key"},
        {R"({"Countre": {}})", "Countre: there is no such component"},
        {R"({"include": "bar"})", "include: there is no such component"},
        {R"({"Counter": {"fill": "Bar"}})", "Counter/fill: 'wrong' finds nothing at 'Bar'"},
        {R"({"Counter": {"fill": ""}})", "Counter/fill: 'wrong' has no Bar"},
        {R"({"Counter": {"next": "nothing"}})", "Counter/next: there is no template 'nothing'"},
        {R"({"Bar": {"image": "ui/nothing"}})", "Bar/image: there is no picture 'ui/nothing'"},
        {R"({"children": [{"name": "A", "Plug": {}}]})", "A/Plug/counter: a Counter must be given here"},
        {R"({"extends": "nothing"})", "extends: there is no template 'nothing'"},
        {R"({"children": [{"include": "nothing"}]})", "children/0/include: there is no template 'nothing'"},
        {R"({"extends": "wrong"})", "is built on itself"},
        {R"({"extends": "bar", "children": [{"name": "Glow"}]})", "children/0: 'wrong' has a child 'Glow' already"},
        {R"({"extends": "bar", "overrides": {"Gloom": {}}})", "overrides/Gloom: 'wrong' has nothing there"},
        {R"({"children": [{}]})", "children/0: a child needs a name"},
        {R"({"placement": {"position": [1]}})", "placement/position: 2 items expected"},
    };
    for (const auto& [text, message] : CASES) {
        Write("templates/wrong", text);
        // A file that was mended is read again.
        for (int i = 0; i < 2; i++) {
            // The second try reads an unchanged file and must complain just like the first, not
            // return something half made.
            try {
                Create("wrong");
                ADD_FAILURE() << "created without complaint: " << text;
            } catch (const JsonError& error) {
                EXPECT_THAT(error.what(), HasSubstr("/templates/wrong.json"));
                EXPECT_THAT(error.what(), HasSubstr(message));
            }
        }
    }
}
