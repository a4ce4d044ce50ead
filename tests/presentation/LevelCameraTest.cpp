/*
 * Checks how much of the screen a level uses, and how the level's camera shakes and blurs. No
 * stage is needed: the fixture puts a View into a container at the root of a small scene, and the
 * components added below work on that view. The tests then step the time and read the view's
 * camera.
 */
#include "engine/core/SignalHub.h"
#include "engine/draw/View.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneTree.h"
#include "presentation/GameCamera.h"
#include "presentation/ScreenBounds.h"
#include "puzzle/LevelSignals.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {
namespace {

class LevelCamera : public testing::Test {
protected:
    LevelCamera()
    {
        // The container must be in place before a component that needs the view is added.
        m_services.Offer(m_view);
        m_tree.GetRoot().SetContainer(m_services);
    }

    // Declared before the tree, which is built from it.
    Runtime m_runtime;
    SceneTree m_tree{m_runtime};
    Container m_services;
    View m_view;
};

TEST_F(LevelCamera, LeavesRoomAboveTheLevelOnTallScreens)
{
    struct Case {
        Vec2 pixels;
        float playedHeight;
    };
    // The player may change the window's size during a level.
    const ScreenBounds& bounds = m_tree.GetRoot().AddChild("Level").Add<ScreenBounds>();
    // At a width of 1080 the level is played 1920 high. A screen of 2340 has 420 more, and half of
    // that, 210, stays free above, which leaves 2130. The wider third screen is used to its full
    // height.
    for (const Case& c : std::initializer_list<Case>{{{1080, 1920}, 1920}, {{1080, 2340}, 2130}, {{1536, 2048}, 2048}}) {
        m_view.SetPixelSize(c.pixels);
        const Vec2 topRight = m_view.WorldToScreen(bounds.GetClipRect().max);
        EXPECT_NEAR(topRight.x, c.pixels.x, 0.1);
        EXPECT_NEAR(topRight.y, c.playedHeight, 0.1);
        EXPECT_NEAR(m_view.WorldToScreen({0, bounds.GetBottomY()}).y, 0, 0.1);
    }
}

TEST_F(LevelCamera, ShakesHarderWithEachBlowAndThenStandsStill)
{
    m_tree.GetRoot().AddChild("Level").Add<GameCamera>();
    const Camera& camera = m_view.GetCamera(CameraKind::Level);
    // The first frames bring a blow each. The 29 frames and the last step make 0.533 seconds. The
    // last of five blows is then only 0.467 seconds old, so a shake that started anew with it
    // could still be going on.
    const auto shake = [&](int blows) {
        float farthest = 0;
        for (int frame = 0; frame < 29; frame++) {
            if (frame < blows)
                m_runtime.GetSignals().Get<GameSignals::CameraShake>().Dispatch(0.2F);
            m_runtime.Step(1 / 60.0);
            farthest = std::max(farthest, camera.shake.GetLength());
        }
        m_runtime.Step(0.05);
        EXPECT_EQ(camera.shake, Vec2()) << "a later blow does not make it longer";
        return farthest;
    };
    const float once = shake(1);
    EXPECT_GT(once, 0);
    EXPECT_LT(once, 0.2F);
    EXPECT_GT(shake(5), once * 1.5F);
}

TEST_F(LevelCamera, ShakesInEveryFrameThoughTheGameWasOpenForDays)
{
    m_tree.GetRoot().AddChild("Level").Add<GameCamera>().ShakeIt(0.2F);
    const Camera& camera = m_view.GetCamera(CameraKind::Level);
    Clock& clock = m_runtime.GetClock();
    // Lets 0.1 seconds count as 300,000, more than three days. As a float, such a time moves in
    // steps of about 0.03 seconds, so it would stand still in some frames of 1/60.
    clock.SetScale(3e6F);
    clock.Advance(0.1);
    clock.SetScale(1);
    Vec2 before;
    for (int frame = 0; frame < 25; frame++) {
        clock.Advance(1 / 60.0);
        // Alone, because the fixed steps of all these days would take seconds.
        m_runtime.GetTweens().Step();
        // It dies away all the time, so only the direction tells whether it goes on.
        const Vec2 direction = camera.shake / camera.shake.GetLength();
        // The first frame is compared with a zero vector and so passes with a distance of 1. If
        // the shake stopped, dividing by its length would give no number, and the check would
        // fail.
        EXPECT_GT(Distance(direction, before), 0.001F) << "frame " << frame;
        before = direction;
    }
}

TEST_F(LevelCamera, SeesClearlyAndStandsStillOnceTheLevelIsGone)
{
    SceneObject& level = m_tree.GetRoot().AddChild("Level");
    GameCamera& gameCamera = level.Add<GameCamera>();
    const Camera& camera = m_view.GetCamera(CameraKind::Level);
    gameCamera.EnableBlur();
    gameCamera.ShakeIt(1);
    m_runtime.Step(0.1);
    EXPECT_GT(camera.blur, 0);
    level.Destroy();
    m_runtime.Step(0.1);
    // The view outlives the level, so whatever the camera component set there has to be taken
    // back.
    EXPECT_EQ(camera.blur, 0);
    EXPECT_EQ(camera.shake, Vec2());
}

}
}
