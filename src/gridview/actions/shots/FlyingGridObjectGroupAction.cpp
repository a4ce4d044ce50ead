/*
 * Holds the common course of booster shots: windup, throw, flight, completion. OnStart lifts the
 * views and tells the character to act. Throw comes from his signal, from a subclass or from
 * Update after the longest windup, whichever is first, and from then on Update calls Fly until
 * that returns true. OnComplete takes the lift back and reports the shot as finished, so overrides
 * of OnStart and OnComplete have to call these.
 */
#include "gridview/actions/shots/FlyingGridObjectGroupAction.h"
#include "engine/scene/ClipPlayer.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/grobs/ChargingBoosterGrobVorrik.h"
#include <cmath>
#include <numbers>

using namespace engine;

namespace zarn {

// He lets go by then, even if his animation never comes to it.
static constexpr float LONGEST_WINDUP = ChargingBoosterGrobVorrik::VORRIK_TILE_THROW_ANIMATION_DELAY;

FlyingGridObjectGroupAction::FlyingGridObjectGroupAction(const Items& items, float flightTime)
    : GridObjectAction(nullptr)
{
    // Counts on the latest possible throw, since the real moment is not known yet.
    SetDuration(LONGEST_WINDUP + flightTime);
    for (TileObjectView* view : items)
        m_items.push_back({.view = view, .cell = view->GetObject().GetPosition(), .target = view->GetObject().GetWorldPosition()});
}

void FlyingGridObjectGroupAction::OnStart()
{
    SetLifted(true);
    GetGridView().Dispatch<GameSignals::TargetedCharacterAction>(CharacterViewEvent::BoosterFiring, 1);
}

// To be called before the base OnStart, which sets the character going; a signal that comes at
// once is then not missed.
void FlyingGridObjectGroupAction::ThrowWhenCharacterIsReady()
{
    m_characterTriggered = GetGridView().GetRuntime().GetSignals().Get<GameSignals::CharacterTriggered>().Listen([this] { Throw(); });
}

void FlyingGridObjectGroupAction::Throw()
{
    if (std::exchange(m_isThrown, true))
        return;
    m_thrownAt = m_elapsed;
    if (!m_items.empty())
        GetGridView().PostAudioEvent("sfx/boosters/booster_throw");
    ReportFired();
    OnThrown();
}

void FlyingGridObjectGroupAction::ReportFired()
{
    if (!std::exchange(m_isFired, true))
        GetGridView().Dispatch<GameSignals::GrobBoosterFired>();
}

void FlyingGridObjectGroupAction::Update(float seconds)
{
    m_elapsed += seconds;
    // The grid may climb before the last one has landed.
    for (Item& item : m_items)
        item.target = item.cell + GetGridView().GetGlobalSpaceOffset();
    // The targets are updated before this because OnThrown may measure the ways to them. A throw
    // forced here gets its first Fly in the same frame, with 0 seconds.
    if (m_elapsed >= LONGEST_WINDUP)
        Throw();
    if (m_isThrown && Fly(m_elapsed - m_thrownAt))
        Complete();
}

void FlyingGridObjectGroupAction::OnComplete()
{
    // A later signal of the character must not reach a finished action.
    m_characterTriggered = {};
    SetLifted(false);
    GetGridView().Dispatch<GameSignals::PlayerShotFinished>();
}

void FlyingGridObjectGroupAction::SetLifted(bool lifted)
{
    for (const Item& item : m_items)
        if (item.view)
            item.view->SetLifted(lifted);
}

void FlyingGridObjectGroupAction::ShowAt(const Item& item, Vec2 place)
{
    if (!item.view)
        return;
    item.view->GetObject().SetWorldPosition(place);
    item.view->GetObject().SetActive(true);
}

void FlyingGridObjectGroupAction::Settle(Item& item) const
{
    static const ClipName SETTLE("SETTLE");
    if (!item.view || std::exchange(item.hasSettled, true))
        return;
    GetGridView().PostAudioEvent("sfx/boosters/booster_land");
    if (ClipPlayer* animation = item.view->GetAnimation(); animation && animation->HasClip(SETTLE))
        animation->Play(SETTLE);
}

void FlyingGridObjectGroupAction::PointAlong(const Item& item, Vec2 direction)
{
    // atan2 gives 0 degrees for a direction to the right, while an item without rotation points
    // up. So (0, 1) gives 0 and (1, 0) gives -90.
    if (item.view)
        item.view->GetObject().SetRotation(std::atan2(direction.y, direction.x) * 180 / std::numbers::pi_v<float> - 90);
}

}
