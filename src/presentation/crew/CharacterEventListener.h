#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"

namespace zarn {

// Tells the game when the figure on its object has come to a certain moment of its clip: the opponent's shot leaves only then.
class CharacterEventListener : public engine::Component {
private:
    void OnStarted() override;

    engine::Name m_eventName;
    BOOST_DESCRIBE_CLASS(CharacterEventListener, (Component), (), (), (m_eventName))
};

}
