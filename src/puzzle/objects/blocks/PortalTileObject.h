#pragma once
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// Shots that fly into it come out of another portal of its group. Nothing damages it, but it does not stay behind alone.
class PortalTileObject : public TileObject {
public:
    PortalTileObject(Type type, IntVec2 pos, int health, int groupId);

    // Closed, it is not there for shots.
    bool Filter(const GameCollider&, Type) const override { return !IsActive(); }
    void ApplyDamage(TileObject*, Playfield&, int) override { }
    void SetActive(Playfield& playfield, bool isActive) override;

protected:
    void OnDisposed(Playfield& playfield) override;
};

}
