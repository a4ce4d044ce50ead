#pragma once
#include "engine/scene/Component.h"
#include <vector>

namespace engine {
class SceneObject;
class Text;
}

namespace zarn {

// Shows on a scroll lock how many keys or targets it still needs. With the last one, its chains go.
class ScrollLockGoalCounter : public engine::Component {
public:
    // How many have been collected.
    void SetCount(int collected);
    void Unlock() { ShowLocked(false); }
    // Where collected keys fly to, in the world.
    engine::Vec2 GetTargetLocation() const;

private:
    void OnStarted() override;
    void ShowLocked(bool isLocked);

    engine::Ref<engine::Text> m_counter;
    engine::Ref<engine::SceneObject> m_center;
    // Seen only while a lock on the grid is closed.
    std::vector<engine::Ref<engine::SceneObject>> m_unlockDeactivateList;
    BOOST_DESCRIBE_CLASS(ScrollLockGoalCounter, (Component), (), (), (m_counter, m_center, m_unlockDeactivateList))

    int m_totalCount = 0;
    int m_collected = 0;
};

}
