/*
 * Fills an atlas with pictures and letters in turn, gives back the pictures only, and expects the
 * letters not to have split up the freed space.
 */
#include "engine/draw/Atlas.h"
#include "TestScreen.h"
#include <gtest/gtest.h>

namespace engine {

TEST(Atlas, LettersLeaveRoomForLargerPictures)
{
    TestScreen screen;
    Atlas atlas(screen.GetRenderer(), true);
    std::vector<AtlasPlace> pictures;
    int letters = 0;
    // One after the other, as they come when a screen opens.
    while (const auto picture = atlas.Take(150, 150)) {
        pictures.push_back(*picture);
        if (letters < 50 && atlas.TakeForLetter(60, 90))
            letters++;
    }
    // A round places at most one letter, so fifty of them mean at least fifty pictures.
    ASSERT_EQ(letters, 50);
    for (const AtlasPlace& place : pictures)
        atlas.GiveBack(place);
    EXPECT_TRUE(atlas.Take(1500, 1000)) << "letters lie in the way";
}

}
