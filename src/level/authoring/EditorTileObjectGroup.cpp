/*
 * Defines the static ComponentType of EditorTileObjectGroup and nothing else.
 */
#include "level/authoring/EditorTileObjectGroup.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<EditorTileObjectGroup> TYPE;

}
