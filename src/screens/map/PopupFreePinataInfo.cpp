/*
 * Registers the popup's type; its behaviour comes from Popup alone.
 */
#include "screens/map/PopupFreePinataInfo.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<PopupFreePinataInfo> TYPE;

}
