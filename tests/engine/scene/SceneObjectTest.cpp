/*
 * Checks single objects in a small tree: how placements add up from parent to child, how siblings
 * are ordered, and how objects and components are found by path or type. No test here steps the
 * runtime, so everything checked takes effect within the call itself.
 */
#include "engine/scene/SceneTree.h"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

// Is no Component, so a lookup by this type has to go by what the component really is.
struct IToy {
    virtual ~IToy() = default;
};
class Ball : public Component, public IToy { };

class SceneObjectTest : public testing::Test {
protected:
    std::string ListChildren() const
    {
        std::string names;
        for (const auto& child : m_root.GetChildren())
            names += child->GetName();
        return names;
    }
    static void ExpectAt(Vec2 actual, Vec2 expected)
    {
        EXPECT_NEAR(actual.x, expected.x, 1e-4f);
        EXPECT_NEAR(actual.y, expected.y, 1e-4f);
    }

    Runtime m_runtime;
    SceneTree m_tree{m_runtime};
    // Bound to the tree's own root, so it must be declared after the tree.
    SceneObject& m_root = m_tree.GetRoot();
};

}

TEST_F(SceneObjectTest, StandsInTheWorldWhereItsParentsPutIt)
{
    SceneObject& ship = m_root.AddChild("ship");
    SceneObject& mast = ship.AddChild("mast");
    SceneObject& flag = mast.AddChild("flag");
    flag.SetPosition({0, 1});
    mast.SetPosition({1, 0});
    ExpectAt(flag.GetWorldPosition(), {1, 1});
    // The flag is at (1, 1) as seen from the ship. Scaled by 2 that is (2, 2), turned by 90
    // degrees (-2, 2), and moved by (10, 0) it ends at (8, 2).
    ship.SetPlacement({.position = {10, 0}, .depth = 3, .rotation = 90, .scale = {2, 2}});
    ExpectAt(flag.GetWorldPosition(), {8, 2});
    flag.SetDepth(-1);
    // Depths add up along the parents: 3 + 0 - 1.
    EXPECT_EQ(flag.GetWorldDepth(), 2);

    SceneObject& island = m_root.AddChild("island");
    // Mirrored, turned and at another depth, so the flag needs a new local placement to stay where
    // it is. Its depth becomes -5, as 7 - 5 = 2.
    island.SetPlacement({.position = {-5, 5}, .depth = 7, .rotation = -30, .scale = {-4, 4}});
    const Transform before = flag.GetWorld();
    flag.SetParentKeepingWorld(island);
    EXPECT_EQ(flag.GetParent(), &island);
    ExpectAt(flag.GetWorldPosition(), before.origin);
    ExpectAt(flag.GetWorld().right, before.right);
    ExpectAt(flag.GetWorld().up, before.up);
    EXPECT_EQ(flag.GetWorldDepth(), 2);
    flag.SetWorldPosition({1, 2});
    ExpectAt(flag.GetWorldPosition(), {1, 2});
    // Keeps the local placement and not the one in the world. Below the unmoved root the two are
    // equal.
    flag.SetParent(m_root);
    ExpectAt(flag.GetWorldPosition(), flag.GetPosition());

    // Nothing may hang below itself or its own descendants, or the tree would have a loop.
    EXPECT_THROW(ship.SetParent(mast), std::logic_error);
    EXPECT_THROW(ship.SetParent(ship), std::logic_error);
}

TEST_F(SceneObjectTest, KeepsItsChildrenInOrder)
{
    for (const char* name : {"a", "b", "c", "d"})
        m_root.AddChild(name);
    struct Case {
        const char* name;
        int index;
        const char* expected;
    };
    // The index counts after the object is taken out: "abcd" without "a" is "bcd", and index 2
    // gives "bcad". Indices out of range go to the nearest end.
    for (const Case& each : {Case{"a", 2, "bcad"}, {"d", 0, "dbca"}, {"b", 99, "dcab"}, {"a", -1, "adcb"}}) {
        m_root.Find(each.name)->SetSiblingIndex(each.index);
        EXPECT_EQ(ListChildren(), each.expected);
    }
    m_root.Find("d")->SetAsLastSibling();
    EXPECT_EQ(ListChildren(), "acbd");
    EXPECT_EQ(m_root.Find("b")->GetSiblingIndex(), 2);
}

TEST_F(SceneObjectTest, FindsObjectsAndComponentsAlsoInactiveOnes)
{
    SceneObject& bar = m_root.AddChild("Bar");
    bar.AddChild("Fill");
    SceneObject& second = m_root.AddChild("Bar").AddChild("Icon");
    second.SetActive(false);
    Ball& ball = second.Add<Ball>();

    // The first "Bar" has no "Icon", so the search must go on to the second one of that name.
    EXPECT_EQ(m_root.Find("Bar/Icon"), &second);
    EXPECT_EQ(m_root.Find("Bar/Icon/Fill"), nullptr);
    EXPECT_EQ(second.Find("../../Bar"), &bar);
    EXPECT_EQ(bar.Find(""), &bar);
    EXPECT_EQ(m_tree.Find("Icon"), &second);
    EXPECT_EQ(second.GetPath(), "Bar/Icon");

    EXPECT_EQ(m_root.Get<Ball>(), nullptr);
    EXPECT_EQ(m_root.GetInChildren<IToy>(), &ball);
    EXPECT_EQ(second.AddChild("Shine").GetInParents<Ball>(), &ball);
    second.GetParent()->Add<Ball>();
    EXPECT_THAT(m_root.GetAllInChildren<Ball>(), ElementsAre(second.GetParent()->Get<Ball>(), &ball));

    // Destroyed objects are no longer found, even before a step has removed them.
    second.Destroy();
    EXPECT_EQ(m_tree.Find("Icon"), nullptr);
}
