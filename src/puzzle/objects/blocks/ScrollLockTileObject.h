#pragma once
#include "puzzle/config/ObjectiveTypes.h"
#include "puzzle/playfield/TileObject.h"

namespace zarn {

class ScrollLockProgress;

// Marks the row at which the level stops to scroll until its goal is reached. Nothing ever hits it.
class ScrollLockTileObject : public TileObject {
public:
    // However much is cleared below it, the level scrolls no further than until the last of these stands above the catapult.
    static constexpr int ROWS_IN_SIGHT = 9;

    ScrollLockTileObject(Type type, IntVec2 pos, LockObjectiveType lockObjective);

    LockObjectiveType GetLockObjective() const { return m_lockObjective; }
    // Belongs to the level's rules; none for a lock without a goal.
    ScrollLockProgress* GetProgress() const { return m_progress; }
    void SetProgress(ScrollLockProgress* progress) { m_progress = progress; }

    void SetupCollider(const GameGrid&) override { }
    void ApplyDamage(TileObject*, Playfield&, int) override { }
    ScrollLockTileObject* AsScrollLock() override { return this; }

private:
    LockObjectiveType m_lockObjective;
    ScrollLockProgress* m_progress = nullptr;
};

}
