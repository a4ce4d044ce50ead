/*
 * Runs the particle flow, the gem shower and the counting number without a real game loop, and
 * checks where things fly, when they are counted and what is left behind. The fixture offers
 * runtime, templates and view to a container, connects it and hangs it on the root of the tree, so
 * that objects made from templates under m_parent find their services. Each test then starts an
 * effect, moves time with Step and looks at counters raised by the callbacks or at the children of
 * m_parent.
 */
#include "engine/draw/View.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "tests/Folders.h"
#include "ui/effects/CounterValueAnimator.h"
#include "ui/effects/FlyingGems.h"
#include "ui/effects/ParticleFlowEffect.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {

namespace {

class EffectsTest : public testing::Test {
protected:
    // The container must be connected before it goes to the root. The members are built in the
    // order of their declaration, so the runtime stands before the tree that takes it, and the
    // tree before the templates and m_parent.
    EffectsTest()
    {
        m_services.Offer(m_runtime);
        m_services.Offer(m_templates);
        m_services.Offer(m_view);
        m_services.Add<Variables>();
        m_flow = &m_services.Add<ParticleFlowEffect>();
        m_services.Connect();
        m_tree.GetRoot().SetContainer(m_services);
    }

    void Step(double seconds)
    {
        // Time moves in frames of 0.02 seconds. The small slack keeps a sum with rounding errors
        // from adding a frame: Step(0.5) makes 25 frames, and Step(0.02) exactly one.
        for (double passed = 0; passed < seconds - 0.001; passed += 0.02)
            m_runtime.Step(0.02);
    }

    Runtime m_runtime;
    SceneTree m_tree{m_runtime};
    Templates m_templates{m_tree, TEST_FOLDER + "/ui"};
    View m_view;
    Container m_services;
    ParticleFlowEffect* m_flow = nullptr;
    SceneObject& m_parent = m_tree.GetRoot().AddChild("Parent");
};

}

TEST_F(EffectsTest, ParticlesComeOneByOneAndAllArrive)
{
    int spawned = 0;
    int arrived = 0;
    int completed = 0;
    ParticleFlowEffect::FlowParams params{
        .particle = TemplateName("ui/particle"),
        .parent = &m_parent,
        .attractionPoint = {0, 5},
        .particlesCount = 5,
        .rate = 0.2F,
        .timeLimit = 20,
        .allowOrbiting = false,
        .gravityFactor = 2,
        .sizeByDistanceAndLifeTime = Curve{.keys = {{0, 1, 1, 1}, {1, 2, 1, 1}}},
        .onSpawnParticle = {m_tree.GetRoot(),
            [&](SceneObject& particle) {
                EXPECT_EQ(particle.GetWorldPosition(), Vec2());
                spawned++;
            }},
        .onDespawnParticle = {m_tree.GetRoot(), [&] { arrived++; }},
        .onComplete = {m_tree.GetRoot(), [&] { completed++; }},
    };
    // The first particle comes within this call. The others follow every 0.2 seconds, at 0.2 and
    // 0.4, which makes three after half a second.
    m_flow->CreateEffect(params);
    EXPECT_EQ(spawned, 1);
    Step(0.5);
    EXPECT_EQ(spawned, 3);
    // Age and the share of the squared way that is still to go, on a curve that rises evenly from 1 to 2.
    const SceneObject& first = *m_parent.GetChildren()[0];
    // The goal is 5 away, so the squared way is 25 at first, which gives a size of 1.5, and 1 at
    // the goal. The age is left out of the expected value: 0.5 of 20 seconds is a share of 0.025,
    // within the tolerance.
    EXPECT_NEAR(first.GetScale().x, 1 + 0.5 * (params.attractionPoint - first.GetWorldPosition()).GetSquaredLength() / 25, 0.03);
    // None is faster than it may be.
    Step(0.9);
    EXPECT_EQ(arrived, 0);
    Step(15);
    EXPECT_EQ(spawned, 5);
    EXPECT_EQ(arrived, 5);
    EXPECT_EQ(completed, 1);
    EXPECT_TRUE(m_parent.GetChildren().empty());

    // What has no time to arrive is taken away, and so is everything when the screen goes.
    params.rate = 0;
    // With a rate of 0 all five come at once, and 0.1 seconds are too short for the way. They must
    // go without being counted as arrived, though the effect still counts as complete.
    params.timeLimit = 0.1F;
    m_flow->CreateEffect(params);
    EXPECT_EQ(m_parent.GetChildren().size(), 5U);
    Step(0.2);
    EXPECT_TRUE(m_parent.GetChildren().empty());
    params.timeLimit = 20;
    m_flow->CreateEffect(params);
    // The listeners belong to the root, which outlives m_parent, and the third completion is still
    // expected here. The reference m_parent must not be used from here on.
    m_parent.Destroy();
    Step(0.1);
    EXPECT_EQ(arrived, 5);
    EXPECT_EQ(completed, 3);
}

