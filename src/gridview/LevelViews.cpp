#include "gridview/LevelViews.h"
#include "gridview/GridView.h"
#include "puzzle/level/Level.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "puzzle/objects/movers/ConveyorPortalTileObject.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

// As many rows with views are always kept, from the lowest one that holds the level upwards.
constexpr int LINES_REQUIRED_ON_SCREEN = 25;
constexpr int LINES_TO_CREATE_PER_REFILL = 10;
// A level that is almost cleared comes down no further.
constexpr int SMALLEST_FIRST_EMPTY_ROW = 8;

bool IsConveyor(const TileObject& t) { return t.GetTileObjectType() == TileObjectType::ConveyorPortal; }

// The first cell of a block shows all of it, and the end points of a conveyor its belt.
bool IsShownByAnother(const TileObject& t)
{
    return (IsMultiTileType(t.GetTileObjectType()) && t.GetIndexInGroup() > 0) || (IsConveyor(t) && t.GetVariant() != 0);
}

}

LevelViews::LevelViews(GridView& gridView, Container& services, SceneObject& content, const Level& level)
    : m_gridView(gridView)
    , m_content(content)
    , m_factory(services, content, level.levelObjectiveType)
    , m_createdUntil(gridView.GetGameGrid().GetHeight())
{
    for (const Level::Segment& segment : level.segments)
        m_levelSegments.push_back({.startRow = segment.startRow, .object = &content.AddChild(segment.name)});
}

void LevelViews::CreateMoreLines(int firstRow)
{
    std::vector<TileObject*> fromBottom = m_gridView.GetGameGrid().GetTileObjects();
    std::ranges::stable_sort(fromBottom, std::ranges::greater(), &TileObject::GetTileY);
    const std::size_t createdBefore = m_views.size();
    for (TileObject* t : fromBottom) {
        if (t->IsDisposed() || GridView::GetView(*t))
            continue;
        if (t->GetTileY() < firstRow)
            break;
        // A conveyor comes as a whole, or its belt would lead nowhere.
        if (IsConveyor(*t))
            firstRow = std::min(firstRow, m_gridView.GetTopRowOfGroup(*t));
        Add(*t);
    }
    m_createdUntil = std::min(m_createdUntil, std::max(firstRow, 0));
    // Only now, because neighbors listen to each other.
    for (std::size_t i = createdBefore; i < m_views.size(); i++)
        m_views[i]->HandleCreated(m_gridView.GetGameGrid());
}

TileObjectView* LevelViews::Add(TileObject& t)
{
    if (IsShownByAnother(t))
        return nullptr;
    TileObjectView& view = m_factory.CreateView(t.GetTileObjectType(), &t, FindLevelSegmentTransform(t.GetTileY()));
    view.GetObject().SetPosition(TileObjectView::GetTileObjectViewPosition(t.GetTilePos()));
    if (view.GetConfig().rotateByDirection)
        view.PointTo(t.GetDirection());
    // It was closed when nobody had seen it yet.
    if (IsPortalType(t.GetTileObjectType()) && !t.IsActive())
        view.GetObject().SetScale(0);
    view.SetGridView(m_gridView);
    t.SetView(&view);
    m_views.push_back(&view);
    if (IsWireType(t.GetTileObjectType()))
        m_gridView.OnGroupModified(t.GetGroupId());
    return &view;
}

SceneObject& LevelViews::FindLevelSegmentTransform(int row) const
{
    SceneObject* found = &m_content;
    for (const LevelSegment& segment : m_levelSegments)
        if (segment.startRow <= row)
            found = segment.object;
    return *found;
}

int LevelViews::CalculateFirstEmptyRowAndCreateMoreObjectsIfNecessary()
{
    int deepest = SMALLEST_FIRST_EMPTY_ROW;
    for (const Ref<TileObjectView>& view : m_views) {
        const TileObject* t = view ? view->GetTileObject() : nullptr;
        if (!t)
            continue;
        if (IsConveyor(*t))
            deepest = std::max(deepest, static_cast<const ConveyorPortalTileObject*>(t)->GetLowestBeltPosition());
        else if (KeepsLevelFromProgressing(t->GetTileObjectType()))
            deepest = std::max(deepest, t->GetTileY());
    }
    if (deepest - m_createdUntil < LINES_REQUIRED_ON_SCREEN)
        CreateMoreLines(m_createdUntil - LINES_TO_CREATE_PER_REFILL);
    const TileObject* lock = m_gridView.GetGameGrid().GetBottomMostScrollLock();
    return lock ? std::max(deepest, lock->GetTileY() + ScrollLockTileObject::ROWS_IN_SIGHT) : deepest;
}

}
