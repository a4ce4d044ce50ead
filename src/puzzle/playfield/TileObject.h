#pragma once
#include "engine/core/Object.h"
#include "foundation/IntVec2.h"
#include "puzzle/grid/Directions.h"
#include "puzzle/tiles/DisposeReasons.h"
#include "puzzle/tiles/Modifiers.h"
#include "puzzle/tiles/TileObjectType.h"
#include <memory>
#include <vector>

namespace zarn {

class CircleCollider;
class GameCollider;
class GameGrid;
class IExplodingTileObject;
class MoverTileObject;
class MovingEnemyTileObject;
class Playfield;
class ScrollLockTileObject;
class ShotPath;
class TileObjectGroup;

// One thing on the grid: a bubble, a blocker, a post of a gate, an enemy. It keeps the state that the rules need and reacts to what
// happens to it; subclasses change how. The grid owns it until the level ends, so it may be read long after it left play.
class TileObject {
public:
    using Type = TileObjectType;
    using Class = TileObjectClass;
    using Group = TileObjectGroup;
    using Directions = zarn::Directions;
    using Modifiers = zarn::Modifiers;
    using DisposeReasons = zarn::DisposeReasons;

    static constexpr int BubbleColorCount = 6;
    static constexpr int NO_LOCK = -1;

    // Without health the first damage disposes it; with a negative health nothing ever damages it.
    TileObject(Type type, IntVec2 pos, Modifiers modifier = Modifiers::None);
    TileObject(Type type, IntVec2 pos, Directions direction, int health, Modifiers modifier = Modifiers::None);
    TileObject(const TileObject&) = delete;
    TileObject& operator=(const TileObject&) = delete;
    virtual ~TileObject();

    // Hooks, in the order in which they run.

    // Once, when all objects of the level are on the grid.
    virtual void Setup(Playfield&) { }
    // Makes the colliders for the present cell, anew if need be.
    virtual void SetupCollider(const GameGrid& grid);
    virtual std::vector<GameCollider*> GetColliders() const;
    // Whether that type of shot passes this collider as if it were not there.
    virtual bool Filter(const GameCollider&, Type /*shot*/) const { return false; }
    // The grid has put it into another cell.
    virtual void ApplyMove(const GameGrid& grid);
    // The source may be missing.
    virtual void ApplyDamage(TileObject* source, Playfield& playfield, int damage);
    // Takes it out of play, once; a second call changes nothing.
    virtual void Dispose(Playfield& playfield, DisposeReasons reason);
    // In every pass of a turn, as long as it is in play. True when it did something, so that another pass is due.
    virtual bool UpdatePostCascade(Playfield&) { return false; }

    // What the grid lists separately; none for all other objects.
    virtual IExplodingTileObject* AsExploding() { return nullptr; }
    virtual MoverTileObject* AsMover() { return nullptr; }
    virtual MovingEnemyTileObject* AsMovingEnemy() { return nullptr; }
    virtual ScrollLockTileObject* AsScrollLock() { return nullptr; }

    Type GetTileObjectType() const { return m_tileObjectType; }
    // What a shot's preview shows it as.
    Type GetPreviewTileObjectType() const { return m_previewTileObjectType; }
    void SetPreviewTileObjectType(Type type) { m_previewTileObjectType = type; }
    void ResetPreviewType() { m_previewTileObjectType = m_tileObjectType; }
    // The kind within a type, such as the side to which a wheel turns.
    int GetVariant() const { return m_variant; }
    void SetVariant(int variant) { m_variant = variant; }
    // A conveyor consists of two ends and the pieces of its belt.
    bool IsConveyorPortalEndPoint() const { return m_tileObjectType == Type::ConveyorPortal && m_variant == 0; }
    bool IsConveyorPosition() const { return m_tileObjectType == Type::ConveyorPortal && m_variant == 1; }
    Modifiers GetModifier() const { return m_modifier; }
    Directions GetDirection() const { return m_direction; }

    IntVec2 GetTilePos() const { return m_tilePos; }
    int GetTileX() const { return m_tilePos.x; }
    int GetTileY() const { return m_tilePos.y; }
    // Changes nothing on the grid, which has to be told (GameGrid::ApplyPositionChange).
    void SetTilePos(IntVec2 pos) { m_tilePos = pos; }
    // It hangs over its cell, which may hold something else.
    bool IsFloatingOverGrid() const { return m_isFloatingOverGrid; }
    void SetFloatingOverGrid(bool isFloating) { m_isFloatingOverGrid = isFloating; }

