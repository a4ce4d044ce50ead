#pragma once
#include "engine/core/Geometry.h"
#include "puzzle/tiles/TileObjectType.h"

namespace zarn {

class ShotPathResultCollection;
struct DebugVisualization;

// Turns an aim into the paths of one shot. All points are in the grid's own world.
class IShotPathCalculator {
public:
    virtual ~IShotPathCalculator() = default;

    // Where the catapult stands.
    virtual void SetShotSource(engine::Vec2 shotSource) = 0;
    // The visible part of the board. Nothing outside of it is hit, and no shot leaves it but at the bottom.
    virtual void SetClipWindow(const engine::Rect& clipWindow) = 0;

    virtual void CalculateShot(TileObjectType bubbleType, engine::Vec2 cursorPosition) = 0;
    // Empty when the aim was out of reach. Good until the next calculation.
    virtual const ShotPathResultCollection& GetOutput() const = 0;
    virtual void Reset() = 0;
    // The grid is about to change: nothing found for it may be used again.
    virtual void OnShotFired() = 0;

    // The last shot acts on what lies along its way, even if it ends nowhere.
    virtual bool CheckMultiple() const = 0;
    // The last shot explodes where it ends.
    virtual bool UseExplosionPattern() const = 0;
    // A short tap may fire, because the shot goes where the player touched.
    virtual bool AllowTapShotFiring() const = 0;
    virtual bool LastPathWasAssisted() const = 0;

    // For developers.
    virtual void SetAssistanceEnabled(bool isEnabled) = 0;
    virtual DebugVisualization& GetDebugVisualization() = 0;
};

}
