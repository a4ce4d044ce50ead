/*
 * Holds the component's static type object; the accessor is inline in the header.
 */
#include "presentation/crew/CharacterBoneReference.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<CharacterBoneReference> TYPE;

}
