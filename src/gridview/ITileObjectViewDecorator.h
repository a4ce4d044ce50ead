#pragma once
#include "foundation/IntVec2.h"
#include <memory>

namespace zarn {

class GridObjectAction;
class TileObjectView;

// Gives one kind of tile its special looks: a coat of ice, a character that moves. It stands as a component beside the view, or is added
// to it later, and overrides what it reacts to. Where nothing else is said, the view is the one that it decorates.
class ITileObjectViewDecorator {
public:
    virtual ~ITileObjectViewDecorator() = default;

    // All views that came with it stand on the grid.
    virtual void OnParentSpawned(TileObjectView&) { }
    // The view leaves the grid.
    virtual void OnParentDespawned(TileObjectView&) { }
    // A shot touched it, or it was set off.
    virtual void OnObjectHit(TileObjectView&) { }
    virtual void OnSpawnDamageEffect(TileObjectView&) { }
    virtual void OnSpawnDestroyEffect(TileObjectView&) { }
    // Nothing holds it any more: it falls.
    virtual void OnParentDisconnected(TileObjectView&) { }
    virtual void OnNeighbourDestroyed(TileObjectView& /*neighbor*/) { }
    virtual void OnNeighbourDamaged(TileObjectView& /*neighbor*/) { }
    virtual void OnStartRelocation(TileObjectView&, IntVec2 /*start*/, IntVec2 /*destination*/) { }
    virtual void OnEndRelocation(TileObjectView&) { }
    // The view shows its object in another state, or another object.
    virtual void Refresh(TileObjectView&) { }
    // Moves something from one cell to another in its own way; none leaves that to others.
    virtual std::unique_ptr<GridObjectAction> CreateRelocationAction(TileObjectView& /*target*/, IntVec2 /*from*/, IntVec2 /*to*/);
};

}
