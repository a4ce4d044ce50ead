#pragma once
#include "engine/scene/Component.h"

namespace engine {

// Shows only those parts of everything below its object that lie in the element's rectangle, and only they can be touched.
class ClipArea : public Component {
    void OnDraw(Painter& painter) override;
    void OnDrawnChildren(Painter& painter) override;

    BOOST_DESCRIBE_CLASS(ClipArea, (Component), (), (), ())
};

}