TEST_F(EffectsTest, ParticleThatFliesPastItsGoalHasReachedIt)
{
    for (const bool allowOrbiting : {false, true}) {
        int arrived = 0;
        // They feel no pull, so that half of them come nearer for a while and then pass.
        m_flow->CreateEffect({
            .particle = TemplateName("ui/particle"),
            .parent = &m_parent,
            .attractionPoint = {0, 5},
            .particlesCount = 40,
            .timeLimit = 1,
            .allowOrbiting = allowOrbiting,
            .initialIdleTime = 1,
            .initialVelocityFactor = 5,
            .onDespawnParticle = {m_parent, [&] { arrived++; }},
        });
        // The counter lives for one round of the loop and is captured by reference, so the effect
        // has to be over before the round ends.
        Step(2);
        // Where orbiting is allowed, passing the goal does not count, so at most 10 of the 40 may
        // be reported. Where it is not, more than 10 must be.
        EXPECT_EQ(arrived > 10, !allowOrbiting) << arrived;
    }
}

TEST_F(EffectsTest, NothingLeavesTheWindowOnItsWay)
{
    // The window is centred on the origin, so half its size is the limit in both directions.
    // Source and target lie close to two different edges, where a wide curve would soon lead
    // outside.
    const Vec2 corner = m_view.GetWorldSize() / 2;
    const Vec2 source{corner.x - 0.4F, 0};
    const Vec2 target{0, corner.y - 0.5F};
    int arrived = 0;
    m_templates.Create<FlyingGems>(TemplateName("ui/gem-shower"), m_parent)
        .Open({.gemsToSpawn = 20, .source = source, .target = target, .onGemReachedTarget = {m_parent, [&](int) { arrived++; }}});
    m_flow->CreateEffect({
        .particle = TemplateName("ui/particle"),
        .parent = &m_parent,
        .spawnPosition = source,
        .attractionPoint = target,
        .particlesCount = 20,
        .timeLimit = 10,
        .allowOrbiting = false,
        .maxVelocity = 16,
        .gravityFactor = 2,
        .initialVelocityFactor = 3,
        .onDespawnParticle = {m_parent, [&] { arrived++; }},
    });
    const auto check = [&](const SceneObject& object) {
        EXPECT_LT(std::abs(object.GetWorldPosition().x), corner.x);
        EXPECT_LT(std::abs(object.GetWorldPosition().y), corner.y);
    };
    // These are 8 seconds, less than the 10 the particles are given, so none of them can run out
    // of time before the count.
    for (int i = 0; i < 400; i++) {
        Step(0.02);
        for (const auto& object : m_parent.GetChildren()) {
            check(*object);
            // Gems are children of their shower and not of m_parent, so the check has to go one
            // level deeper.
            for (const auto& gem : object->GetChildren())
                check(*gem);
        }
    }
    // Twenty gems and twenty particles share this counter. The gem callback ignores the value it
    // is handed and counts one for each gem.
    EXPECT_EQ(arrived, 40);
}

