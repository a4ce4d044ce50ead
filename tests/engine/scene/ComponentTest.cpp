/*
 * Tests what a component can set going: listening to signals, tweens, timers and routines.
 * MovesCounter uses several of them together on a Label that belongs to another object, and the
 * first test follows it from a signal to its own destruction. The others look at tweens alone:
 * where they start, how they are cancelled and how they overlap. Frames last 0.1 seconds, so the
 * durations can be counted in steps.
 */
#include "engine/scene/SceneTree.h"
#include <gmock/gmock.h>

using namespace engine;

namespace {

struct TurnEnded : Signal<int> { };

// Offers getters and setters for colour and alpha, which FadeTo and ColorTo use to read and change
// it.
class Label : public Component {
public:
    const std::string& GetText() const { return m_text; }
    void SetText(std::string text) { m_text = std::move(text); }
    const Color& GetColor() const { return m_color; }
    void SetColor(const Color& color) { m_color = color; }
    float GetAlpha() const { return m_color.a; }
    void SetAlpha(float alpha) { m_color.a = alpha; }

private:
    std::string m_text;
    Color m_color;
    BOOST_DESCRIBE_CLASS(Label, (Component), (), (), (m_text))
};

// Shows the moves that are left; when none is, it says so, fades and goes.
class MovesCounter : public Component {
public:
    explicit MovesCounter(Label& label)
        : m_label(&label)
    {
    }

private:
    // Begins to listen when the component is created; from then on each TurnEnded leads to Show.
    void OnCreated() override
    {
        Listen<TurnEnded>([this](int movesLeft) { Show(movesLeft); });
    }

    // Changes the text at once and lets the label grow after a delay. At zero the "0" stays until
    // CoLeave replaces it half a second later.
    void Show(int movesLeft)
    {
        m_label->SetText(std::to_string(movesLeft));
        ScaleTo(m_label->GetObject(), 2, {.seconds = 0.2F, .delay = 0.1F, .easing = Easing::OutBack});
        if (movesLeft == 0)
            BeginRoutine(CoLeave());
    }

    Routine CoLeave()
    {
        co_await Seconds(0.5);
        m_label->SetText("Out of moves");
        // The handle is copied into the condition, which is asked again while the routine waits
        // and so can't refer to something short-lived.
        const Tween fading = FadeTo(*m_label, 0, {.seconds = 0.5F});
        co_await Until([fading] { return !fading.IsRunning(); });
        // Comes last, because it destroys the object whose component runs this routine.
        GetObject().Destroy();
    }

    // Refers to a component of another object, which this one doesn't own.
    Ref<Label> m_label;
    BOOST_DESCRIBE_CLASS(MovesCounter, (Component), (), (), (m_label))
};

class ComponentTest : public testing::Test {
protected:
    void Step(int frames = 1)
    {
        while (frames-- > 0)
            m_runtime.Step(0.1);
    }

    Runtime m_runtime;
    SceneTree m_tree{m_runtime};
    SceneObject& m_object = m_tree.GetRoot().AddChild("label");
    Label& m_label = m_object.Add<Label>();
};

}

TEST_F(ComponentTest, ASmallScreenListensCountsAndLeaves)
{
    // Kept as a Ref, which turns empty when the object is destroyed; a plain reference couldn't
    // show that at the end.
    const Ref<SceneObject> counter = &m_tree.GetRoot().AddChild("counter").Add<MovesCounter>(m_label).GetObject();
    SignalHub& signals = m_runtime.GetSignals();
    signals.Get<TurnEnded>().Dispatch(3);
    EXPECT_EQ(m_label.GetText(), "3");
    // The first step only uses up the delay of 0.1 seconds, so the scale is still 1. Two more
    // cover the 0.2 seconds of the tween.
    Step();
    EXPECT_EQ(m_object.GetScale(), (Vec2{1, 1}));
    Step(2);
    EXPECT_EQ(m_object.GetScale(), (Vec2{2, 2}));

    signals.Get<TurnEnded>().Dispatch(0);
    // Five steps make the half second before the text changes, and five more the fading. The
    // routine sees the end of the tween in the same frame, so the counter is gone by then.
    Step(5);
    EXPECT_EQ(m_label.GetText(), "Out of moves");
    Step(5);
    EXPECT_EQ(m_label.GetAlpha(), 0);
    EXPECT_FALSE(counter);
}

