#pragma once
#include "engine/scene/Component.h"

namespace zarn {

// Marks the button that leads on to the next level.
class PlayButton : public engine::Component {
    BOOST_DESCRIBE_CLASS(PlayButton, (Component), (), (), ())
};

}
