/*
 * Declares the component type of the rocket view, which adds only data.
 */
#include "gridview/views/FireworkRocketView.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"

namespace zarn {

static const engine::ComponentType<FireworkRocketView> TYPE;

}
