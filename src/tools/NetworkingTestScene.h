#pragma once
#include "engine/scene/Component.h"

namespace zarn {

// Asks the game server for its calendar after each login, and says in the log what came.
class NetworkingTestScene : public engine::Component {
    void OnStarted() override;

    BOOST_DESCRIBE_CLASS(NetworkingTestScene, (Component), (), (), ())
};

}
