#pragma once
#include "engine/scene/Component.h"

namespace zarn {

// Shows so much of a picture's height that its element never stretches it.
class RawImageAspectFitter : public engine::Component {
    void OnUpdate() override;
    BOOST_DESCRIBE_CLASS(RawImageAspectFitter, (Component), (), (), ())
};

}
