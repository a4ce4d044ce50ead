/*
 * Checks that the sprite of a rotating wheel is mirrored for variant 1 and not for the wheel drawn
 * as "@".
 */
#include "engine/ui/Image.h"
#include "tests/gridview/ShownLevel.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

TEST(RotatingWheelTileObjectView, ShowsWhichWayItTurns)
{
    ShownLevel shown("@ 1\n", {}, {{'1', {.type = TileObjectType::RotatingWheel, .variant = 1}}});
    EXPECT_FALSE(shown.View(0, 0).GetSpriteRenderer()->IsFlipped());
    EXPECT_TRUE(shown.View(1, 0).GetSpriteRenderer()->IsFlipped());
}

}
}
