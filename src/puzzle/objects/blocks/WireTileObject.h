#pragma once
#include "puzzle/playfield/GameCollider.h"
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// A post of a laser gate. The beams run from post to post and let bubbles of the gate's color through. A gate falls with its first post.
class WireTileObject : public TileObject {
public:
    WireTileObject(Type type, IntVec2 pos, int health, int groupId);

    void SetupCollider(const GameGrid& grid) override;
    std::vector<GameCollider*> GetColliders() const override;
    bool Filter(const GameCollider& collider, Type shot) const override;
    void ApplyMove(const GameGrid& grid) override;

protected:
    void OnDisposed(Playfield& playfield) override;

private:
    void PlaceBeams(const GameGrid& grid);

    // All beams of the gate, kept by its first post.
    std::unique_ptr<SegmentCollider> m_beams;
};

}
