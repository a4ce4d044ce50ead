#pragma once
#include "puzzle/turn/IGridView.h"

namespace zarn {

class Playfield;

// Stands in for the screen when a level is played without one.
class HeadlessGridView : public IGridView {
public:
    // The playfield needs a view before it exists, so the view learns about it afterwards.
    void SetPlayfield(const Playfield& playfield) { m_playfield = &playfield; }

    RowRange GetVisibleRows() const override;
    engine::Vec2 GetGlobalSpaceOffset() const override { return {}; }
    bool IsShown(const TileObject&) const override { return true; }
    void ActivateOrDeactivatePortalsWhereNeeded() override { }
    void CreateAllLines() override { }
    void OnHammered(TileObject&) override { }
    void OnCollectibleDropped(TileObject&) override { }
    void OnConveyorMoved() override { }
    void OnTirloBoosterLoaded() override { }

private:
    const Playfield* m_playfield = nullptr;
};

}
