/*
 * Lets a fixed number of dots stream along a shot's path. SetPoints cuts the path into straight
 * lines that know how far from the start they begin, and then moves the dots by the time of one
 * frame; they stand still when it is not called. A dot is placed by its travelled distance alone:
 * MoveItem looks for the line that covers it and hides the dot if there is none. Once the front
 * dot of the list has left a gap behind it, the last one is sent back to the start.
 */
#include "presentation/aim/ObjectStreamAimLine.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/ITinted.h"
#include "engine/scene/Templates.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

using namespace engine;

namespace zarn {

static const ComponentType<ObjectStreamAimLine> TYPE;

namespace {

// Points that lie closer together are one, and shorter pieces carry no dots.
constexpr float LENGTH_THRESHOLD = 0.3F;
// Must stay below LENGTH_THRESHOLD, or points that were kept as separate would get no line between
// them.
constexpr float SHORTEST_LINE = 0.2F;

}

void ObjectStreamAimLine::Inject(Container& container) { container.Get(m_templates); }

void ObjectStreamAimLine::OnCreated()
{
    for (int i = 0; i < m_maxElements; i++)
        m_lineItems.push_back(CreateNewElement(i));
    SetColor({1, 0, 0, 1});
}

ObjectStreamAimLine::LineItem ObjectStreamAimLine::CreateNewElement(int elementIndex)
{
    Random& random = GetRuntime().GetRandom();
    SceneObject& dot = m_templates->Create(m_dotTemplate, GetObject());
    dot.SetScale(dot.GetScale() * random.Range(m_elementMinSize, m_elementMaxSize));
    dot.SetActive(false);
    // With a gap of 0.5 the dot with index 4 begins at 2, plus a random part that makes the stream
    // uneven.
    return {.gameObj = &dot, .travelledDistance = m_elementGap * static_cast<float>(elementIndex) + random.Range(0.0F, m_randomGapMax)};
}

void ObjectStreamAimLine::SetPoints(const ShotPath& path)
{
    m_lines.clear();
    std::vector<Vec2> points;
    int lineCount = 0;
    for (const PathPoint& point : path.GetAimLineSegmentPoints()) {
        Vec2 position = point.coord;
        const bool isPortal = point.pathEvent == PathEvent::EnterPortal;
        const bool isFarEnough = points.empty() || Distance(points.back(), position) >= LENGTH_THRESHOLD;
        const bool isWire = point.collisionObject && IsWireType(point.collisionObject->GetTileObjectType());
        // At a wire the corner is moved by m_wireBounceDistance along the direction in which the
        // shot arrives.
        if (isFarEnough && !points.empty() && point.pathEvent == PathEvent::Bounce && isWire)
            position += (position - points.back()).GetNormalized() * m_wireBounceDistance;
        // The entry of a portal is kept even when it is close to the point before, because the
        // line has to end there.
        if (isFarEnough || isPortal)
            points.push_back(position);
        if (!isPortal)
            continue;
        AddLines(points);
        // Starting with an empty list keeps the way from one portal to the other from becoming a
        // line of its own.
        points.clear();
        if (++lineCount == MAX_LINES)
            break;
    }
    // Draws what follows the last portal. If the loop ended at MAX_LINES the list is empty and
    // nothing is added.
    AddLines(points);
    ConditionalUpdate();
}

void ObjectStreamAimLine::AddLines(const std::vector<Vec2>& points)
{
    for (std::size_t i = 1; i < points.size(); i++) {
        if (Distance(points[i - 1], points[i]) <= SHORTEST_LINE)
            continue;
        // Distances go on without a gap, also across portals and pieces left out: lengths of 2,
        // 0.1 and 3 give two lines that begin at 0 and 2.
        const float start = m_lines.empty() ? 0 : m_lines.back().startPositionDistance + m_lines.back().GetLength();
        m_lines.push_back({.startPositionDistance = start, .start = points[i - 1], .end = points[i]});
    }
}

void ObjectStreamAimLine::ConditionalUpdate()
{
    const float seconds = GetClock().GetDelta();
    for (LineItem& item : m_lineItems)
        MoveItem(item, seconds);
    // The stream has left room at its start for the dot that is farthest away.
    if (!m_lineItems.empty() && m_lineItems.front().travelledDistance > m_elementGap) {
        // The last dot becomes the first and the others move back by one. Only one dot returns in
        // each call, and it appears at the start with the next one.
        std::ranges::rotate(m_lineItems, m_lineItems.end() - 1);
        m_lineItems.front().travelledDistance = GetRuntime().GetRandom().Range(0.0F, m_randomGapMax);
    }
}

void ObjectStreamAimLine::MoveItem(LineItem& item, float seconds) const
{
    item.travelledDistance += seconds * m_elementSpeed;
    const auto line = std::ranges::find_if(m_lines, [&item](const Line& l) {
        return item.travelledDistance > l.startPositionDistance && item.travelledDistance < l.startPositionDistance + l.GetLength();
    });
    item.gameObj->SetActive(line != m_lines.end());
    if (line == m_lines.end())
        return;
    item.gameObj->SetPosition(line->GetPositionOnLine(item.travelledDistance - line->startPositionDistance));
    item.gameObj->SetRotation(item.gameObj->GetRotation() + m_elementRotationSpeed * seconds);
}

// The travelled distances are kept, so with the next path the stream goes on from where it was.
void ObjectStreamAimLine::Clear()
{
    m_lines.clear();
    for (const LineItem& item : m_lineItems)
        item.gameObj->SetActive(false);
}

void ObjectStreamAimLine::SetColor(const Color& value)
{
    for (const LineItem& item : m_lineItems)
        if (auto* picture = item.gameObj->GetInChildren<ITinted>())
            picture->SetColor(value);
}

}
