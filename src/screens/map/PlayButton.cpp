/*
 * Registers the type of a component that has no behaviour of its own.
 */
#include "screens/map/PlayButton.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<PlayButton> TYPE;

}
