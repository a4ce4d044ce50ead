/*
 * Follows two items through a pool and checks the order of reuse, the parent and the hooks. A
 * derived pool writes a word for each hook into a log, which is compared as a whole at the end.
 */
#include "ui/scene/SceneObjectPool.h"
#include "engine/scene/ComponentType.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

namespace zarn {

class PooledBubble : public engine::Component {
    BOOST_DESCRIBE_CLASS(PooledBubble, (Component), (), (), ())
};

namespace {

const engine::ComponentType<PooledBubble> TYPE;

class BubblePool : public SceneObjectPool<PooledBubble> {
public:
    using SceneObjectPool::SceneObjectPool;
    std::string log;

private:
    void OnAllocated(PooledBubble&) override { log += "made "; }
    // An item is still inactive when this hook runs, and still active in the despawn hook; a
    // question mark in the log would show the wrong order.
    void OnSpawned(PooledBubble& item) override { log += item.GetObject().IsActive() ? "?" : "out "; }
    void OnDespawned(PooledBubble& item) override { log += item.GetObject().IsActive() ? "in " : "?"; }
};

}

TEST(SceneObjectPool, HandsOutAgainWhatCameBackLast)
{
    engine::Runtime runtime;
    engine::SceneTree tree(runtime);
    engine::Templates templates(tree, TEST_FOLDER + "/ui/scene");
    BubblePool pool(templates, engine::TemplateName("bubble"), tree.GetRoot(), "Bubbles");
    const engine::SceneObject& root = *tree.Find("Bubbles");

    // Makes one inactive item, which the first spawn takes; the second spawn has to make its own.
    pool.Prepare(1);
    EXPECT_FALSE(root.GetChildren().front()->IsActive());
    PooledBubble& first = pool.Spawn();
    PooledBubble& second = pool.Spawn();
    EXPECT_TRUE(second.GetObject().IsActive());
    // Moved away from the pool on purpose: despawning must bring it back under the pool's root,
    // which then has two children again.
    first.GetObject().SetParent(tree.GetRoot());
    pool.Despawn(second);
    // Returned last, so it is the first to be handed out again.
    pool.Despawn(first);
    EXPECT_EQ(root.GetChildren().size(), 2U);
    EXPECT_FALSE(first.IsRunning());

    EXPECT_EQ(&pool.Spawn(), &first);
    EXPECT_EQ(&pool.Spawn(), &second);
    EXPECT_EQ(pool.log, "made out made out in in out out ");
}

}
