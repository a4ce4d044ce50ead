/*
 * Checks what is drawn between posts of the same group: laser beams, which are ribbons, and rubber
 * bands, which are line renderers. Each test builds a tiny level from a picture, lets frames pass
 * and compares the drawn points with the places of the posts. The points are relative to the post
 * that owns the wire, so the end of a wire is compared with the way to the next post and not with
 * a place in the world.
 */
#include "engine/draw/Ribbon.h"
#include "gridview/GridObjectAction.h"
#include "presentation/CustomLineRenderer.h"
#include "tests/gridview/ShownLevel.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

using engine::Ribbon;
using engine::Vec2;

constexpr double FRAME = engine::Stage::FRAME;

// The digits of a picture become the group of a post, so the same type can stand in two separate
// groups.
GridLegend MakePosts(TileObjectType type) { return {{'1', {.type = type, .groupId = 1}}, {'2', {.type = type, .groupId = 2}}}; }

Ribbon& GetBeam(const TileObjectView& post) { return post.GetObject().Get<Ribbon>("Beam"); }
// None after it has snapped.
CustomLineRenderer* FindBand(const TileObjectView& post) { return post.GetObject().GetInChildren<CustomLineRenderer>(); }
Vec2 GetWay(const TileObjectView& from, const TileObjectView& to) { return to.GetObject().GetWorldPosition() - from.GetObject().GetWorldPosition(); }

void ExpectNear(Vec2 place, Vec2 expected) { EXPECT_NEAR(Distance(place, expected), 0, 0.001) << place.x << ", " << place.y; }

TEST(LaserGate, SendsABeamFromEachPostToTheNext)
{
    // Group 1 stands in columns 0, 2 and 4 of the upper row. The post of group 2 is alone and has
    // nobody to send a beam to.
    ShownLevel shown("1 . 1 . 1\n"
                     " . 2 . r \n",
        {}, MakePosts(TileObjectType::LaserGateColor5));
    shown.Step(FRAME);
    const TileObjectView& first = shown.View(0, 0);
    const TileObjectView& second = shown.View(2, 0);
    const TileObjectView& last = shown.View(4, 0);
    EXPECT_TRUE(GetBeam(first).IsEnabled());
    ExpectNear(GetBeam(first).GetPoints().back(), GetWay(first, second));
    ExpectNear(GetBeam(second).GetPoints().back(), GetWay(second, last));
    EXPECT_FALSE(GetBeam(last).IsEnabled());
    EXPECT_FALSE(GetBeam(shown.View(1, 1)).IsEnabled()) << "a post without others";
    EXPECT_EQ(GetBeam(first).GetColor(), (engine::Color{0.5F, 0, 0.5F}));

    Ribbon& core = first.GetObject().Get<Ribbon>("Beam/Core");
    // Near a million, neighbouring float values lie 0.0625 apart, so the small advance of a tenth
    // of a second could be rounded away. The shift has to be kept as a double for this to pass.
    const double shiftAfterDays = 1e6;
    core.SetShift(shiftAfterDays);
    shown.Step(0.1);
    EXPECT_GT(core.GetShift(), shiftAfterDays) << "light runs along it, however long the level has been open";
}

TEST(LaserGate, KeepsItsBeamOnPostsThatMove)
{
    ShownLevel shown("1 . 1\n"
                     " . . \n",
        {}, MakePosts(TileObjectType::LaserGateColor1));
    TileObjectView& moving = shown.View(2, 0);
    const std::unique_ptr<GridObjectAction> step = moving.CreateRelocationAction(moving, {2, 0}, {1, 1});
    // The check stands between the step and the update: the beam drawn in the step must fit the
    // place that the post had during it, not the one it gets next.
    for (step->Start(); !step->IsCompleted(); step->Update(FRAME)) {
        shown.Step(FRAME);
        ExpectNear(GetBeam(shown.View(0, 0)).GetPoints().back(), GetWay(shown.View(0, 0), moving));
    }
    // This frame lets the beam follow the last update. Then the post is moved by hand, without any
    // action, and the beam must still point to the old place two frames later.
    shown.Step(FRAME);
    moving.GetObject().SetPosition({2, 2});
    shown.Step(FRAME);
    shown.Step(FRAME);
    EXPECT_NE(GetBeam(shown.View(0, 0)).GetPoints().back(), GetWay(shown.View(0, 0), moving)) << "nothing is drawn anew at rest";
}

TEST(LaserGate, PulsesWhenItIsHitAsLongAsItStands)
{
    ShownLevel shown("1 . 1\n", {}, MakePosts(TileObjectType::LaserGateColor1));
    TileObjectView& post = shown.View(0, 0);
    const float width = GetBeam(post).GetWidth();
    post.OnHit();
    // The pulse is short: after 0.05 seconds the beam is wider by more than 0.1, and after 0.55
    // seconds it has exactly its old width again.
    shown.Step(0.05);
    EXPECT_GT(GetBeam(post).GetWidth(), width + 0.1F);
    shown.Step(0.5);
    EXPECT_EQ(GetBeam(post).GetWidth(), width);

    // From here on the tile object is disposed of while its view is still there. A hit must no
    // longer start a pulse, and the beam goes out with OnDisconnected.
    shown.level.At(0, 0).Dispose(shown.level.playfield, DisposeReasons::Disconnected);
    post.OnHit();
    shown.Step(0.05);
    EXPECT_EQ(GetBeam(post).GetWidth(), width);
    post.OnDisconnected();
    EXPECT_FALSE(GetBeam(post).IsEnabled());
}

