/*
 * Paints small scenes, takes a photograph of the screen and compares single pixels, the number of
 * draw calls or the pictures that were marked as painted. Calls to the painter only describe a
 * frame; Photograph finishes it, and the next calls begin an empty one. Positions are in canvas
 * units around the centre with y going up. Tests about the software renderer make a screen of
 * their own, because the driver is chosen when a screen is created, while the others share the
 * fixture's screen and painter.
 */
#include "TestScreen.h"
#include <cmath>
#include <cstdlib>
#include <gtest/gtest.h>

namespace engine {

namespace {

const Color WHITE;
const Color BLACK{0, 0, 0, 1};
const Color RED{1, 0, 0, 1};
const Color GREEN{0, 1, 0, 1};
const Color BLUE{0, 0, 1, 1};
const Rect SQUARE = Rect::Around({}, {100, 100});

}

class PainterTest : public testing::Test {
protected:
    void DrawPlain(Vec2 place, const Paint& paint) { painter.DrawPlain(TestScreen::CANVAS, Rect::Around(place, {100, 100}), paint); }

    TestScreen screen;
    // Refers into screen and therefore has to be declared after it.
    Painter& painter = screen.GetPainter();
};

TEST_F(PainterTest, PaintsByCameraLayerOrderDepthAndThenTurn)
{
    struct Case {
        Stacking below;
        Stacking above;
    };
    // The less important keys pull the other way, so a case passes only if the more important one
    // wins. A larger depth lies further back.
    const Case cases[]{
        {{CameraKind::Level, 5, 5, -5}, {CameraKind::Interface, 0, 0, 0}},
        {{.layer = -1, .order = 9}, {.layer = 0, .order = -9}},
        {{.order = 1, .depth = -3}, {.order = 2, .depth = 3}},
        {{.depth = 0.5F}, {.depth = -0.25F}},
        {{.depth = 2}, {.depth = 1}},
        {{.depth = -1}, {.depth = -2}},
        {{}, {}},
    };
    for (const Case& q : cases) {
        // In the other cases the upper square is painted first, so painting by turn alone would
        // leave red on top. In the last one both stackings are equal, and the later square has to
        // win.
        const bool isByTurn = &q == std::end(cases) - 1;
        DrawPlain({}, {.stacking = isByTurn ? q.below : q.above, .color = isByTurn ? RED : GREEN});
        DrawPlain({}, {.stacking = isByTurn ? q.above : q.below, .color = isByTurn ? GREEN : RED});
        screen.Photograph();
        EXPECT_EQ(screen.At({}), GREEN) << "case " << &q - cases;
    }
}

TEST_F(PainterTest, MixesColorsAndAddsThemInOneCall)
{
    const Color half = WHITE.WithAlpha(0.5F);
    // Red spans -50 to 50, so half of the blue square and half of the green one lie on it. At -40
    // blue is mixed in evenly, which halves the red; at 40 green is added and the red stays whole.
    DrawPlain({}, {.color = RED});
    DrawPlain({-40, 0}, {.color = BLUE.WithAlpha(0.5F)});
    DrawPlain({40, 0}, {.color = GREEN * half, .blending = Blending::Additive});
    screen.Photograph();
    // Plain squares share a texture, and the change from mixing to adding must not split the call
    // either.
    EXPECT_EQ(painter.GetDrawCalls(), 1);
    EXPECT_NEAR(screen.At({-40, 0}).r, 0.5F, 0.01F);
    EXPECT_NEAR(screen.At({-40, 0}).b, 0.5F, 0.01F);
    EXPECT_NEAR(screen.At({40, 0}).r, 1, 0.01F);
    EXPECT_NEAR(screen.At({40, 0}).g, 0.5F, 0.01F);
}

TEST_F(PainterTest, TurnedAndScaledPicturesHaveNoDarkEdges)
{
    const auto picture = screen.GetPictures().Make({20, 20, std::vector<std::uint8_t>(1600, 255)}, {20, 20});
    // White pictures on a white ground should be invisible. If a smoothed edge took in any black
    // from outside the picture, a pixel there would be darker than white.
    painter.DrawPlain(TestScreen::CANVAS, Rect::Around({}, {1080, 1920}), {});
    painter.DrawPicture(*picture, TestScreen::CANVAS * Transform::Make({}, 30, {7, 7}), Rect::Around({}, {20, 20}), {.stacking = {.order = 1}});
    painter.DrawPicture(
        *picture, TestScreen::CANVAS * Transform::Make({300, 0}, 10, {0.2F, 0.2F}), Rect::Around({}, {20, 20}), {.stacking = {.order = 1}});
    screen.Photograph();
    for (float x = -500; x < 500; x += 4)
        for (float y = -200; y < 200; y += 4)
            ASSERT_EQ(screen.At({x, y}), WHITE) << x << ", " << y;
}

TEST_F(PainterTest, SceneryGoesOnBeyondItsPictureWithoutMakingThatSharper)
{
    const Picture& picture = screen.Get("scenery/level-meadow-day-front");
    const Vec2 size = picture.GetSize();
    // The picture stands on 0 while the rectangle reaches down to -960, so both points compared
    // below lie under its foot. They have to show the same colour, as the lowest edge goes on
    // unchanged.
    painter.DrawExtended(picture, TestScreen::CANVAS, {{-size.x / 2, -960}, {size.x / 2, size.y}}, 0, {});
    screen.Photograph();
    EXPECT_NE(screen.At({0, -900}), BLACK);
    EXPECT_EQ(screen.At({0, -900}), screen.At({0, -100}));
    // The long stretch below must not count as enlargement, or a finer version than this screen
    // needs would be loaded.
    EXPECT_LT(screen.GetPictures().Locate(picture, 1)->span.x, size.x / 2) << "this screen has a quarter of a pixel for each unit";
}

TEST_F(PainterTest, ShowsOnlyWhatLiesInAllClips)
{
    // Clips are given in world units, without a transform, so the canvas units are converted here.
    const auto around = [](Vec2 center) { return Rect::Around(center * View::CANVAS_UNIT, Vec2{100, 100} * View::CANVAS_UNIT); };
    painter.PushClip(around({}));
    painter.PushClip(around({50, 0}));
    // Turned by 45 degrees, so that clipping has to cut through a slanted shape. The clips overlap
    // for x from 0 to 50 and y from -50 to 50; the three black points lie in the red shape but
    // each outside at least one clip.
    painter.DrawPlain(TestScreen::CANVAS * Transform::Make({}, 45, {1, 1}), Rect::Around({}, {400, 400}), {.color = RED});
    painter.PopClip();
    painter.PopClip();
    DrawPlain({200, 0}, {.color = RED});
    screen.Photograph();
    EXPECT_EQ(screen.At({25, 0}), RED);
    EXPECT_EQ(screen.At({-25, 0}), BLACK);
    EXPECT_EQ(screen.At({75, 0}), BLACK);
    EXPECT_EQ(screen.At({25, 75}), BLACK);
    EXPECT_EQ(screen.At({200, 0}), RED);
}

TEST_F(PainterTest, FillsFromEverySide)
{
    struct Case {
        Filling filling;
        // Which quarters are painted: lower left, lower right, upper left, upper right.
        std::array<bool, 4> seen;
        bool isMirrored = false;
    };
    // Radial fillings start at the top and run clockwise, or the other way when reversed; the last
    // number moves the start in degrees. Half a turn from 270 begins at the left and covers both
    // upper quarters. Amounts below zero paint nothing.
    const Case cases[]{
        {{FillKind::Horizontal, 0.5F, false}, {true, false, true, false}},
        {{FillKind::Horizontal, 0.5F, true}, {false, true, false, true}},
        {{FillKind::Vertical, 0.5F, false}, {true, true, false, false}},
        {{FillKind::Vertical, 0.5F, true}, {false, false, true, true}},
        {{FillKind::Radial, 0.25F, false}, {false, false, false, true}},
        {{FillKind::Radial, 0.75F, true}, {true, true, true, false}},
        {{FillKind::Radial, 0.5F, false, 270}, {false, false, true, true}},
        {{FillKind::Radial, 1, true, 33}, {true, true, true, true}},
        // A mirrored bar is mirrored as a whole.
        {{FillKind::Horizontal, 0.5F}, {false, true, false, true}, true},
        {{FillKind::Radial, 0.25F}, {false, false, true, false}, true},
        {{FillKind::Horizontal, 0}, {false, false, false, false}},
        {{FillKind::Radial, -1}, {false, false, false, false}},
    };
    for (const Case& q : cases) {
        painter.DrawFilled(screen.GetPictures().GetPlain(), TestScreen::CANVAS, SQUARE, {.color = RED, .flipX = q.isMirrored}, q.filling);
        screen.Photograph();
        // Bit 0 of i chooses right and bit 1 chooses upper, in the order of seen.
        for (int i = 0; i < 4; i++)
            EXPECT_EQ(screen.At({i % 2 ? 30.0F : -30.0F, i > 1 ? 20.0F : -20.0F}) == RED, q.seen[static_cast<std::size_t>(i)])
                << "case " << &q - cases << ", quarter " << i;
    }
}

TEST_F(PainterTest, StretchedPicturesKeepTheirCorners)
{
    const Picture& panel = screen.Get("ui/panel");
    // The panel is stretched to 1000 by 800 here and painted at its own size further up. Points at
    // the same distance from a corner have to look alike in both.
    painter.DrawSliced(panel, TestScreen::CANVAS, Rect{{-500, -400}, {500, 400}}, {});
    painter.DrawPicture(panel, TestScreen::CANVAS, Rect{{-500, 500}, Vec2{-500, 500} + panel.GetSize()}, {});
    screen.Photograph();
    const float height = panel.GetSize().y;
    for (const Vec2 inside : {Vec2{20, 20}, {8, 40}, {40, 60}})
        EXPECT_EQ(screen.At(Vec2{-500, -400} + inside), screen.At(Vec2{-500, 500} + inside));
    // The leaf at the upper right stays as large as it is, too.
    const float width = panel.GetSize().x;
    // Measured from the far corner of both, since a corner that was stretched would agree only
    // near its outer tip.
    EXPECT_EQ(screen.At(Vec2{500 - 20, 400 - 20}), screen.At(Vec2{-500 + width - 20, 500 + height - 20}));
}

TEST_F(PainterTest, MirrorsPicturesAndShowsParts)
{
    // Red and green above, blue and white below.
    Pixels pixels{20, 20, {}};
    for (int y = 0; y < 20; y++)
        for (int x = 0; x < 20; x++) {
            // Rows of pixels run from the top down, so the first ten are the upper half.
            const Color color = y < 10 ? (x < 10 ? RED : GREEN) : (x < 10 ? BLUE : WHITE);
            for (const float channel : {color.r, color.g, color.b, color.a})
                pixels.rgba.push_back(static_cast<std::uint8_t>(channel * 255));
        }
    const auto picture = screen.GetPictures().Make(pixels, {100, 100});
    struct Case {
        Rect part;
        bool flipX;
        bool flipY;
        Color lowerLeft;
    };
    const Case cases[]{
        {Painter::WHOLE, false, false, BLUE},
        {Painter::WHOLE, true, false, WHITE},
        {Painter::WHOLE, false, true, RED},
        {{{0.5F, 0.5F}, {1, 1}}, false, false, GREEN},
    };
    for (const Case& q : cases) {
        painter.DrawPicture(*picture, TestScreen::CANVAS, Rect::Around({}, {400, 400}), {.flipX = q.flipX, .flipY = q.flipY}, q.part);
        screen.Photograph();
        EXPECT_EQ(screen.At({-100, -100}), q.lowerLeft) << "case " << &q - cases;
    }
}

TEST_F(PainterTest, FadingGroupsAreOnePicture)
{
    // Works out by hand what a faded layer should give over an opaque ground.
    const auto mix = [](const Color& below, const Color& above, float alpha) {
        return Color{Lerp(below.r, above.r, alpha), Lerp(below.g, above.g, alpha), Lerp(below.b, above.b, alpha), 1};
    };
    // The software renderer has a way of its own.
    for (const char* driver : {"opengl", "software"}) {
        // SDL reads the variable when the renderer is created, so it is set just around that. Left
        // in place, it would decide the driver of later screens too.
        setenv("SDL_RENDER_DRIVER", driver, 1);
        TestScreen shown;
        unsetenv("SDL_RENDER_DRIVER");
        Painter& canvas = shown.GetPainter();
        const auto draw = [&](Vec2 place, float side, const Paint& paint) {
            canvas.DrawPlain(TestScreen::CANVAS, Rect::Around(place, {side, side}), paint);
        };
        const auto expect = [&](Vec2 place, const Color& color, float tolerance = 0.015F) {
            const Color seen = shown.At(place);
            EXPECT_NEAR(seen.r, color.r, tolerance) << driver << " at " << place.x << ", " << place.y;
            EXPECT_NEAR(seen.g, color.g, tolerance) << driver << " at " << place.x << ", " << place.y;
            EXPECT_NEAR(seen.b, color.b, tolerance) << driver << " at " << place.x << ", " << place.y;
        };
        draw({}, 900, {.color = BLUE});
        // A group is put together first and faded once. At -60, 0 green hides red completely, and
        // half of it over blue gives 0, 0.5, 0.5. Fading the squares one by one would let red
        // through: 0.25, 0.5, 0.25.
        canvas.PushFade(0.5F);
        draw({}, 400, {.color = RED});
        draw({}, 200, {.color = GREEN});
        draw({150, 0}, 60, {.color = {0, 0.5F, 0, 1}, .blending = Blending::Additive});
        // Fades nest: this one mixes into the outer group, which is then faded as a whole. At 30,
        // 150 black over red gives 0.75, 0, 0, and half of that over blue gives 0.375, 0, 0.5.
        canvas.PushFade(0.25F);
        draw({0, 150}, 80, {.color = BLACK});
        draw({0, 150}, 40, {.color = WHITE});
        canvas.PopFade();
        canvas.PopFade();
        // Those beside each other need no texture of their own, and clear ones nothing at all.
        canvas.PushFade(0.25F);
        draw({-300, 300}, 100, {.color = WHITE});
        draw({300, 300}, 100, {.color = WHITE});
        canvas.PopFade();
        canvas.PushFade(0);
        draw({0, -300}, 100, {.color = WHITE});
        canvas.PopFade();
        // Painted after the groups and without a fade, so it has to lie on top of them at full
        // strength.
        draw({0, 0}, 40, {.color = WHITE});
        shown.Photograph();

        expect({}, WHITE);
        expect({-60, 0}, mix(BLUE, GREEN, 0.5F));
        expect({-150, 0}, mix(BLUE, RED, 0.5F));
        expect({150, 0}, mix(BLUE, {1, 0.5F, 0, 1}, 0.5F));
        expect({0, 150}, mix(BLUE, mix(RED, WHITE, 0.25F), 0.5F));
        expect({30, 150}, mix(BLUE, mix(RED, BLACK, 0.25F), 0.5F));
        expect({300, 300}, mix(BLUE, WHITE, 0.25F));
        expect({0, -300}, BLUE);

        // Smeared, it is painted into a smaller target. That rounds more often.
        draw({}, 900, {.color = BLUE});
        canvas.PushFade(0.5F);
        draw({0, 200}, 400, {.color = RED});
        draw({0, 200}, 300, {.color = GREEN});
        canvas.PopFade();
        // The blur is read when the frame is finished, so setting it after the painting still
        // counts. Both points lie far from an edge, where smearing leaves the colour as it was.
        shown.GetView().GetCamera(CameraKind::Level).blur = 2;
        shown.Photograph();
        expect({0, 200}, mix(BLUE, GREEN, 0.5F), 0.04F);
        expect({0, -200}, BLUE);
    }
}

TEST_F(PainterTest, SoftwareRendererTakesLargePictures)
{
    setenv("SDL_RENDER_DRIVER", "software", 1);
    // This makes 1.5 pixels for each canvas unit.
    TestScreen large(1620, 2880);
    unsetenv("SDL_RENDER_DRIVER");
    const Picture& scenery = large.Get("scenery/level-meadow-day-front");
    for (const float turn : {0.0F, 20.0F})
        large.GetPainter().DrawPicture(scenery, TestScreen::CANVAS * Transform::Make({}, turn, {1, 1}), Rect::Around({}, {1400, 2000}), {});
    large.GetPainter().DrawPlain(TestScreen::CANVAS * Transform::Make({}, 20, {1, 1}), Rect::Around({}, {900, 900}), {.color = RED});
    large.Photograph();
    // The corner at 310, 310 lies at most 310 * (cos 20 + sin 20) = 397 from the middle along the
    // sides of the turned square, within its 450. So red has to be seen at each point, and scenery
    // showing through would be a gap. The odd step keeps the points from falling on one spot of
    // the pixels.
    for (float x = -310; x <= 310; x += 3.7F)
        for (float y = -310; y <= 310; y += 3.7F)
            ASSERT_EQ(large.At({x, y}), RED) << x << ", " << y;

    // A small dark picture is stretched over all of it, as behind a dialog.
    const auto dark = large.GetPictures().Make({2, 2, {0, 0, 0, 128, 0, 0, 0, 128, 0, 0, 0, 128, 0, 0, 0, 128}}, {2, 2});
    large.GetPainter().DrawPlain(TestScreen::CANVAS, Rect::Around({}, {1080, 1920}), {.color = RED});
    large.GetPainter().DrawPicture(*dark, TestScreen::CANVAS, Rect::Around({}, {1080, 1920}), {}, {{0.25F, 0.25F}, {0.75F, 0.75F}});
    large.Photograph();
    for (float x = -530; x <= 530; x += 7.3F)
        for (float y = -950; y <= 950; y += 7.3F)
            ASSERT_NEAR(large.At({x, y}).r, 0.5F, 0.01F) << x << ", " << y;
}

TEST_F(PainterTest, SoftwareRendererLeavesNoGapsInScenery)
{
    setenv("SDL_RENDER_DRIVER", "software", 1);
    TestScreen large(540, 960);
    unsetenv("SDL_RENDER_DRIVER");
    const auto sky = large.GetPictures().Make({1, 1, {255, 0, 0, 255}}, {1080, 1500});
    // Wherever it stands.
    for (float moved = 0; moved < 30; moved += 1.3F) {
        const Transform world = TestScreen::CANVAS * Transform::Make({moved, moved}, 0, {1.1F, 1.1F});
        large.GetPainter().DrawExtended(*sky, world, Rect::Around({}, {1200, 2000}), -960, {});
        large.Photograph();
        for (float x = -539; x < 540; x += 2)
            ASSERT_EQ(large.At({x, 0}), RED) << moved << ", " << x;
        for (float y = -959; y < 960; y += 2)
            ASSERT_EQ(large.At({0, y}), RED) << moved << ", " << y;
    }
}

TEST_F(PainterTest, SoftwareRendererLeavesLettersInTheirPlaces)
{
    setenv("SDL_RENDER_DRIVER", "software", 1);
    TestScreen large(1080, 1920);
    unsetenv("SDL_RENDER_DRIVER");
    constexpr int SIZE = 12;
    const auto letter = large.GetPictures().Make({SIZE, SIZE, std::vector<std::uint8_t>(SIZE * SIZE * 4, 255)}, {SIZE, SIZE});
    // They stand on whole pixels, so it is right on average.
    constexpr float STEP = 0.1F;
    Vec2 away;
    // Ten shifts from 0.05 to 0.95 are tried. One alone may be off by a part of a pixel through
    // rounding, but the errors have to cancel out.
    for (float moved = STEP / 2; moved < 1; moved += STEP) {
        large.GetPainter().DrawPicture(*letter, TestScreen::CANVAS, Rect::Around({moved, -moved}, {SIZE, SIZE}), {});
        large.Photograph();
        // White pixels right of the middle count for the letter and those left of it against. A
        // letter of 12 that is moved by 1 has 7 on one side and 5 on the other, and (7 - 5) * 0.05
        // is 0.1, its shift times STEP. Subtracting the wanted shift times STEP leaves the average
        // error in pixels.
        for (float place = -19.5F; place < 20; place++) {
            const float side = std::copysign(STEP / 2, place);
            away += {side * large.At({place, 0.5F}).r, side * large.At({0.5F, place}).r};
        }
        away -= Vec2{moved, -moved} * STEP;
    }
    EXPECT_NEAR(away.x, 0, 0.2F);
    EXPECT_NEAR(away.y, 0, 0.2F);
}

TEST_F(PainterTest, GathersPicturesThatDoNotTouchInOneCall)
{
    // Pictures on two textures that take turns, as icons and backgrounds in a list do.
    const Picture& large = screen.Get("scenery/level-meadow-day-front");
    for (int row = 0; row < 8; row++) {
        // Rows are 110 apart and 100 high, so they do not touch and may be painted in another
        // order without a visible change.
        const Vec2 place{0, static_cast<float>(row) * 110 - 400};
        painter.DrawPicture(large, TestScreen::CANVAS, Rect::Around(place, {300, 100}), {});
        DrawPlain(place, {.color = RED});
    }
    // Uses the same texture as the red squares and can join their call. The blue picture after it
    // overlaps it and needs a third call; moved back among the first pictures it would vanish
    // beneath the green. In strict turn these would be 17 calls.
    DrawPlain({0, -400}, {.color = GREEN});
    painter.DrawPicture(large, TestScreen::CANVAS, Rect::Around({0, -400}, {20, 20}), {.color = BLUE});
    screen.Photograph();
    EXPECT_EQ(painter.GetDrawCalls(), 3);
    EXPECT_EQ(screen.At({0, 370}), RED);
    EXPECT_EQ(screen.At({30, -400}), GREEN);
    EXPECT_NE(screen.At({0, -400}), GREEN) << "what is painted last must stay on top";
}

TEST_F(PainterTest, BlursTheLevelButNotTheInterface)
{
    painter.DrawPlain(TestScreen::CANVAS, Rect{{-600, -1000}, {0, 1000}}, {.color = RED});
    painter.DrawPlain(TestScreen::CANVAS, Rect{{-600, 0}, {0, 1000}}, {.stacking = {.camera = CameraKind::Interface}, .color = GREEN});
    screen.GetView().GetCamera(CameraKind::Level).blur = 30;
    screen.Photograph();
    // The edge of the red lies at 0. Far from it the colour is untouched, and on it about half is
    // left.
    EXPECT_GT(screen.At({-200, -300}).r, 0.98F);
    EXPECT_NEAR(screen.At({0, -300}).r, 0.5F, 0.15F);
    EXPECT_LT(screen.At({200, -300}).r, 0.02F);
    // Only 4 units from the edge, where a blur would have mixed in other colours.
    EXPECT_EQ(screen.At({-4, 300}), GREEN);

    // A copy of this frame, seen behind the next one.
    const std::unique_ptr<Picture> copy = painter.CopyBlurred(30);
    // Turned off so that the softness seen next comes from the copy alone.
    screen.GetView().GetCamera(CameraKind::Level).blur = 0;
    painter.DrawPicture(*copy, TestScreen::CANVAS, Rect::Around({}, copy->GetSize()), {});
    screen.Photograph();
    EXPECT_GT(screen.At({-200, -300}).r, 0.98F);
    EXPECT_GT(screen.At({-200, 300}).g, 0.98F);
    EXPECT_NEAR(screen.At({0, 300}).g, 0.5F, 0.15F);
}

TEST_F(PainterTest, LoadsWhatIsAboutToComeIntoViewAndNothingFurtherAway)
{
    const Picture& below = screen.Get("scenery/map-meadow-day");
    const Picture& farBelow = screen.Get("scenery/map-starry-cliffs");
    const Picture& vanished = screen.Get("ui/panel");
    const Picture& clipped = screen.Get("ui/icon-gem");
    const Picture& clear = screen.Get("ui/icon-map");
    const auto draw = [&](const Picture& picture, float y, float scale) {
        painter.DrawPicture(picture, TestScreen::CANVAS * Transform::Make({0, y}, 0, {scale, scale}), Rect::Around({}, picture.GetSize()), {});
    };
    draw(below, -1930, 1);
    draw(farBelow, -3 * 1920, 1);
    draw(vanished, 0, 0);
    // Shuts out the picture of the gem, which then counts as wanted although nothing of it is
    // painted.
    painter.PushClip(Rect::Around({0, 3}, {1, 1}));
    draw(clipped, 0, 1);
    painter.PopClip();
    painter.PushTint(Color().WithAlpha(0));
    draw(clear, 0, 1);
    painter.PopTint();
    screen.Photograph();
    // Nothing reaches the screen, yet three pictures carry the number of this frame. So being
    // marked as painted means being wanted soon, and not being seen. A picture scaled to nothing
    // or three canvas heights away is not marked.
    EXPECT_EQ(painter.GetDrawCalls(), 0);
    const std::uint64_t frame = screen.GetPictures().GetFrame();
    EXPECT_EQ(below.GetLastPainted(), frame);
    EXPECT_EQ(clipped.GetLastPainted(), frame);
    EXPECT_EQ(clear.GetLastPainted(), frame);
    EXPECT_NE(farBelow.GetLastPainted(), frame);
    EXPECT_NE(vanished.GetLastPainted(), frame);
}

TEST_F(PainterTest, PaintsNothingBelowABackgroundThatFillsTheWindow)
{
    const Picture& below = screen.Get("ui/icon-gem");
    const Picture& above = screen.Get("ui/icon-map");
    const Picture& background = screen.Get("ui/backdrop-party");
    // Until it has arrived, there is nothing else to see.
    painter.DrawPicture(background, TestScreen::CANVAS, SQUARE, {});
    screen.Photograph();
    struct Case {
        std::string name;
        float right = 0;
        float alpha = 1;
        bool isFading = false;
        bool isBelowSeen = true;
    };
    // The window ends at 540 on the right. Two halves up to 600 fill it together, while 400 leaves
    // a strip open. A background that is a little clear or part of a fading group lets things
    // through, so what lies below still has to be painted.
    const Case cases[]{
        {.name = "full", .right = 600, .isBelowSeen = false},
        {.name = "narrow", .right = 400},
        {.name = "clear", .right = 600, .alpha = 0.9F},
        {.name = "fading", .right = 600, .isFading = true},
    };
    for (const Case& q : cases) {
        const auto draw = [&](const Picture& picture, float left, float right, int layer, bool isBackground) {
            painter.DrawPicture(picture, TestScreen::CANVAS, {{left, -1000}, {right, 1000}},
                {.stacking = {.layer = layer}, .color = Color().WithAlpha(q.alpha), .isBackground = isBackground});
        };
        draw(above, 0, 50, 2, false);
        // A fade of 1 changes nothing, and must not keep the background from hiding what lies
        // below.
        painter.PushFade(q.isFading ? 0.5F : 1);
        draw(background, -600, 0, 1, true);
        draw(background, 0, q.right, 1, true);
        painter.PopFade();
        // Comes last although its layer is the lowest, so the decision to leave it out has to
        // follow the stacking and not the order of the calls.
        draw(below, 0, 50, 0, false);
        screen.Photograph();
        const std::uint64_t frame = screen.GetPictures().GetFrame();
        EXPECT_EQ(below.GetLastPainted() == frame, q.isBelowSeen) << q.name;
        EXPECT_EQ(above.GetLastPainted(), frame) << q.name;
    }
}

}
