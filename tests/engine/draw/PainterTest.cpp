#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Screen.h"
#include <gtest/gtest.h>

namespace engine {

TEST(Painter, First)
{
    Screen screen({.width = 540, .height = 960, .headless = true, .artFolder = CONTENT_FOLDER "/art"});
    Painter& painter = screen.GetPainter();
    Pictures& pictures = screen.GetPictures();
    const Transform canvas{{View::CANVAS_UNIT, 0}, {0, View::CANVAS_UNIT}, {}};
    painter.DrawPicture(pictures.Get("scenery/map-meadow-day"), canvas, Rect::Around({}, {1080, 1920}), {});
    for (int i = 0; i < 11; ++i)
        painter.DrawPicture(pictures.Get("tiles/bubble-red"), canvas * Transform::Make({(i - 5) * 95.f, 300}, i * 10.f, {1, 1}), Rect::Around({}, {95, 95}), {});
    painter.DrawSliced(pictures.Get("ui/panel"), canvas, Rect::Around({0, -100}, {700, 500}), {});
    painter.DrawFilled(pictures.Get("ui/icon-gem"), canvas, Rect::Around({0, -100}, {128, 128}), {}, {.kind = FillKind::Radial, .amount = .7f});
    screen.Show();
    painter.SavePng("/tmp/draw-first.png");
}

}
