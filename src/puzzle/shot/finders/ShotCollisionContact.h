#pragma once
#include "puzzle/playfield/ShotPath.h"

namespace zarn {

class GameCollider;

// What a shot meets, and what that means for it.
struct ShotCollisionContact {
    // The bubble's center.
    engine::Vec2 hitPosition = {};
    engine::Vec2 normal = {};
    engine::Vec2 contactPos = {};
    const GameCollider* collider = nullptr;
    TileObject* tileObjectCollidedWith = nullptr;
    // The post of the band or beam that was touched.
    TileObject* tileObjectIndirectlyAffected = nullptr;
    PathEvent pathEvent = PathEvent::Nothing;
    // It throws the shot back.
    bool wasBounce = false;

    PathPoint ToPathPoint(PathEvent event) const { return {hitPosition, normal, event, tileObjectCollidedWith, tileObjectIndirectlyAffected}; }
};

}
