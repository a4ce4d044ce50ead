#include "engine/scene/SceneLoader.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

struct TurnEnded : Signal<int> { };

class Bar : public Component {
public:
    float GetFill() const { return m_fill; }
    void SetFill(float fill) { m_fill = fill; }

private:
    float m_fill = 0;
    BOOST_DESCRIBE_CLASS(Bar, (Component), (), (), (m_fill))
};

class MovesCounter : public Component {
public:
    explicit MovesCounter(Bar& bar)
        : m_bar(&bar)
    {
    }
    int shown = 0;
    bool hasLeft = false;

    void OnCreated() override
    {
        Listen<TurnEnded>([this](int movesLeft) { Show(movesLeft); });
    }

    void Show(int movesLeft)
    {
        shown = movesLeft;
        ChangeTo(*m_bar, &Bar::GetFill, &Bar::SetFill, 1.f, {.seconds = .5f, .delay = .5f});
        ScaleTo(GetObject(), 2.f, {.seconds = 1, .easing = Easing::OutBack});
        if (movesLeft == 0)
            BeginRoutine(CoLeave());
    }

    Routine CoLeave()
    {
        co_await Seconds(.5);
        Routine falling = CoFall();
        co_await falling;
        hasLeft = true;
        GetObject().Destroy();
    }

    Routine CoFall()
    {
        MoveTo(GetObject(), {0, -10}, {.seconds = .5f});
        co_await Until([this] { return GetObject().GetPosition().y <= -10; });
    }

private:
    Ref<Bar> m_bar;
};

}

TEST(Component, CountsAnimatesAndLeaves)
{
    Runtime runtime;
    SceneTree tree(runtime);
    Bar& bar = tree.GetRoot().AddChild("Bar").Add<Bar>();
    SceneObject& object = tree.GetRoot().AddChild("Moves");
    Ref<MovesCounter> counter = &object.Add<MovesCounter>(bar);

    runtime.GetSignals().Get<TurnEnded>().Dispatch(0);
    EXPECT_EQ(counter->shown, 0);
    for (int i = 0; i < 59; ++i)
        runtime.Step(1 / 60.);
    EXPECT_FALSE(counter->hasLeft);
    EXPECT_LT(bar.GetFill(), 1);
    EXPECT_NEAR(bar.GetFill(), 29 / 30.f, .001f);
    for (int i = 0; i < 3; ++i)
        runtime.Step(1 / 60.);
    EXPECT_EQ(bar.GetFill(), 1);
    EXPECT_FALSE(counter);
}
