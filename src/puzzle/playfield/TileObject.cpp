/*
 * Carries an ordinary tile from setup to its end. The tile owns one circle, while GameCollision
 * keeps only a pointer to it, so both have to change together. Damage runs through LoseHealth into
 * Dispose, which changes the state first and tells the listeners last. Subclasses can replace
 * single steps of this way.
 */
#include "puzzle/playfield/TileObject.h"
#include "puzzle/playfield/GameCollision.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

TileObject::TileObject(Type type, IntVec2 pos, Modifiers modifier)
    : TileObject(type, pos, Directions::Right, 0, modifier)
{
}

TileObject::TileObject(Type type, IntVec2 pos, Directions direction, int health, Modifiers modifier)
    : m_tileObjectType(type)
    , m_previewTileObjectType(type)
    , m_direction(direction)
    , m_modifier(modifier)
    , m_tilePos(pos)
    , m_health(health)
    , m_maxHealth(health)
{
}

TileObject::~TileObject() = default;

void TileObject::SetupCollider(const GameGrid& grid) { SetupCircleCollider(grid, 1); }

void TileObject::SetupCircleCollider(const GameGrid& grid, float relativeRadius)
{
    // Destroys the circle that was there before, so GameCollision must not list the old one any
    // longer.
    m_collider = std::make_unique<CircleCollider>(this, grid.GetHexColliderSize() * relativeRadius, GridUtils::HexToCoord(m_tilePos));
}

std::vector<GameCollider*> TileObject::GetColliders() const
{
    if (!m_collider)
        return {};
    return {m_collider.get()};
}

void TileObject::ApplyMove(const GameGrid&)
{
    // The same circle is moved instead of made anew, so pointers to it stay good.
    if (m_collider)
        m_collider->SetPosition(GridUtils::HexToCoord(m_tilePos));
}

void TileObject::ApplyDamage(TileObject*, Playfield& playfield, int damage) { LoseHealth(playfield, damage, DisposeReasons::Damaged); }

void TileObject::LoseHealth(Playfield& playfield, int damage, DisposeReasons reasonAtTheEnd)
{
    if (m_health < 0 || m_isDisposed)
        return;
    // With health 2, a damage of 1 leaves 1 and is announced as Damaged; the next one reaches 0
    // and disposes. Health 0 falls to -1 and disposes at once.
    m_health -= damage;
    if (m_health <= 0)
        Dispose(playfield, reasonAtTheEnd);
    else
        playfield.GetEvents().Damaged(*this);
}

void TileObject::Dispose(Playfield& playfield, DisposeReasons reason)
{
    if (m_isDisposed)
        return;
    MarkDisposed(playfield, reason);
    playfield.GetEvents().Disposed(*this);
}

void TileObject::MarkDisposed(Playfield& playfield, DisposeReasons reason)
{
    // Reason and flag are set before the hook, so overrides of OnDisposed already see the object
    // as disposed.
    m_disposeReason = reason;
    m_isDisposed = true;
    OnDisposed(playfield);
}

void TileObject::OnDisposed(Playfield& playfield)
{
    if (!m_collider)
        return;
    // Has to leave the lists while it still exists, since they hold plain pointers.
    playfield.GetCollision().RemoveCollider(*m_collider);
    m_collider.reset();
}

void TileObject::Launch(Playfield& playfield, const ShotPath& path)
{
    m_isLaunchedBubble = true;
    m_objectCollidedWith = path.GetTileObjectCollidedWith();
    ShotLaunchReason reason = ShotLaunchReason::BubbleShotBasic;
    if (IsTripleShot(m_tileObjectType))
        reason = ShotLaunchReason::BubbleShotTriskaMain;
    // Checked last, so it wins over the triple shot when both apply.
    if (IsSecondaryType(m_tileObjectType))
        reason = ShotLaunchReason::BubbleShotBoosterSecondary;
    playfield.GetEvents().BubbleLaunched(*this, path, reason);
}

}
