/*
 * Keeps a level's number for SagaMap, which sets it right after creating the node and reads it
 * when the node is tapped.
 */
#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace zarn {

// One level on the saga map.
class SagaMapNode : public engine::Component {
public:
    int GetLevelNumber() const { return m_levelNumber; }
    void SetLevelNumber(int levelNumber) { m_levelNumber = levelNumber; }

private:
    void OnStarted() override;

    engine::Ref<engine::Text> m_number;
    int m_levelNumber = 0;
    BOOST_DESCRIBE_CLASS(SagaMapNode, (Component), (), (), (m_number, m_levelNumber))
};

}
