#pragma once
#include "engine/scene/Component.h"

namespace zarn {

// Carries, in its template, the tools that work by themselves beside the debug menu.
class DebugHud : public engine::Component {
    BOOST_DESCRIBE_CLASS(DebugHud, (Component), (), (), ())
};

}
