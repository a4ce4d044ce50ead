/*
 * Checks how points are converted between world, view, screen and window, and that a screen keeps
 * up when its window changes size. The first two tests need only a View, while the last one
 * resizes a TestScreen, draws on it and reads pixels back.
 */
#include "TestScreen.h"
#include <gtest/gtest.h>

namespace engine {

TEST(View, AlwaysShowsThePlayableFrameInTheMiddle)
{
    struct Case {
        Vec2 pixels;
        Vec2 world;
    };
    // A frame of 7.875 by 14 fits into each of these, and the longer side shows more world. At
    // 1080 by 2340 the width stays 7.875 and the height becomes 7.875 * 2340 / 1080 = 17.0625.
    const Case cases[]{
        {{1080, 1920}, {7.875F, 14}},
        {{540, 960}, {7.875F, 14}},
        {{1080, 2340}, {7.875F, 17.0625F}},
        {{1536, 2048}, {10.5F, 14}},
        {{1920, 1080}, {24.889F, 14}},
    };
    for (const Case& q : cases) {
        View view;
        view.SetPixelSize(q.pixels);
        EXPECT_NEAR(view.GetWorldSize().x, q.world.x, 0.001F);
        EXPECT_NEAR(view.GetWorldSize().y, q.world.y, 0.001F);
        EXPECT_EQ(view.WorldToScreen({0, 0}), q.pixels / 2);
        EXPECT_NEAR(view.ScreenToWorld({0, 0}).y, -q.world.y / 2, 0.001F);
        EXPECT_NEAR(view.ViewToWorld({1, 1}).x, q.world.x / 2, 0.001F);
    }
}

TEST(View, CamerasMoveOnTheirOwnAndConversionsFollow)
{
    View view;
    view.GetCamera(CameraKind::Level) = {.position = {1, 2}, .shake = {0.25F, 0}, .zoom = 2};
    // Position and shake add up: 1 + 0.25 puts the middle of the view at x = 1.25, whatever the
    // zoom.
    EXPECT_EQ(view.WorldToView({1.25F, 2}, CameraKind::Level), (Vec2{0.5F, 0.5F}));
    EXPECT_EQ(view.WorldToView({0, 0}), (Vec2{0.5F, 0.5F}));
    const Vec2 place{-2, 3.5F};
    EXPECT_LT(Distance(view.ScreenToWorld(view.WorldToScreen(place, CameraKind::Level), CameraKind::Level), place), 0.001F);
}

TEST(Screen, FollowsItsWindow)
{
    TestScreen screen(270, 480);
    // Window points count downwards and screen points upwards, so 480 of 480 becomes 0.
    EXPECT_EQ(screen.PointToScreen({0, 480}), (Vec2{0, 0}));
    screen.Resize(600, 300);
    EXPECT_EQ(screen.GetView().GetPixelSize(), (Vec2{600, 300}));
    EXPECT_EQ(screen.PointToScreen({600, 0}), (Vec2{600, 300}));
    screen.GetPainter().DrawPlain(TestScreen::CANVAS, Rect::Around({}, screen.GetView().GetCanvasSize()), {});
    screen.Photograph();
    const Vec2 corner = screen.GetView().GetCanvasSize() / 2 - Vec2{5, 5};
    EXPECT_EQ(screen.At(corner), Color());
    EXPECT_EQ(screen.At(-corner), Color());
}

}
