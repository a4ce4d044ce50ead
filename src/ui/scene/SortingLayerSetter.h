#pragma once
#include "engine/scene/Component.h"

namespace zarn {

// What lies above what in a level, whatever its order within its layer.
enum class SortingLayer { Default, Catapult, FlyOverGrid };
BOOST_DESCRIBE_ENUM(SortingLayer, Default, Catapult, FlyOverGrid)

// Lets content put what is drawn beside it on a layer by name.
class SortingLayerSetter : public engine::Component {
    void OnStarted() override;

    SortingLayer m_sortingLayerName = SortingLayer::Default;
    BOOST_DESCRIBE_CLASS(SortingLayerSetter, (Component), (), (), (m_sortingLayerName))
};

}
