#pragma once
#include "gridview/TileObjectViewFactory.h"

namespace zarn {

class GridView;
struct Level;

// The views of one level's tile objects. They are made row by row, from the bottom up, some time before the player comes there.
class LevelViews {
public:
    // They stand below the content.
    LevelViews(GridView& gridView, engine::Container& services, engine::SceneObject& content, const Level& level);

    TileObjectViewFactory& GetFactory() { return m_factory; }
    // Those of objects that are in play.
    const std::vector<engine::Ref<TileObjectView>>& GetAll() const { return m_views; }
    // None for an object that the view of another one shows.
    TileObjectView* Add(TileObject& t);
    // Its object has left play.
    void Forget(TileObjectView& view) { std::erase(m_views, engine::Ref<TileObjectView>(&view)); }

    // Afterwards all rows from there to the bottom have views.
    void CreateMoreLines(int firstRow);
    int CalculateFirstEmptyRowAndCreateMoreObjectsIfNecessary();

private:
    // The stored pieces of which a level is made keep their views together.
    struct LevelSegment {
        int startRow = 0;
        engine::SceneObject* object = nullptr;
    };

    engine::SceneObject& FindLevelSegmentTransform(int row) const;

    GridView& m_gridView;
    engine::SceneObject& m_content;
    TileObjectViewFactory m_factory;
    std::vector<LevelSegment> m_levelSegments;
    std::vector<engine::Ref<TileObjectView>> m_views;
    // The highest row that has them.
    int m_createdUntil;
};

}
