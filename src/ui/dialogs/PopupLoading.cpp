/*
 * Defines the component type of PopupLoading, which adds nothing to Popup.
 */
#include "ui/dialogs/PopupLoading.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<PopupLoading> TYPE;

}
