/*
 * Takes and gives back random rectangles in an area of fixed size, over 3000 turns with a fixed
 * seed, and checks that no two held at once overlap and that all room can be had again.
 */
#include "engine/draw/Shelves.h"
#include <gtest/gtest.h>
#include <random>

namespace engine {

TEST(Shelves, PlacesNeverOverlapAndAllRoomComesBack)
{
    constexpr int WIDTH = 500;
    constexpr int HEIGHT = 300;
    struct Box {
        Shelves::Place place;
        int width;
        int height;
    };
    Shelves shelves(WIDTH, HEIGHT);
    std::vector<Box> boxes;
    std::mt19937 random(7);
    int refused = 0;
    for (int i = 0; i < 3000; ++i) {
        if (!boxes.empty() && random() % 5 < 2) {
            // Moving the chosen box to the end makes its removal cheap; the order in the list
            // means nothing.
            std::swap(boxes[random() % boxes.size()], boxes.back());
            shelves.GiveBack(boxes.back().place);
            boxes.pop_back();
            continue;
        }
        const int width = static_cast<int>(random() % 60 + 1);
        const int height = static_cast<int>(random() % 50 + 1);
        const auto place = shelves.Take(width, height);
        if (!place) {
            ++refused;
            continue;
        }
        ASSERT_TRUE(place->x >= 0 && place->y >= 0 && place->x + width <= WIDTH && place->y + height <= HEIGHT);
        // Two boxes are apart when one lies wholly beside, above or below the other; shared edges
        // are allowed.
        for (const Box& other : boxes)
            ASSERT_TRUE(place->x >= other.place.x + other.width || other.place.x >= place->x + width || place->y >= other.place.y + other.height
                || other.place.y >= place->y + height);
        boxes.push_back({*place, width, height});
    }
    EXPECT_GT(refused, 0) << "the area was never full";
    for (const Box& box : boxes)
        shelves.GiveBack(box.place);
    EXPECT_TRUE(shelves.IsEmpty());
    EXPECT_TRUE(shelves.Take(WIDTH, HEIGHT));
}

}
