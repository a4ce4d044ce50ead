#pragma once
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/playfield/TileObjectSet.h"
#include "puzzle/tiles/Modifiers.h"
#include "puzzle/turn/IMatchLogic.h"

namespace zarn {

class Playfield;
class ScrollLockProgress;

// What a turn does to the grid: bubbles fly, match and pop, explosives go off, things fall, scroll locks open. GameLogic says when.
class TurnResolution {
public:
    TurnResolution(Playfield& playfield, IMatchLogic& matchLogic);

    // Done to what the Tirlo's shots pass on their way.
    void SetDamagePerTirloShot(int damage) { m_damagePerTirloShot = damage; }

    // Puts the shot's bubbles on the grid, still to be sent off.
    std::vector<TileObject*> PlaceBubbles(const ShotPathResultCollection& shot, Modifiers modifier);
    void Begin() { m_updatesThisTurn = 0; }
    void SendOffBubbles();
    // The next pass takes all of its health.
    void Hammer(TileObject& target);
    // One pass; the first one also deals with all that lay on the shot's way. True when nothing stirs any more.
    bool Update(int shotIndex);
    // Drops what nothing holds, opens locks whose goals are met, and clears away what is gone.
    void End();

    // Lets the level move on to the lowest row that holds it.
    void UpdateLinesClearedCount();

private:
    struct LaunchedBubble {
        TileObject* tileObject = nullptr;
        const ShotPath* path = nullptr;
    };

    void UpdatePathObjects();
    void ApplyPathPoint(const PathPoint& point);
    void FindMatch(TileObject& placed);
    void ReportShot(int shotIndex);
    void DisposeMatch(IntVec2 center);
    void ApplyDamageEvents();
    bool UpdatePostCascade();
    bool RemoveDisconnectedAndFloatingObjects();
    void DisconnectRows(int startY, int endY);
    bool HasGoalInReach(const ScrollLockProgress& lock) const;
    // False when the lowest lock stays closed, or when there is none.
    bool OpenScrollLocks();

    Playfield& m_playfield;
    GameGrid& m_grid;
    IMatchLogic& m_matchLogic;
    int m_damagePerTirloShot = 1;

    // The paths of the turn's bubbles, kept because the next aim overwrites the calculator's.
    ShotPathResultCollection m_shot;
    std::vector<LaunchedBubble> m_launchedBubbles;
    std::vector<DamageEvent> m_damageEvents;
    TileObjectSet m_match;
    std::vector<TileObject*> m_fallingObjects;
    int m_updatesThisTurn = 0;
    // The lowest row with something that holds the level, and with anything at all.
    int m_highestLineY;
    int m_highestOccupiedY;
};

}
