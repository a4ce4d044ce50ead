#include "engine/draw/Atlas.h"
#include "TestScreen.h"
#include <gtest/gtest.h>

namespace engine {

TEST(Atlas, LettersLeaveRoomForLargerPictures)
{
    TestScreen screen;
    Atlas atlas(screen.GetRenderer(), true);
    atlas.Extend();
    std::vector<AtlasPlace> pictures;
    int letters = 0;
    // One after the other, as they come when a screen opens.
    while (const auto picture = atlas.Take(150, 150, false)) {
        pictures.push_back(*picture);
        if (letters < 100 && atlas.Take(60, 90, true))
            letters++;
    }
    ASSERT_EQ(letters, 100);
    for (const AtlasPlace& place : pictures)
        atlas.GiveBack(place);
    EXPECT_TRUE(atlas.Take(1500, 1000, false)) << "letters lie in the way";
}

}