TEST_F(EffectsTest, GemsRiseFallAndFindTheirWay)
{
    FlyingGems& gems = m_templates.Create<FlyingGems>(TemplateName("ui/gem-shower"), m_parent);
    int gained = 0;
    int closed = 0;
    gems.Open({
        .gemsToSpawn = 4,
        .incrementPerGem = 5,
        .target = {2, 5},
        .onClosed = {m_parent, [&] { closed++; }},
        .onGemReachedTarget = {m_parent, [&](int gem) { gained += gem; }},
    });
    Step(0.7);
    EXPECT_EQ(gems.GetObject().GetChildren().size(), 4U);
    EXPECT_LT(gems.GetObject().GetChildren()[0]->GetWorldPosition().y, 1.2);
    EXPECT_EQ(gained, 0);
    Step(4);
    // Four gems with 5 each. The shower takes its object away after closing, so the reference gems
    // is no longer valid here.
    EXPECT_EQ(gained, 20);
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(m_parent.GetChildren().empty());

    // Nobody waits long for those that do not find it.
    FlyingGems& far = m_templates.Create<FlyingGems>(TemplateName("ui/gem-shower"), m_parent);
    far.Open({.gemsToSpawn = 1, .target = {0, 1000}, .onClosed = {m_parent, [&] { closed++; }}});
    Step(4.9);
    EXPECT_EQ(closed, 1);
    Step(0.4);
    // The count is checked and set back to 1 in one go, for the comparisons that follow.
    EXPECT_EQ(std::exchange(closed, 1), 2);

    // Nobody hears of the end before Open has returned.
    m_templates.Create<FlyingGems>(TemplateName("ui/gem-shower"), m_parent).Open({.onClosed = {m_parent, [&] { closed++; }}});
    EXPECT_EQ(closed, 1);
    Step(0.1);
    EXPECT_EQ(closed, 2);
}

TEST_F(EffectsTest, CountersBeginWithTheNumberShown)
{
    int& shown = m_services.Get<Variables>().GetInt(VariableName("coins"));
    shown = 500;
    CounterValueAnimator& counter = m_templates.Create<CounterValueAnimator>(TemplateName("ui/counting"), m_parent);
    Step(0.1);
    counter.SetTargetValue(600);
    Step(0.1);
    // A counter that began at 0 instead of the 500 already shown would still be far below it after
    // a tenth of a second.
    EXPECT_GE(shown, 500);
    Step(1);
    EXPECT_EQ(shown, 600);
}

TEST_F(EffectsTest, CountersTakeASecondOrTwo)
{
    CounterValueAnimator& counter = m_templates.Create<CounterValueAnimator>(TemplateName("ui/counting"), m_parent);
    const int& shown = m_services.Get<Variables>().GetInt(VariableName("coins"));
    Step(0.1);
    struct Case {
        int from;
        int to;
        double seconds;
    };
    for (const auto& [from, to, seconds] : {Case{0, 1000, 1}, Case{0, 3000, 2}, Case{3000, 0, 1}, Case{7, 8, 0.02}}) {
        counter.SetValueImmediately(from);
        counter.SetTargetValue(to);
        Step(seconds / 2);
        // The fastest case goes from 3000 to 0 in one second, which is 60 for each frame, so 65
        // allows for being one frame off.
        EXPECT_NEAR(shown, (from + to) / 2, 65);
        // Two frames more than the other half, after which the number must be exact.
        Step(seconds / 2 + 0.04);
        EXPECT_EQ(shown, to);
    }

    // One that is hidden on the way goes on when it comes back.
    counter.SetTargetValue(1000);
    Step(0.5);
    counter.GetObject().SetActive(false);
    counter.GetObject().SetActive(true);
    Step(0.6);
    EXPECT_EQ(shown, 1000);
}

}
