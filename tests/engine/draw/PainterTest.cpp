#include "TestScreen.h"
#include <gtest/gtest.h>

namespace engine {

namespace {

const Colour RED{1, 0, 0, 1};
const Colour GREEN{0, 1, 0, 1};
const Colour BLUE{0, 0, 1, 1};

}

TEST(Painter, PaintsByLayerOrderDepthAndThenTurn)
{
    struct Case {
        Stacking below;
        Stacking above;
    };
    const Case cases[]{
        {{CameraKind::Level, 5, 5, -5}, {CameraKind::Interface, 0, 0, 0}},
        {{.layer = -1, .order = 9}, {.layer = 0, .order = -9}},
        {{.order = 1, .depth = -3}, {.order = 2, .depth = 3}},
        {{.depth = .5f}, {.depth = -.25f}},
        {{.depth = 2}, {.depth = 1}},
        {{.depth = -1}, {.depth = -2}},
        {{}, {}},
    };
    TestScreen screen;
    Painter& painter = screen.GetPainter();
    for (const Case& q : cases) {
        painter.DrawPlain(TestScreen::CANVAS, Rect::Around({}, {100, 100}), {.stacking = q.below, .colour = RED});
        painter.DrawPlain(TestScreen::CANVAS, Rect::Around({}, {100, 100}), {.stacking = q.above, .colour = GREEN});
        screen.Photograph();
        EXPECT_EQ(screen.At({}), GREEN) << "case " << &q - cases;
    }
}

}
