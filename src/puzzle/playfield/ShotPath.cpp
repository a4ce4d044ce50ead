/*
 * Answers questions about a calculated shot by walking over the recorded points in flight order,
 * so the first point that matches often decides. A path is filled point by point and keeps no
 * summary of its own. The collection hands out a fixed set of slots one after another and asks the
 * used ones the same questions. It has to be reset before the next shot is calculated.
 */
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/grid/GridUtils.h"
#include <algorithm>

namespace zarn {

namespace {

bool IsFlyThroughEvent(PathEvent event)
{
    return event == PathEvent::FlyOver || event == PathEvent::DealDamagePassing || event == PathEvent::SnapRubberWire;
}

}

bool PathPoint::HitSomething() const
{
    return pathEvent == PathEvent::DealDamagePassing || pathEvent == PathEvent::Hit || pathEvent == PathEvent::FlyOver
        || pathEvent == PathEvent::CollectItem;
}

bool ShotPath::IsValid() const
{
    // A bare start and end are not enough. The size is tested first, so front and back are never
    // read on an empty path.
    return m_pathPoints.size() > 2 && m_pathPoints.front().pathEvent == PathEvent::Start && m_pathPoints.back().pathEvent == PathEvent::End;
}

bool ShotPath::HitSomething() const { return std::ranges::any_of(m_pathPoints, &PathPoint::HitSomething); }

bool ShotPath::IsOutsideBounds() const
{
    return std::ranges::find(m_pathPoints, PathEvent::ShotOutsideBounds, &PathPoint::pathEvent) != m_pathPoints.end();
}

IntVec2 ShotPath::GetHitHex() const
{
    // The order decides: after Start, FlyOver, Hit, End the FlyOver is met first and the cell of
    // End is returned, not that of Hit.
    for (const PathPoint& point : m_pathPoints) {
        // What passes through things settles where its way ends.
        if (IsFlyThroughEvent(point.pathEvent))
            return GridUtils::CoordToHex(m_pathPoints.back().coord);
        if (point.pathEvent == PathEvent::Hit)
            return GridUtils::CoordToHex(point.coord);
    }
    return GridUtils::InvalidPos;
}

TileObject* ShotPath::GetTileObjectCollidedWith() const
{
    for (const PathPoint& point : m_pathPoints)
        if (point.collisionObject)
            return point.collisionObject;
    return nullptr;
}

std::vector<TileObject*> ShotPath::GetTilesFromShotPath() const
{
    std::vector<TileObject*> tiles;
    for (const PathPoint& point : m_pathPoints)
        if (point.collisionObject && point.pathEvent != PathEvent::SnapRubberWire)
            tiles.push_back(point.collisionObject);
    return tiles;
}

std::vector<PathPoint> ShotPath::GetAimLineSegmentPoints() const
{
    std::vector<PathPoint> points;
    for (const PathPoint& point : m_pathPoints) {
        // The distance is measured from the last point kept, not the last one seen. With passing
        // points at 0, 0.6 and 1.2 times HexSize, the second is dropped and the third stays.
        const bool isInRow = !points.empty() && point.pathEvent == PathEvent::DealDamagePassing && points.back().pathEvent == point.pathEvent;
        if (!isInRow || engine::Distance(points.back().coord, point.coord) >= GridUtils::HexSize)
            points.push_back(point);
    }
    return points;
}

ShotPathResult& ShotPathResultCollection::AttachNext(TileObjectType bubbleType, LineStyle style)
{
    // A fourth bubble makes at() throw before the count changes. The slot's path is not emptied
    // here; that is left to Reset.
    ShotPathResult& result = m_results.at(m_count);
    m_count++;
    result.bubbleType = bubbleType;
    result.style = style;
    return result;
}

void ShotPathResultCollection::Reset()
{
    // Clears the unused slots too. Type and style stay as they were until AttachNext overwrites
    // them.
    for (ShotPathResult& result : m_results)
        result.path.Reset();
    m_count = 0;
}

bool ShotPathResultCollection::HitSomething() const
{
    return std::ranges::any_of(GetResults(), [](const ShotPathResult& result) { return result.path.HitSomething(); });
}

bool ShotPathResultCollection::IsOutsideBounds() const
{
    return std::ranges::any_of(GetResults(), [](const ShotPathResult& result) { return result.path.IsOutsideBounds(); });
}

bool ShotPathResultCollection::IsValid() const
{
    return HitSomething() || IsOutsideBounds()
        || std::ranges::any_of(GetResults(), [](const ShotPathResult& result) { return result.path.IsValid(); });
}

}
