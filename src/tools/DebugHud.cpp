/*
 * Defines the component type of DebugHud, which has no behaviour of its own.
 */
#include "tools/DebugHud.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<DebugHud> TYPE;

}
