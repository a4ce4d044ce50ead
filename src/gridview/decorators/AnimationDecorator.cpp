/*
 * Chooses which clip a tile plays, and which idle follows it, when the tile wakes, is hit, moves
 * or is destroyed. The handlers play their clips through PlayOneShot, which also keeps the idle's
 * name in m_lastIdle, so that a later move can return to it. OnStarted sets the sleeping idle, and
 * the first of two signals wakes the tile. Hits raise m_hitCount, which from then on selects the
 * hurt idles and moves.
 */
#include "gridview/decorators/AnimationDecorator.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "gridview/GridViewSignals.h"
#include "gridview/TileObjectView.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/objects/movers/OneTileMovingEnemyTileObject.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<AnimationDecorator> TYPE;

namespace {

std::optional<Directions> GetMoveDirection(const TileObjectView& view, IntVec2 start, IntVec2 destination)
{
    if (const auto* enemy = dynamic_cast<const OneTileMovingEnemyTileObject*>(view.GetTileObject()))
        return enemy->GetMoveDirection();
    return GridUtils::NeighbourToDirection(start, destination);
}

}

void AnimationDecorator::OnStarted()
{
    SignalHub& signals = GetRuntime().GetSignals();
    m_gameStarted = signals.Get<GameSignals::GameStarted>().Listen([this] { WakeUp(); });
    m_scrollEnded = signals.Get<GameSignals::GridViewScrollEnded>().Listen([this] { WakeUp(); });
    PlayOneShot({}, m_idleOff);
}

void AnimationDecorator::WakeUp()
{
    // Whichever signal comes first drops both connections, so the welcome plays only once.
    m_gameStarted.Disconnect();
    m_scrollEnded.Disconnect();
    PlayOneShot(m_welcome, m_idleOn);
}

void AnimationDecorator::PlayOneShot(ClipName animation, ClipName idleAfter)
{
    m_lastIdle = idleAfter;
    if (!animation.IsEmpty())
        m_animation->Play(animation);
    if (idleAfter.IsEmpty())
        return;
    if (animation.IsEmpty())
        m_animation->Play(idleAfter);
    else
        m_animation->ThenPlay(idleAfter);
}

ClipName AnimationDecorator::GetIdleAnimation() const
{
    // With two looks, the first hit takes index 0, the second and third both take index 1. IsHurt
    // rules out a count of 0, where the subtraction would wrap round.
    return IsHurt() && !m_hitIdle.empty() ? m_hitIdle[std::min(static_cast<std::size_t>(m_hitCount), m_hitIdle.size()) - 1] : m_idleOn;
}

void AnimationDecorator::OnSpawnDamageEffect(TileObjectView&)
{
    // Without looks for it, nothing remembers a hit.
    if (!m_hitIdle.empty())
        m_hitCount++;
    // Without hurt looks the old idle returns, so a tile that is hit in its sleep sleeps on.
    PlayOneShot(m_hitAnim, m_hitIdle.empty() ? m_lastIdle : GetIdleAnimation());
    if (m_hitParticles)
        m_hitParticles->Play();
}

void AnimationDecorator::OnSpawnDestroyEffect(TileObjectView& view)
{
    PlayOneShot(m_destroy, m_destroy);
    if (m_destroyParticles && view.GetTileObject() && view.GetTileObject()->GetDisposeReason() == DisposeReasons::Damaged)
        m_destroyParticles->Play();
}

void AnimationDecorator::OnStartRelocation(TileObjectView& view, IntVec2 start, IntVec2 destination)
{
    // A move does not cut a hit short.
    if (!m_hitAnim.IsEmpty() && m_animation->GetClip() == m_hitAnim)
        return;
    const std::optional<Directions> direction = GetMoveDirection(view, start, destination);
    // No direction becomes an index past the end, so the check below sends it to the fly
    // animation, just like a direction that has no entry.
    const std::size_t index = direction ? static_cast<std::size_t>(*direction) : m_moveAnimations.size();
    if (index >= m_moveAnimations.size())
        return PlayOneShot(m_flyAnimation, m_lastIdle);
    const bool isLimping = IsHurt() && index < m_hitMoveAnimations.size() && !m_hitMoveAnimations[index].IsEmpty();
    const ClipName move = isLimping ? m_hitMoveAnimations[index] : m_moveAnimations[index];
    if (!move.IsEmpty())
        PlayOneShot(move, m_lastIdle);
}

}
