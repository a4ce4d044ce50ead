#pragma once
#include "engine/scene/Component.h"
#include "puzzle/grid/Directions.h"
#include "puzzle/tiles/ITileObjectFactory.h"

namespace zarn {

// One tile of a level that is drawn in a scene.
class EditorTileObject : public engine::Component {
public:
    TileObjectType GetTileObjectType() const { return m_tileObjectType; }
    // Without its group, which stores keep apart.
    TileObjectSpec GetSpec() const;
    // As one number, like the cells of stored levels.
    int Encode() const;

    IntVec2 GetTilePos() const { return {m_tileX, m_tileY}; }
    void SetTilePos(IntVec2 pos);
    // 0 for a tile that belongs to none.
    int GetGroupId() const { return m_groupId; }
    int GetIndexInGroup() const { return m_indexInGroup; }

private:
    TileObjectType m_tileObjectType = TileObjectType::Empty;
    Modifiers m_modifier = Modifiers::None;
    Directions m_direction = Directions::Right;
    int m_tileX = 0;
    int m_tileY = 0;
    int m_variant = 0;
    int m_groupId = 0;
    int m_indexInGroup = 0;
    BOOST_DESCRIBE_CLASS(
        EditorTileObject, (Component), (), (), (m_tileObjectType, m_modifier, m_direction, m_tileX, m_tileY, m_variant, m_groupId, m_indexInGroup))
};

}
