/*
 * Packs the fields of one drawn tile into a TileObjectSpec, from which Encode makes a single
 * number. Group and index aren't part of it.
 */
#include "level/authoring/EditorTileObject.h"
#include "engine/scene/ComponentType.h"
#include "puzzle/level/TileDataEncoder.h"

namespace zarn {

static const engine::ComponentType<EditorTileObject> TYPE;

TileObjectSpec EditorTileObject::GetSpec() const
{
    return {.type = m_tileObjectType, .pos = GetTilePos(), .direction = m_direction, .modifier = m_modifier, .variant = m_variant};
}

int EditorTileObject::Encode() const { return TileDataEncoder::Encode(GetSpec()); }

void EditorTileObject::SetTilePos(IntVec2 pos)
{
    m_tileX = pos.x;
    m_tileY = pos.y;
}

}
