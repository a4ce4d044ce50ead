/*
 * Moves a bubble along a finished shot path and shows what happens at each point when the bubble
 * reaches it. The constructor turns lengths into shares of the flight, Update turns elapsed time
 * into such a share, and EvalPath places the bubble between the last fired point and the next.
 * m_fired ties them together: it is the index of the next point, and the one just fired lies at
 * m_fired - 1. When the flight time is over, the events that are left fire together before the
 * action completes.
 */
#include "gridview/actions/shots/BubbleShotAction.h"
#include "engine/scene/ClipPlayer.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "gridview/wires/RubberWireRendering.h"
#include "presentation/effects/GameFxPools.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/config/ZarnScoringConfig.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

constexpr float UNITS_PER_SECOND = 25;
// However far apart two portals are.
constexpr float UNITS_BETWEEN_PORTALS = 5;
constexpr float RUBBER_SECONDS = 0.5F;
// A bubble that leaves through the lower edge bursts where nobody sees it.
constexpr float UNITS_BELOW_WINDOW = 1.5F;

int GetEventScore(PathEvent event, const ZarnScoringConfig& scoring)
{
    if (event == PathEvent::Bounce)
        return scoring.scorePerBounce;
    return event == PathEvent::EnterPortal ? scoring.scorePerPortalActivation : 0;
}

// The object hit directly wins; the indirect one counts only without it.
TileObject* GetTouched(const PathPoint& point) { return point.collisionObject ? point.collisionObject : point.indirectCollisionObject; }

TileObjectView* GetViewOf(const TileObject* t) { return t ? GridView::GetView(*t) : nullptr; }

}

BubbleShotAction::BubbleShotAction(TileObjectView& view, const ShotPath& path, const ZarnScoringConfig& scoring, ShotLaunchReason reason)
    : GridObjectAction(&view)
    , m_reason(reason)
{
    float length = 0;
    for (PathPoint point : path.GetPathPoints()) {
        // The end moves on in the direction of the two points before it, so there must be two. If
        // they are (0, 4) and (0, 1), an end at (0, 1) moves to (0, -0.5).
        if (point.pathEvent == PathEvent::End && path.IsOutsideBounds() && m_path.size() > 1)
            point.coord += (m_path.back().point.coord - m_path[m_path.size() - 2].point.coord).GetNormalized() * UNITS_BELOW_WINDOW;
        // Until the loop below, time holds the length so far. Points at 0, 10 and 25 units become
        // 0, 0.4 and 1, and the flight takes 25 / 25 = 1 second.
        if (!m_path.empty())
            length += point.pathEvent == PathEvent::ExitPortal ? UNITS_BETWEEN_PORTALS : Distance(m_path.back().point.coord, point.coord);
        m_path.push_back({.point = point, .eventScore = GetEventScore(point.pathEvent, scoring), .time = length});
    }
    // A path of length 0 keeps its times at 0 instead of dividing by it, and the first Update ends
    // the flight.
    if (length > 0)
        for (PathActionPoint& point : m_path)
            point.time /= length;
    SetFlightTime(length / UNITS_PER_SECOND);
}

// The times in the path are shares, so another flight time changes the speed but neither the
// places nor the order of events.
void BubbleShotAction::SetFlightTime(float seconds)
{
    m_flightTime = seconds;
    SetDuration(seconds);
}

void BubbleShotAction::OnStart()
{
    // The first point has time 0, so its event fires here already. The bubble is placed before it
    // is switched on, so that it is not seen elsewhere.
    ShowAt(EvalPath(0));
    if (TileObjectView* view = GetView())
        view->GetObject().SetActive(true);
}

void BubbleShotAction::Update(float seconds)
{
    m_elapsed += seconds;
    // Passing this test means that the flight time is above 0, which the division needs.
    if (m_elapsed < m_flightTime)
        return ShowAt(EvalPath(m_elapsed / m_flightTime));
    // A bubble that goes into a portal at the very end comes out of it too.
    while (m_fired < m_path.size())
        FireNextEvent();
    if (!m_path.empty())
        ShowAt(m_path.back().point.coord);
    Complete();
}

void BubbleShotAction::OnComplete()
{
    // Three bubbles are one shot.
    if (m_reason != ShotLaunchReason::BubbleShotBoosterSecondary)
        GetGridView().Dispatch<GameSignals::PlayerShotFinished>();
}

void BubbleShotAction::ShowAt(Vec2 place)
{
    if (TileObjectView* view = GetView())
        view->GetObject().SetPosition(place);
}

