/*
 * Hands out and takes back random rectangles in one area that grows now and then, and checks each
 * new place against all those still held. The fixed seed makes each run the same.
 */
#include "engine/draw/Patchwork.h"
#include <gtest/gtest.h>
#include <random>

namespace engine {

TEST(Patchwork, PlacesNeverOverlapAndAllRoomComesBack)
{
    constexpr int WIDTH = 500;
    int height = 100;
    struct Box {
        Patchwork::Place place;
        int width;
        int height;
    };
    Patchwork patches({}, WIDTH, height);
    std::vector<Box> boxes;
    std::mt19937 random(7);
    int refused = 0;
    for (int i = 0; i < 3000; i++) {
        if (!boxes.empty() && random() % 5 < 2) {
            std::swap(boxes[random() % boxes.size()], boxes.back());
            patches.GiveBack(boxes.back().place);
            boxes.pop_back();
            continue;
        }
        const int width = static_cast<int>(random() % 60 + 1);
        const int boxHeight = static_cast<int>(random() % 50 + 1);
        // Turns that gave something back do not get here, so the area grows at most six times, to
        // 340 at the most.
        if (i % 500 == 499) {
            patches.Grow(40);
            height += 40;
        }
        const auto place = patches.Take(width, boxHeight);
        if (!place) {
            refused++;
            continue;
        }
        ASSERT_TRUE(place->x >= 0 && place->y >= 0 && place->x + width <= WIDTH && place->y + boxHeight <= height);
        for (const Box& other : boxes)
            ASSERT_TRUE(place->x >= other.place.x + other.width || other.place.x >= place->x + width || place->y >= other.place.y + other.height
                || other.place.y >= place->y + boxHeight);
        boxes.push_back({*place, width, boxHeight});
    }
    EXPECT_GT(refused, 0) << "the area was never full";
    for (const Box& box : boxes)
        patches.GiveBack(box.place);
    EXPECT_TRUE(patches.IsEmpty());
    // The whole area fits only if the freed pieces have joined again, so an empty Patchwork must
    // not stay divided.
    EXPECT_TRUE(patches.Take(WIDTH, height));
}

}