TEST_F(ComponentTest, SetsAnythingGoingFromWhereItIsWhenTheDelayHasPassed)
{
    // Moves the parent, so that a place in the world and a place within the parent differ by 100
    // and can't be mistaken for each other.
    m_tree.GetRoot().SetPosition({100, 0});
    const TweenOptions options{.seconds = 0.2F, .delay = 0.1F};
    struct Case {
        const char* name;
        std::function<void()> begin;
        std::function<void(float)> set;
        std::function<float()> get;
    };
    // Each case begins a change to 5, and has a way to set the value from outside and to read it
    // back. They share one object and one label and run one after another.
    const Case cases[] = {
        {"place",
            [&] {
                m_label.MoveTo(m_object, {5, 0}, options);
            },
            [&](float x) {
                m_object.SetPosition({x, 0});
            },
            [&] { return m_object.GetPosition().x; }},
        {"place in the world",
            [&] {
                m_label.MoveInWorldTo(m_object, {5, 0}, options);
            },
            [&](float x) {
                m_object.SetWorldPosition({x, 0});
            },
            [&] { return m_object.GetWorldPosition().x; }},
        {"scale",
            [&] {
                m_label.ScaleTo(m_object, {5, 0}, options);
            },
            [&](float x) {
                m_object.SetScale({x, 0});
            },
            [&] { return m_object.GetScale().x; }},
        {"rotation", [&] { m_label.RotateTo(m_object, 5, options); }, [&](float x) { m_object.SetRotation(x); },
            [&] { return m_object.GetRotation(); }},
        {"alpha", [&] { m_label.FadeTo(m_label, 5, options); }, [&](float x) { m_label.SetAlpha(x); }, [&] { return m_label.GetAlpha(); }},
        {"color",
            [&] {
                m_label.ColorTo(m_label, {5, 5, 5, 5}, options);
            },
            [&](float x) {
                m_label.SetColor({x, x, x, x});
            },
            [&] { return m_label.GetColor().g; }},
        {"depth", [&] { m_label.ChangeTo(m_object, &SceneObject::GetDepth, &SceneObject::SetDepth, 5, options); },
            [&](float x) { m_object.SetDepth(x); }, [&] { return m_object.GetDepth(); }},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        each.begin();
        // Set after the tween has begun but within its delay. Two steps later half of the 0.2
        // seconds has passed, and the value is halfway from 3 to 5, which is 4. A start read when
        // the tween was begun would miss that.
        each.set(3);
        Step(2);
        EXPECT_NEAR(each.get(), 4, 1e-4f);
        Step();
        EXPECT_EQ(each.get(), 5);
    }
}

TEST_F(ComponentTest, TweensOfAnObjectEndTogether)
{
    int done = 0;
    const Tween moving = m_label.MoveTo(m_object, {5, 0}, {.seconds = 1});
    const Tween fading = m_label.FadeTo(m_label, 0, {.seconds = 1});
    m_label.After(0.5, [&] { done++; });
    // Ends the object's own tween as well as that of the label on it. The timer is no tween and
    // still fires once; six steps make 0.6 seconds, past its 0.5.
    m_object.CancelTweens();
    EXPECT_FALSE(moving.IsRunning());
    EXPECT_FALSE(fading.IsRunning());
    Step(6);
    EXPECT_EQ(done, 1);
}

TEST_F(ComponentTest, BlowsThatOverlapStillLeaveTheTargetAtRest)
{
    MovesCounter& counter = m_tree.GetRoot().AddChild("counter").Add<MovesCounter>(m_label);
    // The blows begin 0.2 seconds apart and last 0.5, so each new one finds the scale already
    // displaced. Taking that as the value to return to would leave the object at a wrong size.
    for (int blow = 0; blow < 3; blow++) {
        counter.ScaleTo(m_object, 1.5F, {.seconds = 0.5F, .easing = Easing::Punch});
        Step(2);
        EXPECT_NE(m_object.GetScale(), (Vec2{1, 1}));
    }
    // The last blow began at 0.4 seconds and ends at 0.9; these steps lead to 1.2.
    Step(6);
    EXPECT_NEAR(m_object.GetScale().x, 1, 1e-5);
}
