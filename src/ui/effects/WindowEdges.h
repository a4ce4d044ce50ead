#pragma once
#include "engine/core/Geometry.h"

namespace engine {
class View;
}

namespace zarn {

// What flies through the window to a counter must be seen all the way: the edges turn its velocity back. They let it through where its
// target lies beyond them.
void BounceOffWindowEdges(const engine::View& view, engine::Vec2 place, engine::Vec2 target, engine::Vec2& velocity);

}
