/*
 * Sets up the component type of a popup without behaviour of its own.
 */
#include "screens/gifts/PopupFreePinataInfo.h"

namespace zarn {

static const engine::ComponentType<PopupFreePinataInfo> TYPE;

}
