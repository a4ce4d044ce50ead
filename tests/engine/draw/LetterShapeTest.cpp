#include "engine/draw/LetterShape.h"
#include <algorithm>
#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr int SIZE = 48;
constexpr float RADIUS = 15.3f;

float CoverDisc(Vec2 place, float radius) { return std::clamp(radius + .5f - place.GetLength(), 0.f, 1.f); }

LetterMask DrawDisc()
{
    LetterMask mask{.size = SIZE, .width = SIZE, .height = SIZE, .foot = {SIZE / 2, SIZE / 2}};
    for (int y = 0; y < SIZE; ++y)
        for (int x = 0; x < SIZE; ++x)
            mask.coverage.push_back(static_cast<std::uint8_t>(
                CoverDisc({static_cast<float>(x) + .5f - SIZE / 2, static_cast<float>(y) + .5f - SIZE / 2}, RADIUS) * 255 + .5f));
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
    for (const Case& expected : {Case{48, 0}, {48, .03f}, {100, .02f}, {150, .1f}}) {
        const LetterMask drawn = shape.Draw(expected.pixels, expected.grown, 0);
        const float radius = (RADIUS / SIZE + expected.grown) * expected.pixels;
        float worst = 0;
        for (int y = 0; y < drawn.height; ++y)
            for (int x = 0; x < drawn.width; ++x) {
                const Vec2 place = Vec2{static_cast<float>(x) + .5f, static_cast<float>(y) + .5f} - drawn.foot;
                const float coverage = static_cast<float>(drawn.coverage[static_cast<std::size_t>(y * drawn.width + x)]) / 255;
                worst = std::max(worst, std::abs(coverage - CoverDisc(place, radius)));
            }
        EXPECT_LT(worst, .2f) << expected.pixels << " pixels, grown by " << expected.grown;
    }
}
