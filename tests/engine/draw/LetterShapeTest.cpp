/*
 * Gives LetterShape a disc of known radius and compares what it draws at other sizes and weights
 * with the ideal disc. CoverDisc supplies both the source mask and the expected coverage, so the
 * difference that is measured comes from the way through the shape.
 */
#include "engine/draw/LetterShape.h"
#include <algorithm>
#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr int SIZE = 48;
constexpr float RADIUS = 15.3F;

// Coverage falls from 1 to 0 across one pixel around the rim. For a radius of 15.3 it is 1 at a
// distance of 14.8, 0.5 at 15.3 and 0 at 15.8.
float CoverDisc(Vec2 place, float radius) { return std::clamp(radius + 0.5F - place.GetLength(), 0.0F, 1.0F); }

LetterMask DrawDisc()
{
    LetterMask mask{.size = SIZE, .width = SIZE, .height = SIZE, .foot = {SIZE / 2, SIZE / 2}};
    for (int y = 0; y < SIZE; y++)
        for (int x = 0; x < SIZE; x++)
            mask.coverage.push_back(static_cast<std::uint8_t>(
                CoverDisc({static_cast<float>(x) + 0.5F - SIZE / 2, static_cast<float>(y) + 0.5F - SIZE / 2}, RADIUS) * 255 + 0.5F));
    return mask;
}

}

TEST(LetterShape, RoundLettersStayRoundInEverySizeAndWeight)
{
    const LetterShape shape(DrawDisc());
    struct Case {
        float pixels;
        float grown;
    };
    for (const Case& expected : {Case{48, 0}, {48, 0.03F}, {100, 0.02F}, {150, 0.1F}}) {
        const LetterMask drawn = shape.Draw(expected.pixels, expected.grown, 0);
        // Growth is a share of the letter's size, not a number of pixels. For 100 pixels grown by
        // 0.02 this is (15.3 / 48 + 0.02) * 100 = 33.875.
        const float radius = (RADIUS / SIZE + expected.grown) * expected.pixels;
        float worst = 0;
        for (int y = 0; y < drawn.height; y++)
            for (int x = 0; x < drawn.width; x++) {
                const Vec2 place = Vec2{static_cast<float>(x) + 0.5F, static_cast<float>(y) + 0.5F} - drawn.foot;
                const float coverage = static_cast<float>(drawn.coverage[static_cast<std::size_t>(y * drawn.width + x)]) / 255;
                // The worst single pixel counts, as an average would hide a dent in the rim.
                worst = std::max(worst, std::abs(coverage - CoverDisc(place, radius)));
            }
        EXPECT_LT(worst, 0.2F) << expected.pixels << " pixels, grown by " << expected.grown;
    }
}
