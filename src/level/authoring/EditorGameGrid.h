#pragma once
#include "engine/scene/SceneObject.h"
#include "puzzle/tiles/TileObjectType.h"
#include <set>

namespace zarn {

class EditorLevelParams;
class EditorTileObject;
struct EngineConfig;
struct GameData;

// What whoever draws a level in a scene sees around the tiles: rows that are locked against changes, guiding lines, and what each tile
// will be worth.
class EditorGameGrid : public engine::Component {
public:
    // The group that new tiles join; 0 for none.
    static int s_currentGroupId;

    int GetWidth() const;
    int GetHeight() const;
    void SetHeight(int height);
    // A line after so many rows.
    int GetHorizontalLinesInterval() const { return m_horizontalLinesInterval; }

    void LockRow(int y) { m_lockedRows.insert(y); }
    bool IsRowLocked(int y) const { return m_lockedRows.contains(y); }
    void UnlockAllRows() { m_lockedRows.clear(); }
    const std::set<int>& GetLockedRows() const { return m_lockedRows; }

    const EngineConfig& GetEngineConfig() const;
    // With which a tile begins.
    int GetHealth(TileObjectType type) const;
    int GetScore(const EditorTileObject& tile) const;

private:
    void Inject(engine::Container& container) override;

    engine::Ref<EditorLevelParams> m_level;
    int m_horizontalLinesInterval = 11;
    BOOST_DESCRIBE_CLASS(EditorGameGrid, (Component), (), (), (m_level, m_horizontalLinesInterval))

    const GameData* m_gameData = nullptr;
    std::set<int> m_lockedRows;
};

}
