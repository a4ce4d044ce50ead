/*
 * Checks the corners and triangles that lines and belts are made of. Draw adds a renderer to the
 * scene and gives it its points; the tests then read the strip directly, mostly without drawing a
 * frame. Corners come in pairs across the line, the left one at the even index, and the helpers
 * for width and area build on that layout or on the triangle indices.
 */
#include "engine/Stage.h"
#include "presentation/BeltLineRenderer.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

using engine::Vec2;

class LineRenderers : public testing::Test {
protected:
    template <class Line> Line& Draw(std::vector<Vec2> points)
    {
        Line& line = m_stage.GetTree().GetRoot().AddChild("Line").template Add<Line>();
        line.SetPositions(std::move(points));
        return line;
    }

    engine::Stage m_stage{{.headless = true}, CONTENT_FOLDER};
};

float GetWidthAt(const engine::Strip& line, std::size_t leftCorner)
{
    return Distance(line.GetCorners()[leftCorner].position, line.GetCorners()[leftCorner + 1].position);
}

// Twice the area of all triangles.
float GetArea(const engine::Strip& line)
{
    // The sign is dropped, so triangles count whichever way they turn, and overlapping ones count
    // twice. An index outside the corners throws in at().
    float area = 0;
    const auto corner = [&line](std::size_t i) { return line.GetCorners().at(static_cast<std::size_t>(line.GetIndices()[i])).position; };
    for (std::size_t i = 0; i < line.GetIndices().size(); i += 3) {
        const Vec2 a = corner(i + 1) - corner(i);
        const Vec2 b = corner(i + 2) - corner(i);
        area += std::abs(a.x * b.y - a.y * b.x);
    }
    return area;
}

TEST_F(LineRenderers, StretchThePictureOverTheWholeWay)
{
    // Two corners for each of three points, and two triangles for each of two pieces. The area is
    // length 4 times width 0.1, doubled by GetArea. The middle point has the picture's middle
    // although it lies a quarter along the way, because pieces count and not lengths.
    const auto& line = Draw<CustomLineRenderer>({{0, 0}, {1, 0}, {4, 0}});
    ASSERT_EQ(line.GetCorners().size(), 6U);
    EXPECT_EQ(line.GetIndices().size(), 3U * 4);
    EXPECT_NEAR(GetArea(line), 2 * 4 * 0.1F, 1e-5F);
    EXPECT_EQ(line.GetCorners()[2].texture, Vec2(0.5F, 1));
    EXPECT_EQ(line.GetCorners()[2].position, Vec2(1, 0.05F)) << "the picture's upper edge is on the left";
    EXPECT_EQ(line.GetCorners()[5].texture, Vec2(1, 0));
}

TEST_F(LineRenderers, FollowAMovedPointWithItsNeighbors)
{
    auto& line = Draw<CustomLineRenderer>({{0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}});
    const std::vector<engine::MeshPoint> before = line.GetCorners();
    // Moving a point changes no corner until ApplySegmentChanges. Then points 0 to 2 get new
    // corners, which are the first six, and the rest stay as they were.
    line.SetPosition(1, {1, 1});
    EXPECT_EQ(line.GetCorners()[2].position, before[2].position);
    line.ApplySegmentChanges();
    for (std::size_t i = 0; i < before.size(); i++)
        EXPECT_EQ(line.GetCorners()[i].position != before[i].position, i < 6) << i;
}

TEST_F(LineRenderers, ShowNothingWithoutAWay)
{
    // No point, a single one, and three in the same place: none of them gives a direction. A
    // division by the missing length would spoil the area, which then would not equal 0.
    for (const std::vector<Vec2>& points : {std::vector<Vec2>{}, {{1, 1}}, {{1, 1}, {1, 1}, {1, 1}}}) {
        SCOPED_TRACE(points.size());
        auto& line = Draw<CustomLineRenderer>(points);
        auto& belt = Draw<BeltLineRenderer>(points);
        for (CustomLineRenderer* each : std::initializer_list<CustomLineRenderer*>{&line, &belt}) {
            // There must be a point to move. It goes to where it already is, so there still is no
            // way.
            if (!points.empty())
                each->SetPosition(0, {1, 1});
            each->ApplySegmentChanges();
            EXPECT_EQ(GetArea(*each), 0);
        }
        m_stage.Step(engine::Stage::FRAME);
    }
}

TEST_F(LineRenderers, NarrowABeltAtItsBeginningAndAfterLongPieces)
{
    const auto& belt = Draw<BeltLineRenderer>({{0, 0}, {1.5F, 0}, {3, 0}});
    // Half the width of 0.1 that the belt keeps in the bend of the next test.
    EXPECT_NEAR(GetWidthAt(belt, 4), 0.05F, 1e-6F);
    EXPECT_NEAR(GetWidthAt(belt, 10), 0.05F, 1e-6F);
    EXPECT_EQ(belt.GetCorners()[4].texture.x, 0.5F) << "each piece takes half of the picture";
    EXPECT_EQ(belt.GetCorners()[10].texture.x, 0.5F);
}

TEST_F(LineRenderers, KeepABeltsWidthInTightCorners)
{
    // Bends the same belt sharply to the right and then to the left, as mirror images.
    for (const float side : {-1.0F, 1.0F}) {
        const auto& belt = Draw<BeltLineRenderer>({{0, 0}, {0.5F, 0}, {1, 0}, {0.6F, side * 0.2F}, {0.2F, side * 0.4F}});
        EXPECT_NEAR(GetWidthAt(belt, 12), 0.1F, 1e-4F);
        // The inner side makes room for it.
        const std::size_t inner = side > 0 ? 12 : 13;
        // Lies 0.0885 back from the bend at (1, 0), on the line that halves its angle. On a
        // straight piece it would be 0.05 from the middle.
        EXPECT_NEAR(Distance(belt.GetCorners()[inner].position, {0.9139F, side * 0.0203F}), 0, 1e-4F);
    }
}

}
}