class RubberBand : public testing::Test {
protected:
    // A frame passes first, so that the bands are laid out before a test reads them.
    RubberBand() { m_shown.Step(FRAME); }

    // Must be declared before the views below, as members are initialised in the order of their
    // declaration and those refer into this level. The posts stand in columns 0, 3 and 5, which
    // gives one band of three cells and one of two.
    ShownLevel m_shown{"1 . . 1 . 1\n"
                       " r . . . . \n",
        {}, MakePosts(TileObjectType::RubberWire2)};
    TileObjectView& m_first = m_shown.View(0, 0);
    TileObjectView& m_middle = m_shown.View(3, 0);
    TileObjectView& m_last = m_shown.View(5, 0);
};

TEST_F(RubberBand, IsStretchedEvenlyBetweenItsPosts)
{
    const CustomLineRenderer& band = *FindBand(m_first);
    const Vec2 way = GetWay(m_first, m_middle);
    const int last = band.GetCount() - 1;
    EXPECT_TRUE(band.IsEnabled());
    EXPECT_GT(band.GetPosition(0).x, 0);
    // Points at the same distance from both ends add up to the whole way, which means that the
    // band is symmetric about its middle. For i = 0 it says that the band begins as far from its
    // own post as it ends before the next one.
    for (int i = 0; i <= last; i++)
        ExpectNear(band.GetPosition(i) + band.GetPosition(last - i), way);
    // The first and the last piece are left out, as they are the ends of the band and may have a
    // length of their own.
    const float piece = Distance(band.GetPosition(1), band.GetPosition(2));
    for (int i = 2; i < last - 1; i++)
        EXPECT_NEAR(Distance(band.GetPosition(i), band.GetPosition(i + 1)), piece, 0.001);

    // Each point has two corners, so the corners of point 3 begin at index 6. The end pieces take
    // 0 to 0.3 and 0.7 to 1 of the texture, and what lies between is stretched over the rest.
    const auto getTexture = [&band](int point) { return band.GetCorners()[static_cast<std::size_t>(2 * point)].texture.x; };
    EXPECT_EQ(getTexture(0), 0);
    EXPECT_NEAR(getTexture(1), 0.3, 0.001);
    EXPECT_NEAR(getTexture(last - 1), 0.7, 0.001);
    EXPECT_EQ(getTexture(last), 1);
    EXPECT_TRUE(FindBand(m_middle)->IsEnabled());
    EXPECT_FALSE(FindBand(m_last)->IsEnabled());
}

TEST_F(RubberBand, TremblesAnewWithEachBlowAndComesToRest)
{
    const CustomLineRenderer& band = *FindBand(m_first);
    // A copy, because the positions of the band itself change while it swings.
    const std::vector<Vec2> rest = band.GetPositions();
    // Returns how far the middle point got from its place at rest within the given time, not where
    // it is at the end.
    const auto swing = [&](double seconds) {
        float farthest = 0;
        for (double passed = 0; passed < seconds; passed += FRAME) {
            m_shown.Step(FRAME);
            farthest = std::max(farthest, Distance(band.GetPosition(band.GetCount() / 2), rest[rest.size() / 2]));
        }
        return farthest;
    };
    m_first.OnHit();
    const float first = swing(0.15);
    EXPECT_GT(first, 0.05F);
    EXPECT_EQ(band.GetPositions().front(), rest.front());
    EXPECT_EQ(band.GetPositions().back(), rest.back());
    EXPECT_LT(swing(0.15), first);
    // The second blow comes while the band still swings. Its swing must be as wide as the first,
    // so a blow starts the movement again instead of adding to it.
    m_first.OnHit();
    EXPECT_NEAR(swing(0.15), first, 0.001);
    swing(1);
    for (std::size_t i = 0; i < rest.size(); i++)
        ExpectNear(band.GetPositions()[i], rest[i]);
}

TEST_F(RubberBand, SnapsOnceWithEitherOfItsPosts)
{
    // The effects are looked for beside the posts, under their common parent, so they are found
    // also after the bands are gone.
    const auto countEffects = [this] {
        return std::ranges::count_if(
            m_first.GetObject().GetParent()->GetChildren(), [](const auto& child) { return child->GetName().starts_with("band-snap"); });
    };
    // The middle post holds an end of both bands, so its destruction alone snaps two. The first
    // post then reports its own end and must not add a third effect for the band they shared.
    m_middle.SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::Normal);
    m_first.OnDisconnected();
    EXPECT_EQ(countEffects(), 2);
    m_shown.Step(FRAME);
    EXPECT_FALSE(FindBand(m_first));
    EXPECT_FALSE(FindBand(m_middle));

    // What is left of the group goes on without them.
    m_shown.gridView->OnGroupModified(1);
    m_first.OnHit();
    m_last.OnDisconnected();
    m_shown.Step(FRAME);
    EXPECT_EQ(countEffects(), 2);
}

}
}
