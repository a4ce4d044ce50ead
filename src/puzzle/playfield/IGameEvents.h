#pragma once
#include "engine/core/Describe.h"
#include "foundation/IntVec2.h"
#include "puzzle/tiles/TileObjectType.h"
#include <vector>

namespace zarn {

class ShotPath;
class TileObject;
struct Combo;

enum class ShotLaunchReason {
    BubbleShotBasic = 0,
    BubbleShotTriskaMain = 1,
    BubbleShotBoosterSecondary = 2,
    GrobShotBasic = 3,
    GrobShotHesk = 4,
    GrobShotDunmo = 5,
    GrobShotBrukk = 6,
    GrobShotKaldo = 7,
    GrobShotWistro = 8,
};
BOOST_DESCRIBE_ENUM(ShotLaunchReason, BubbleShotBasic, BubbleShotTriskaMain, BubbleShotBoosterSecondary, GrobShotBasic, GrobShotHesk, GrobShotDunmo,
    GrobShotBrukk, GrobShotKaldo, GrobShotWistro)

enum class MoveType {
    MoveLeft = 0,
    MoveRight = 1,
    RotateCW = 2,
    RotateCCW = 3,
};
BOOST_DESCRIBE_ENUM(MoveType, MoveLeft, MoveRight, RotateCW, RotateCCW)

// Everything that happens on the grid, told at the moment it happens. Who listens overrides what it needs.
class IGameEvents {
public:
    virtual ~IGameEvents() = default;

    virtual void Created(TileObject&) { }
    virtual void Activated(TileObject&) { }
    virtual void DeActivated(TileObject&) { }
    // Its dispose reason tells why.
    virtual void Disposed(TileObject&) { }
    // It lost health and goes on.
    virtual void Damaged(TileObject&) { }
    virtual void Relocated(TileObject& /*mover*/, TileObject& /*t*/, IntVec2 /*from*/, IntVec2 /*to*/) { }
    virtual void TurnStarted() { }
    virtual void TurnEnded() { }
    virtual void GameCompleted() { }
    virtual void GameFailed() { }
    virtual void BubbleLaunched(TileObject&, const ShotPath&, ShotLaunchReason) { }
    // A Grob's booster acts on these objects.
    virtual void BoosterLaunched(const std::vector<TileObject*>&, ShotLaunchReason) { }
    // A booster's tile was put on the grid without a flight.
    virtual void BoosterPlaced(TileObject&, ShotLaunchReason) { }
    virtual void MoverMoved(TileObject&, MoveType) { }
    virtual void ComboAchieved(const Combo&) { }
    // Only shown: the object keeps its type.
    virtual void Recolored(TileObject&, TileObjectType /*toType*/) { }
};

}
