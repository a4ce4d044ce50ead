#pragma once
#include "engine/scene/SceneObject.h"
#include "gridview/ActionTimeline.h"
#include "gridview/wires/WireRedraw.h"
#include "puzzle/turn/IGridView.h"

namespace zarn {

class BackgroundScroller;
class GameGrid;
class Playfield;
class ScreenBounds;
class TileObjectView;
class TileObjectViewFactory;
enum class TileObjectType;
struct Level;

// Shows the grid of a level. Rows grow downwards and play begins at the bottom, so only the lowest rows have views at first; more are
// made above them as the level is cleared. The lowest row that holds the level stands on a line above the catapult.
class GridView : public engine::Component, public IGridView {
public:
    ~GridView() override;

    // Makes the views of a level's lowest rows, and puts the catapult under the line. Numbers count from 1.
    void SetupVisualization(int levelNumber, Playfield& playfield, const Level& level, engine::SceneObject& catapult);
    // Moves the grid to where play begins.
    void ShowFirstEmptyRow();

    // Adds to what the grid has to show, and begins to show it unless that goes on already.
    void AddAction(std::unique_ptr<GridObjectAction> action) { m_actions.Add(std::move(action)); }
    void RunActionsStart();

    // Portals work only while all of their group can be seen, and none does while the hammer waits for its target.
    void ActivateOrDeactivatePortalsWhereNeeded() override;
    void DisablePortals();

    // None when the object has no view, or when it is gone.
    static TileObjectView* GetView(const TileObject& t);
    // Those of objects that are in play.
    const std::vector<engine::Ref<TileObjectView>>& GetTileObjectViews() const { return m_tileObjectViews; }
    // The first cells of a block or a conveyor stand for the others: these get none.
    TileObjectView* AddTileObjectView(TileObject& t);
    // For a bubble that waits in the catapult.
    TileObjectView& CreateDetachedTileObjectView(TileObjectType t, engine::SceneObject& parent);

    // A post of a beam or a band has come, moved or gone.
    void OnGroupModified(int groupId) { m_wireRedraw.OnGroupModified(groupId); }

    const GameGrid& GetGameGrid() const;
    const ScreenBounds& GetScreenBounds() const { return *m_screenBounds; }
    // The row that stands on the bottom line.
    int GetFirstEmptyRow() const { return m_firstEmptyRow; }
    float GetGridBottomLineTargetY() const { return m_gridBottomLineTargetY; }
    // Where the grid stands when this row is on the bottom line.
    float GetPositionYForRow(int row) const;

    // What the rules ask for.
    RowRange GetVisibleRows() const override;
    engine::Vec2 GetGlobalSpaceOffset() const override { return GetObject().GetWorldPosition(); }
    bool IsShown(const TileObject& t) const override { return GetView(t) != nullptr; }
    void CreateAllLines() override { CreateMoreLines(0); }
    void OnHammered(TileObject&) override { }
    void OnCollectibleDropped(TileObject& t) override;
    void OnConveyorMoved() override;
    void OnConveyorTeleported(ConveyorPortalTileObject& conveyor) override;
    void OnTirloBoosterLoaded() override { }

private:
    // The stored pieces of which a level is made keep their views together.
    struct LevelSegment {
        int startRow = 0;
        engine::SceneObject* object = nullptr;
    };

    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnLateUpdate() override;
    void OnDestroyed() override { m_actions.Clear(); }

    engine::Routine CoRunActions();
    std::vector<TileObject*> GetPortals() const;
    void SetPortalsActive();
    void ResetPortalVisibility();
    // Whether there is something to show.
    bool SwitchPortal(TileObject& portal, bool isActive);

    engine::SceneObject& FindLevelSegmentTransform(int row) const;
    int CalculateFirstEmptyRowAndCreateMoreObjectsIfNecessary();
    void CreateMoreLines(int firstRow);

    engine::Ref<ScreenBounds> m_screenBounds;
    engine::OptionalRef<BackgroundScroller> m_background;
    // How many rows fit between the top of the screen and the bottom line.
    int m_visibleRows = 11;
    // From the bottom line down to the catapult.
    float m_catapultOffset = 4;
    // Each level begins a little higher up in its scenery than the one before.
    float m_initialScrollIncrementPerLevel = 0.02F;
    BOOST_DESCRIBE_CLASS(
        GridView, (Component), (), (), (m_screenBounds, m_background, m_visibleRows, m_catapultOffset, m_initialScrollIncrementPerLevel))

    engine::Container* m_services = nullptr;
    std::unique_ptr<TileObjectViewFactory> m_viewFactory;
    // All that belongs to the present level.
    engine::Ref<engine::SceneObject> m_content;
    Playfield* m_playfield = nullptr;
    std::vector<LevelSegment> m_levelSegments;
    std::vector<engine::Ref<TileObjectView>> m_tileObjectViews;
    WireRedraw m_wireRedraw;
    // All rows from here to the bottom have views.
    int m_tileObjectsCreatedUntil = -1;
    int m_firstEmptyRow = -1;
    float m_gridBottomLineTargetY = 0;

    ActionTimeline m_actions;
    engine::RoutineHandle m_runningActions;
};

}
