#pragma once
#include "engine/scene/Component.h"
#include <vector>

namespace zarn {

// Lays a smooth path through marked points, on the ribbon beside it.
class SagaMapPathBuilder : public engine::Component {
public:
    void BuildPath();

private:
    void OnStarted() override { BuildPath(); }

    // Its children mark the points.
    engine::Ref<engine::SceneObject> m_pathPoints;
    // Places between two of them.
    int m_detail = 10;
    BOOST_DESCRIBE_CLASS(SagaMapPathBuilder, (Component), (), (), (m_pathPoints, m_detail, BuildPath))
};

}
