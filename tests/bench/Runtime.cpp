// What the frame's machinery costs. The game counts on 100,000 short routines in 40 ms, and on a step of
// 10,000 tweens in half a millisecond.
#include "engine/scene/SceneTree.h"
#include <benchmark/benchmark.h>

using namespace engine;

namespace {

constexpr double FRAME = 1 / 60.0;

class Actor : public Component {
public:
    Routine CoBlink()
    {
        // The count goes up once before the wait and once after it, so the routine has work on
        // both sides of its suspension.
        m_blinks++;
        co_await NextFrame();
        m_blinks++;
    }
    // Awaits one short routine after another. CoBlinkAtOnce ends without waiting for a frame, so
    // nothing in this loop has to wait for a Step.
    Routine CoBlinkOften(int times)
    {
        for (int i = 0; i < times; i++) {
            Routine blinking = CoBlinkAtOnce();
            co_await blinking;
        }
    }
    Routine CoBlinkAtOnce()
    {
        m_blinks++;
        co_return;
    }

private:
    void OnUpdate() override { m_blinks++; }

    int m_blinks = 0;
};

struct World {
    // The order of these members matters: tree takes runtime, and actor is a reference into tree.
    // They are built from top to bottom and destroyed from bottom to top.
    Runtime runtime;
    SceneTree tree{runtime};
    Actor& actor = tree.GetRoot().AddChild("actor").Add<Actor>();
};

void ShortRoutines(benchmark::State& state)
{
    World world;
    for (auto _ : state) {
        for (int i = 0; i < state.range(0); i++)
            world.actor.BeginRoutine(world.actor.CoBlink());
        // The routines begun above wait in NextFrame. Without this step they would pile up from
        // one iteration to the next.
        world.runtime.Step(FRAME);
    }
}
BENCHMARK(ShortRoutines)->Arg(1000)->Arg(100000)->Unit(benchmark::kMillisecond);

// No Step follows BeginRoutine here, so the time is that of 100,000 nested routines run within the
// call.
void NestedRoutines(benchmark::State& state)
{
    World world;
    for (auto _ : state)
        world.actor.BeginRoutine(world.actor.CoBlinkOften(100000));
}
BENCHMARK(NestedRoutines)->Unit(benchmark::kMillisecond);

void LivingTweens(benchmark::State& state)
{
    World world;
    // A billion seconds at 60 steps a second are 6e10 steps, so no tween ends while it is
    // measured. Making them stays outside the timed loop.
    for (int i = 0; i < 10000; i++)
        world.actor.MoveTo(world.tree.GetRoot().AddChild("moved"), {1, 1}, {.seconds = 1e9f, .easing = Easing::OutQuad});
    for (auto _ : state)
        world.runtime.Step(FRAME);
}
BENCHMARK(LivingTweens)->Unit(benchmark::kMillisecond);

// A full screen at rest: every component is updated, every object asked for its place in the world.
void QuietScreen(benchmark::State& state)
{
    World world;
    std::vector<SceneObject*> objects;
    // 50 rows of 10 cells make 500 actors, besides the one in World. The pointers stay good
    // because the timed loop neither adds nor destroys objects.
    for (int i = 0; i < 50; i++) {
        SceneObject& row = world.tree.GetRoot().AddChild("row");
        for (int j = 0; j < 10; j++)
            objects.push_back(&row.AddChild("cell").Add<Actor>().GetObject());
    }
    for (auto _ : state) {
        world.runtime.Step(FRAME);
        for (const SceneObject* object : objects)
            benchmark::DoNotOptimize(object->GetWorld());
    }
}
BENCHMARK(QuietScreen)->Unit(benchmark::kMicrosecond);

}
