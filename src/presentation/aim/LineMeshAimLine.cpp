/*
 * Turns a shot's path into points for a MultiLineRenderer and sets particle marks on it. SetPoints
 * walks along the path with a Way, which knows the line and the point to be written next; the exit
 * of a portal closes one line and begins another. Marks of bounces and hits are taken from a pool
 * and go back to it in Clear, while the marks of the start and the end are made once and moved.
 * OnLateUpdate stops those that are no longer needed.
 */
#include "presentation/aim/LineMeshAimLine.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "presentation/aim/MultiLineRenderer.h"
#include "puzzle/grid/GridUtils.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/playfield/TileObject.h"
#include <numbers>

using namespace engine;

namespace zarn {

static const ComponentType<LineMeshAimLine> TYPE;

namespace {

constexpr float SAME = 0.0001F;
// Where a path can end between the walls and below the top of the grid.
constexpr float FIELD_WIDTH = 6.9F;
// A path that ends short of what it touches goes on towards it, but not so far that the mark covers it.
constexpr float LONGEST_EXTENSION = 1.5F;
constexpr float GAP_BEFORE_TOUCHED = 0.2F;

bool AreSame(Vec2 a, Vec2 b) { return std::abs(a.x - b.x) < SAME && std::abs(a.y - b.y) < SAME; }

bool IsInField(Vec2 coord) { return coord.x > 0 && coord.x < FIELD_WIDTH && coord.y < 0; }

float ToDegrees(float y, float x) { return std::atan2(y, x) * 180 / std::numbers::pi_v<float>; }

// Paths come again and again, so a mark that already plays is only moved and turned, not started
// anew.
void Place(Particles& mark, Vec2 point, float degrees)
{
    if (!mark.IsPlaying())
        mark.Play();
    mark.GetObject().SetRotation(degrees);
    mark.GetObject().SetPosition(point);
}

// Its upper side looks away from the other point.
void PlaceAwayFrom(Particles& mark, Vec2 point, Vec2 refPoint)
{
    const Vec2 way = point - refPoint;
    // Zero degrees is straight up: a way of (0, 1) gives 0 and one of (1, 0) gives -90.
    Place(mark, point, ToDegrees(-way.x, way.y));
}

void StopIfThere(Particles* mark)
{
    if (mark && mark->IsPlaying())
        mark->Stop();
}

}

void LineMeshAimLine::Inject(Container& container) { container.Get(m_templates); }

void LineMeshAimLine::OnCreated()
{
    m_lineRenderer = GetObject().Get<MultiLineRenderer>();
    if (!m_lineRenderer)
        m_lineRenderer = &GetObject().Add<MultiLineRenderer>();
    // SetPoints goes through all MAX_LINES lines by index, so they have to be there from the
    // beginning, whether they are shown or not.
    m_lineRenderer->SetLines(std::vector<MultiLineRenderer::Line>(MAX_LINES, {3, m_width}));
    Clear();
}

void LineMeshAimLine::SetPoints(const ShotPath& path)
{
    Way way;
    bool isAfterStart = false;
    for (const PathPoint& point : path.GetPathPoints()) {
        // After the tenth portal way.line is 10 and there is no such line; another point would be
        // written past the end of the list.
        if (way.line >= MAX_LINES)
            break;
        // The mark at the start needs a direction, so it waits for the point that follows.
        if (isAfterStart)
            ShowStart(GetPoint(way, way.point - 1), point.coord);
        switch (point.pathEvent) {
        case PathEvent::Start:
        case PathEvent::Bounce:
        case PathEvent::ShotOutsideBounds:
        case PathEvent::EnterPortal:
        case PathEvent::Vanish:
        case PathEvent::Hit:
            AddPoint(way, point.coord);
            if (point.pathEvent == PathEvent::Bounce || (point.pathEvent == PathEvent::Hit && point.collisionObject))
                AddParticleEffect(point);
            break;
        case PathEvent::ExitPortal:
            BeginLine(way, point.coord);
            break;
        case PathEvent::End:
            EndLine(way, point.coord);
            break;
        case PathEvent::CollectItem:
            // Unlike a break this skips the two assignments below the switch, so the path goes on
            // as if the item were not there.
            continue;
        default:
            break;
        }
        isAfterStart = point.pathEvent == PathEvent::Start;
        // Set only after the switch, so that EndLine still sees what the point before the end has
        // touched.
        way.touched = point.collisionObject;
    }
    std::vector<MultiLineRenderer::Line>& lines = m_lineRenderer->GetLines();
    for (int i = 0; i < MAX_LINES; i++)
        lines[static_cast<std::size_t>(i)].SetEnabled(i <= way.line);
    m_shouldClearSpecialParticlesNextUpdate = false;
}

void LineMeshAimLine::AddPoint(Way& way, Vec2 coord)
{
    m_lineRenderer->GetLines()[static_cast<std::size_t>(way.line)].SetPosition(way.point++, coord);
}

Vec2 LineMeshAimLine::GetPoint(const Way& way, int index) const
{
    return m_lineRenderer->GetLines()[static_cast<std::size_t>(way.line)].GetPosition(index);
}

void LineMeshAimLine::BeginLine(Way& way, Vec2 coord)
{
    // The lines keep their points from path to path, so what is left of a longer one is cut off
    // here.
    m_lineRenderer->GetLines()[static_cast<std::size_t>(way.line)].SetSegmentCount(way.point);
    way.line++;
    way.point = 0;
    if (way.line < MAX_LINES)
        AddPoint(way, coord);
}

// Inside the field the line is drawn to the end and marked there. Outside it the end is not drawn,
// and the mark sits on the last point before, turned along the last piece. An end equal to the
// last point gets no mark, unless it lies in the field behind a floating collectible.
void LineMeshAimLine::EndLine(Way& way, Vec2 end)
{
    const Vec2 last = GetPoint(way, way.point - 1);
    const bool isSame = AreSame(end, last);
    const bool isBehindCollectible = way.touched && way.touched->GetTileObjectType() == TileObjectType::FloatingCollectible;
    if (isSame && !(IsInField(end) && isBehindCollectible)) {
        StopIfThere(m_midAirLineEndParticles);
    } else if (IsInField(end)) {
        if (way.touched) {
            const float toTouched = Distance(GridUtils::HexToCoord(way.touched->GetTilePos()), last);
            const float toEnd = Distance(end, last);
            // With the end at 3 and the touched tile at 4, the line goes on by 0.8 and stops 0.2
            // before the tile's centre. With the tile at 5 it would be 1.8, which is cut to 1.5.
            if (toTouched > toEnd)
                end += (end - last).GetNormalized() * std::min(toTouched - toEnd - GAP_BEFORE_TOUCHED, LONGEST_EXTENSION);
        }
        AddMidAirParticles(end, last);
        if (!AreSame(end, last))
            AddPoint(way, end);
    } else if (way.point > 1) {
        AddMidAirParticles(last, GetPoint(way, way.point - 2));
    } else {
        // The shot leaves the field without having touched anything.
        StopIfThere(m_midAirLineEndParticles);
    }
    m_lineRenderer->GetLines()[static_cast<std::size_t>(way.line)].SetSegmentCount(way.point);
}

Particles* LineMeshAimLine::CreateMark(const TemplateName& name) { return &m_templates->Create<Particles>(name, GetObject()); }

// Moving the mark from the pool to the active ones keeps OnLateUpdate from stopping it. A new one
// is made only when none waits.
void LineMeshAimLine::AddParticleEffect(const PathPoint& point)
{
    if (m_particlesPool.empty())
        m_particlesPool.push_back(CreateMark(m_lineEndParticleTemplate));
    m_activeParticles.push_back(m_particlesPool.back());
    m_particlesPool.pop_back();
    // A normal of (1, 0) gives 0 degrees and (0, 1) gives 90, so these marks are turned by their
    // right side, not by their upper side.
    Place(*m_activeParticles.back(), point.coord, ToDegrees(point.normal.y, point.normal.x));
}

void LineMeshAimLine::AddMidAirParticles(Vec2 point, Vec2 refPoint)
{
    if (!m_midAirLineEndParticles)
        m_midAirLineEndParticles = CreateMark(m_midAirLineEndParticleTemplate);
    // The mark grows more slowly than the line: a width of 0.25 gives a scale of 0.5, and four
    // times the width only doubles it.
    m_midAirLineEndParticles->GetObject().SetScale(std::sqrt(m_width));
    PlaceAwayFrom(*m_midAirLineEndParticles, point, refPoint);
}

void LineMeshAimLine::ShowStart(Vec2 point, Vec2 refPoint)
{
    if (!m_lineStartParticles)
        m_lineStartParticles = CreateMark(m_lineStartParticleTemplate);
    PlaceAwayFrom(*m_lineStartParticles, point, refPoint);
}

void LineMeshAimLine::OnLateUpdate()
{
    // Marks are stopped here and not in Clear, so that one which is taken out again within the
    // same frame plays on without a break.
    for (Particles* mark : m_particlesPool)
        StopIfThere(mark);
    if (m_shouldClearSpecialParticlesNextUpdate) {
        StopIfThere(m_midAirLineEndParticles);
        StopIfThere(m_lineStartParticles);
    }
    // SetPoints takes this back. Without a new path the marks of the start and the end stop at the
    // next late update.
    m_shouldClearSpecialParticlesNextUpdate = true;
}

// Has to come before the next path, or the bounce marks of the last one stay where they are. The
// marks of the start and the end are left to OnLateUpdate.
void LineMeshAimLine::Clear()
{
    for (MultiLineRenderer::Line& line : m_lineRenderer->GetLines())
        line.SetEnabled(false);
    m_particlesPool.insert(m_particlesPool.end(), m_activeParticles.begin(), m_activeParticles.end());
    m_activeParticles.clear();
}

void LineMeshAimLine::SetColor(const Color& value)
{
    m_lineRenderer->SetColor(value);
    if (m_lineStartParticles)
        m_lineStartParticles->SetColor(value);
}

void LineMeshAimLine::SetWidth(float width)
{
    m_width = width;
    for (MultiLineRenderer::Line& line : m_lineRenderer->GetLines())
        line.SetWidth(width);
}

}
