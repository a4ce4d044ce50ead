#include "engine/core/Files.h"
#include "engine/draw/PictureFile.h"
#include "tests/Folders.h"
#include <algorithm>
#include <gtest/gtest.h>

using namespace engine;

// Where shapes only touch within a pixel, what lies behind them shines through.
TEST(Content, TheTrophyTrailGoesOnInWideWindowsWithoutALine)
{
    constexpr float WINDOW_HEIGHT = 333;
    const PictureFile sides = *PictureFile::Find(CONTENT_FOLDER + "/art/ui/backdrop-trophy-trail-sides");
    const Bitmap bitmap = sides.Draw(*ReadFile(sides.GetPath()), WINDOW_HEIGHT / sides.GetSize().y);
    EXPECT_TRUE(std::ranges::all_of(bitmap.argb, [](std::uint32_t color) { return color >> 24 == 255; }));
}
