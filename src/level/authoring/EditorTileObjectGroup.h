#pragma once
#include "engine/scene/SceneObject.h"

namespace zarn {

// Tiles that belong together, in a level that is drawn in a scene: the objects below it.
class EditorTileObjectGroup : public engine::Component {
public:
    int GetGroupId() const { return m_groupId; }
    int GetObjectCount() const { return static_cast<int>(GetObject().GetChildren().size()); }
    int GetNextObjectIndex() const { return GetObjectCount(); }
    // Joins the group's tiles for whoever draws.
    const engine::Color& GetLineColor() const { return m_lineColor; }

private:
    int m_groupId = 0;
    engine::Color m_lineColor{0, 1, 1, 1};
    BOOST_DESCRIBE_CLASS(EditorTileObjectGroup, (Component), (), (), (m_groupId, m_lineColor))
};

}
