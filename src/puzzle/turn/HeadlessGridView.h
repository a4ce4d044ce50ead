#pragma once
#include "engine/core/Signal.h"
#include "puzzle/playfield/IGameEvents.h"
#include "puzzle/playfield/IGridView.h"

namespace zarn {

class GameLogic;
class Playfield;

// Stands in for the screen when a level is played without one.
class HeadlessGridView : public IGridView, private IGameEvents {
public:
    // The playfield needs a view before it exists, so the view learns about it afterwards.
    void SetPlayfield(const Playfield& playfield) { m_playfield = &playfield; }
    // Once a level is set up: does at once what the rules wait for. Listens to the level's events for as long as there are any.
    void Show(GameLogic& logic);

    RowRange GetVisibleRows() const override;
    engine::Vec2 GetGlobalSpaceOffset() const override { return {}; }
    bool IsShown(const TileObject&) const override { return true; }
    void ActivateOrDeactivatePortalsWhereNeeded() override { }
    void CreateAllLines() override { }
    void OnHammered(TileObject&) override { }
    void OnCollectibleDropped(TileObject&) override { }
    void OnConveyorMoved() override { }
    void OnConveyorTeleported(ConveyorPortalTileObject&) override { }
    void OnTirloBoosterLoaded() override { }

private:
    void TurnEnded() override;

    const Playfield* m_playfield = nullptr;
    GameLogic* m_logic = nullptr;
    engine::Connection m_hammerTriggered;
};

}