    bool IsAlive() const { return !IsDisposed(); }
    bool IsDisposed() const { return m_isDisposed; }
    DisposeReasons GetDisposeReason() const { return m_disposeReason; }
    int GetHealth() const { return m_health; }
    int GetMaxHealth() const { return m_maxHealth; }
    // Portals and conveyors can be switched off.
    bool IsActive() const { return m_active; }
    virtual void SetActive(Playfield&, bool isActive) { m_active = isActive; }

    // Groups join the cells of large blockers, the posts of a gate, portals of one color, the pieces of a conveyor. 0: no group.
    int GetGroupId() const { return m_groupId; }
    void SetGroupId(int groupId) { m_groupId = groupId; }
    bool IsGrouped() const { return m_groupId != 0; }
    int GetIndexInGroup() const { return m_indexInGroup; }
    // What carries it around.
    MoverTileObject* GetHostMover() const { return m_hostMover; }
    void SetHostMover(MoverTileObject* mover) { m_hostMover = mover; }
    // The scroll lock whose goal it counts for.
    int GetLockId() const { return m_lockId; }
    void SetLockId(int lockId) { m_lockId = lockId; }
    bool IsLockGoal() const { return m_lockId != NO_LOCK; }

    // Sends a bubble that was just placed along its path. It remembers what it hit until the match is resolved.
    void Launch(Playfield& playfield, const ShotPath& path);
    bool IsLaunchedBubble() const { return m_isLaunchedBubble; }
    TileObject* GetObjectCollidedWith() const { return m_objectCollidedWith; }
    void ForgetObjectCollidedWith() { m_objectCollidedWith = nullptr; }

    // Left by the rules for the view: how many steps after the hit it reacts, and what its end was worth.
    int GetDistanceFromDamageSource() const { return m_distanceFromDamageSource; }
    void SetDistanceFromDamageSource(int distance) { m_distanceFromDamageSource = distance; }
    int GetScore() const { return m_score; }
    void SetScore(int score) { m_score = score; }
    int GetTirloBoosterIncrease() const { return m_tirloBoosterIncrease; }
    void AddTirloBoosterIncrease() { m_tirloBoosterIncrease++; }
    int GetGrobBoosterIncrease() const { return m_grobBoosterIncrease; }
    void AddGrobBoosterIncrease() { m_grobBoosterIncrease++; }
    // The view object that shows it, none without a screen.
    engine::Object* GetView() const { return m_view.Get(); }
    void SetView(engine::Ref<engine::Object> view) { m_view = view; }

protected:
    // Takes its colliders out of the level; called once, by Dispose.
    virtual void OnDisposed(Playfield& playfield);

    // For subclasses that end differently: the first half of Dispose, without telling anybody.
    void MarkDisposed(Playfield& playfield, DisposeReasons reason);
    void SetHealth(int health) { m_health = health; }
    // What damage does to an ordinary tile; without any health left it leaves for that reason.
    void LoseHealth(Playfield& playfield, int damage, DisposeReasons reasonAtTheEnd);
    // The circle of an ordinary tile, times the factor.
    void SetupCircleCollider(const GameGrid& grid, float relativeRadius);

private:
    friend class GameGrid;
    friend class TileObjectGroup;
    friend class TileObjectSet;
    static constexpr int NOT_ON_GRID = -1;

    Type m_tileObjectType;
    Type m_previewTileObjectType;
    Directions m_direction = Directions::Right;
    Modifiers m_modifier;
    IntVec2 m_tilePos;
    int m_variant = 0;
    int m_health = 0;
    int m_maxHealth = 0;
    int m_groupId = 0;
    int m_indexInGroup = 0;
    int m_lockId = NO_LOCK;
    // Counts the objects of a grid, so that sets of them need no search.
    int m_id = NOT_ON_GRID;
    bool m_isDisposed = false;
    bool m_active = true;
    bool m_isFloatingOverGrid = false;
    bool m_isLaunchedBubble = false;
    DisposeReasons m_disposeReason = DisposeReasons::None;
    MoverTileObject* m_hostMover = nullptr;
    TileObject* m_objectCollidedWith = nullptr;
    std::unique_ptr<CircleCollider> m_collider;

    int m_distanceFromDamageSource = 0;
    int m_score = 0;
    int m_tirloBoosterIncrease = 0;
    int m_grobBoosterIncrease = 0;
    engine::Ref<engine::Object> m_view;
};

}