Vec2 BubbleShotAction::EvalPath(float time)
{
    if (m_path.empty())
        return {};
    // When a long frame passes two points, only the first fires now. The share below is then
    // clamped to 1, and the bubble waits at the second point until the next call fires it.
    if (m_fired < m_path.size() && time >= m_path[m_fired].time)
        FireNextEvent();
    if (m_fired == 0 || m_fired == m_path.size())
        return m_fired == 0 ? m_path.front().point.coord : m_path.back().point.coord;
    const PathActionPoint& from = m_path[m_fired - 1];
    const PathActionPoint& to = m_path[m_fired];
    // Between times 0.4 and 1, a time of 0.7 gives 0.5. Two points at one place have equal times,
    // and 1 avoids a division by zero.
    const float way = to.time > from.time ? (time - from.time) / (to.time - from.time) : 1;
    return Lerp(from.point.coord, to.point.coord, std::clamp(way, 0.0F, 1.0F));
}

// The index rises before the event runs, and ShowEventScore relies on that.
void BubbleShotAction::FireNextEvent() { FirePathEvent(m_path[m_fired++].point); }

// Kinds of event without a case, such as End, show nothing here; an override can add to them after
// calling this.
void BubbleShotAction::FirePathEvent(const PathPoint& point)
{
    TileObjectView* view = GetViewOf(point.collisionObject);
    switch (point.pathEvent) {
    case PathEvent::Bounce:
    case PathEvent::Vanish:
        return HitSurface(point);
    case PathEvent::EnterPortal:
    case PathEvent::ExitPortal:
        return GoThroughPortal(point, point.pathEvent == PathEvent::EnterPortal);
    case PathEvent::DealDamagePassing:
        if (view)
            view->SpawnDamageEffect(TileObjectView::DestroyEffectStyle::Electric);
        return;
    case PathEvent::CollectItem:
        if (view) {
            view->SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::Collected);
            view->GetObject().SetActive(false);
        }
        return;
    case PathEvent::SnapRubberWire:
        if (auto* wire = view ? view->GetObject().Get<RubberWireRendering>() : nullptr)
            wire->OnParentDisconnected(*view);
        return;
    default:
        return;
    }
}

// Wires react to a bounce and to a vanish, rubber and the bounce sound only to a bounce. So a
// bubble that vanishes at anything but a wire shows nothing here. A view exists only if something
// was touched, which is why view is tested before touched is read.
void BubbleShotAction::HitSurface(const PathPoint& point)
{
    const TileObject* touched = GetTouched(point);
    TileObjectView* view = GetViewOf(touched);
    if (view && IsWireType(touched->GetTileObjectType()))
        view->OnHit();
    else if (point.pathEvent == PathEvent::Bounce && view && IsRubberTile(touched->GetTileObjectType()))
        BounceRubber(*view);
    else if (point.pathEvent == PathEvent::Bounce)
        GetGridView().PostAudioEvent("sfx/gameplay/bubble_bounce");
}

void BubbleShotAction::BounceRubber(TileObjectView& rubber)
{
    rubber.ChangeSize(rubber.GetNormalScale() * 2, {.seconds = RUBBER_SECONDS, .easing = Easing::Curve, .curve = rubber.GetConfig().curve1});
    if (const TileObjectView* bubble = GetView())
        ShowEventScore(bubble->GetObject().GetWorldPosition());
    GetGridView().PostAudioEvent("sfx/materials/rubber_hit");
}

void BubbleShotAction::GoThroughPortal(const PathPoint& point, bool isEntering)
{
    // The bubble stays hidden until the exit event. The fixed 5 units between the portals take 0.2
    // seconds at 25 units a second.
    if (TileObjectView* bubble = GetView())
        bubble->GetObject().SetActive(!isEntering);
    GetGridView().PostAudioEvent(isEntering ? "sfx/gameplay/portal_enter" : "sfx/gameplay/portal_exit");
    const TileObjectView* portal = GetViewOf(point.collisionObject);
    if (!portal)
        return;
    if (ClipPlayer* animation = portal->GetAnimation(); animation && !portal->GetConfig().hitAnimationName.IsEmpty()) {
        animation->Play(portal->GetConfig().hitAnimationName);
    }
    // Only the entrance shows points, so a pair of portals counts once.
    if (isEntering)
        ShowEventScore(portal->GetObject().GetWorldPosition());
}

void BubbleShotAction::ShowEventScore(Vec2 place) const
{
    // Valid only while an event is being fired, when m_fired is at least 1.
    const int score = m_path[m_fired - 1].eventScore;
    GetGridView().GetFxPools().SpawnScoreSprite(score, place);
}

}
