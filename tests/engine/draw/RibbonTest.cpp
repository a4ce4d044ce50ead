/*
 * Draws ribbons along given points and looks at single places of the photograph to see whether the
 * ribbon covers them. The fixture puts one Ribbon into a scene tree, scaled so that its points and
 * the places asked for are both in canvas units. New points, widths, pictures or shifts show only
 * after Draw, which paints the tree and then takes the photograph that IsSeenAt reads.
 */
#include "engine/draw/Ribbon.h"
#include "TestScreen.h"
#include "engine/core/Spline.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneTree.h"
#include <gtest/gtest.h>

namespace engine {

namespace {

class RibbonTest : public testing::Test {
protected:
    RibbonTest()
    {
        m_services.Offer(m_screen.GetPictures());
        m_tree.GetRoot().SetContainer(m_services);
        SceneObject& object = m_tree.GetRoot().AddChild("Ribbon");
        object.SetScale(View::CANVAS_UNIT);
        m_ribbon = &object.Add<Ribbon>();
        m_ribbon->SetWidth(100);
    }

    void Draw(std::vector<Vec2> points)
    {
        m_ribbon->SetPoints(std::move(points));
        Draw();
    }
    void Draw()
    {
        m_tree.GetRoot().Draw(m_screen.GetPainter());
        m_screen.Photograph();
    }
    bool IsSeenAt(Vec2 place) { return m_screen.At(place).r > 0.5F; }

    // The screen and the services are declared before the tree, so they outlive the ribbon that is
    // drawn with them.
    TestScreen m_screen;
    Container m_services;
    Runtime m_runtime;
    SceneTree m_tree{m_runtime};
    Ribbon* m_ribbon = nullptr;
};

}

TEST_F(RibbonTest, KeepsItsWidthRoundACorner)
{
    // The corner is given twice, which must not upset the ribbon's direction. A width of 100
    // reaches 50 to each side.
    Draw({{-300, 0}, {0, 0}, {0, 0}, {0, 300}});
    for (const Vec2 inside : {Vec2{-290, 40}, Vec2{-290, -40}, Vec2{40, -40}, Vec2{-40, 290}, Vec2{40, 290}})
        EXPECT_TRUE(IsSeenAt(inside)) << inside.x << ", " << inside.y;
    for (const Vec2 outside : {Vec2{-310, 0}, Vec2{-290, 60}, Vec2{60, -60}, Vec2{-60, 60}, Vec2{60, 290}, Vec2{0, 310}})
        EXPECT_FALSE(IsSeenAt(outside)) << outside.x << ", " << outside.y;
}

TEST_F(RibbonTest, DotsStayRoundAtACorner)
{
    m_ribbon->SetPicture(ImageName("tiles/bubble-white"));
    m_ribbon->KeepPicturesWhole();
    // The way is 320 + 300 = 620 long and each dot takes 100. The fourth spans 300 to 400, so its
    // middle at 350 lies 30 past the corner, at (20, 30). A seventh would have its middle at 650,
    // beyond the end.
    Draw({{-300, 0}, {20, 0}, {20, 300}});
    // The fourth dot begins 20 before the corner, and its middle is behind it.
    for (const Vec2 edge : {Vec2{60, 30}, {48, 58}, {20, 70}, {-8, 58}, {-20, 30}, {-8, 2}, {20, -10}, {48, 2}})
        EXPECT_TRUE(IsSeenAt(edge)) << edge.x << ", " << edge.y;
    EXPECT_FALSE(IsSeenAt({60, -10}));
    EXPECT_FALSE(IsSeenAt({20, 290})) << "there is no room for the last one's middle";
}

TEST_F(RibbonTest, IsAsWideAsItsCurve)
{
    m_ribbon->SetPoints(Spline::Through({{.position = {-300, 0}, .size = 20}, {.position = {300, 0}, .size = 200}}));
    Draw();
    // The fixture's width of 100 would cover this place; the curve's size, still near 20 here,
    // does not.
    EXPECT_FALSE(IsSeenAt({-280, 30}));
    EXPECT_TRUE(IsSeenAt({-280, 5}));
    EXPECT_TRUE(IsSeenAt({290, 80}));
}

TEST_F(RibbonTest, ShowsNothingWithoutAWay)
{
    for (const std::vector<Vec2>& points : {std::vector<Vec2>{}, {{0, 0}}, {{0, 0}, {0, 0}, {0, 0}}}) {
        Draw(points);
        EXPECT_FALSE(IsSeenAt({0, 0})) << points.size();
        EXPECT_EQ(m_ribbon->GetLength(), 0);
    }
}

TEST_F(RibbonTest, ItsPictureMovesAlong)
{
    // Round bubbles leave gaps at the edges, halfway between them.
    m_ribbon->SetPicture(ImageName("tiles/bubble-white"));
    Draw({{-300, 0}, {300, 0}});
    EXPECT_TRUE(IsSeenAt({-275, 0}));
    // Bubbles 100 long meet at -200, 50 from the nearest middles, so 34 to the side is outside
    // both. A shift of 50 puts a middle there.
    EXPECT_FALSE(IsSeenAt({-200, 34}));
    m_ribbon->SetShift(50);
    Draw({{-300, 0}, {300, 0}});
    EXPECT_TRUE(IsSeenAt({-200, 34}));
}

TEST_F(RibbonTest, ItsEndsAreAsSmoothAsItsSides)
{
    // From corner to corner of the end, which lies across the pixels.
    const Vec2 end{200, 60};
    const Vec2 side{-Vec2(end).GetNormalized().y, Vec2(end).GetNormalized().x};
    Draw({-end, end});
    int between = 0;
    for (float away = -45; away <= 45; away += 4)
        for (const float out : {-4, 0, 4}) {
            const float seen = m_screen.At(end + side * away + end.GetNormalized() * out).r;
            // Counts partly covered pixels: a hard edge would give hardly any red between the two
            // bounds.
            between += seen > 0.1F && seen < 0.9F;
        }
    EXPECT_GT(between, 10);
    EXPECT_TRUE(IsSeenAt(end * 0.95F));
    EXPECT_FALSE(IsSeenAt(end * 1.05F));
}

TEST_F(RibbonTest, ItsPictureMayMoveForHours)
{
    m_ribbon->SetPicture(ImageName("tiles/bubble-white"));
    // 3000 whole bubbles and a half, which must look the same as a shift of 50.
    m_ribbon->SetShift(50 + 100 * 3000);
    Draw({{-300, 0}, {300, 0}});
    EXPECT_TRUE(IsSeenAt({-200, 34}));
    EXPECT_FALSE(IsSeenAt({-250, 34}));

    // Numbers that once left no way forward, because large ones are rounded.
    m_ribbon->SetWidth(0.3F);
    m_ribbon->SetShift(769.23F);
    Draw({{0, 0}, {8, 0}});
}

TEST_F(RibbonTest, TellsPlacesOnTheWay)
{
    m_ribbon->SetPoints({{0, 0}, {10, 0}, {10, 20}});
    EXPECT_EQ(m_ribbon->GetLength(), 30);
    // 10 to the corner and 5 up from it. Distances before the start or past the end are held to
    // the ends.
    EXPECT_EQ(m_ribbon->GetPlace(15), Vec2(10, 5));
    EXPECT_EQ(m_ribbon->GetPlace(-3), Vec2(0, 0));
    EXPECT_EQ(m_ribbon->GetPlace(99), Vec2(10, 20));
}

}
