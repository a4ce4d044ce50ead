#pragma once
#include "engine/scene/SceneObject.h"

namespace zarn {

// Triska's shot lies on the catapult as a twig of three berries, and flies as single ones.
class TriskaShotStyleSetter : public engine::Component {
public:
    void SetTriplet() { Show(true); }
    void SetSingular() { Show(false); }

private:
    void Show(bool isTriplet);

    engine::Ref<engine::SceneObject> m_triplet;
    engine::Ref<engine::SceneObject> m_singular;
    BOOST_DESCRIBE_CLASS(TriskaShotStyleSetter, (Component), (), (), (m_triplet, m_singular))
};

}
