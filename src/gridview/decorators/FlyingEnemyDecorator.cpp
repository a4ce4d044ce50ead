/*
 * Wraps a move in take-off, flight loop and landing, with a second set of clips once the enemy is
 * hurt, and supplies the action that carries it.
 */
#include "gridview/decorators/FlyingEnemyDecorator.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "gridview/actions/EnemyFlyAction.h"

using namespace engine;

namespace zarn {

static const ComponentType<FlyingEnemyDecorator> TYPE;

void FlyingEnemyDecorator::OnStartRelocation(TileObjectView&, IntVec2, IntVec2)
{
    PlayOneShot(IsHurt() ? m_beginFlyingAnimationHit : m_beginFlyingAnimation, IsHurt() ? m_flyingAnimationHit : m_flyingAnimation);
}

void FlyingEnemyDecorator::OnEndRelocation(TileObjectView&)
{
    // The idle is chosen afresh, because the take-off has left the flight loop in m_lastIdle.
    PlayOneShot(IsHurt() ? m_endFlyingAnimationHit : m_endFlyingAnimation, GetIdleAnimation());
}

std::unique_ptr<GridObjectAction> FlyingEnemyDecorator::CreateRelocationAction(TileObjectView& target, IntVec2 from, IntVec2 to)
{
    return std::make_unique<EnemyFlyAction>(target, from, to);
}

}
