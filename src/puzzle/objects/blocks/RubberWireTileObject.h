#pragma once
#include "puzzle/playfield/GameCollider.h"
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// A post of a rubber band. Each post holds the band to the next one; a shot can snap it, and a post takes the bands on both sides along.
class RubberWireTileObject : public TileObject {
public:
    RubberWireTileObject(Type type, IntVec2 pos, int health, int groupId);

    // None for the last post.
    RubberWireTileObject* GetNext() const { return m_next; }
    // Snaps the band to the next post, and with it the one from the post before.
    void RemoveWire(Playfield& playfield);

    void SetupCollider(const GameGrid& grid) override;
    std::vector<GameCollider*> GetColliders() const override;
    void ApplyMove(const GameGrid& grid) override;

protected:
    void OnDisposed(Playfield& playfield) override;

private:
    void PlaceBand();
    void RemoveBand(Playfield& playfield);

    RubberWireTileObject* m_previous = nullptr;
    RubberWireTileObject* m_next = nullptr;
    std::unique_ptr<SegmentCollider> m_band;
};

}
