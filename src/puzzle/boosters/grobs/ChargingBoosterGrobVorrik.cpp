/*
 * Asks for a choice among the Grobs' boosters instead of acting on the grid itself.
 */
#include "puzzle/boosters/grobs/ChargingBoosterGrobVorrik.h"
#include "engine/core/SignalHub.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

// One living basic bubble in reach is enough, and the search stops there. It draws no random
// numbers.
bool ChargingBoosterGrobVorrik::CanShoot(Playfield& playfield)
{
    const GameGrid& grid = playfield.GetGrid();
    const RowRange rows = FindRowsInReach(playfield);
    for (int y = rows.first; y <= rows.last; y++)
        for (int x = 0; x < grid.GetRowWidth(y); x++)
            if (const TileObject* t = grid.GetTileObjectAtPosition({x, y}); t && t->IsAlive() && IsBasicBubble(t->GetTileObjectType()))
                return true;
    return false;
}

void ChargingBoosterGrobVorrik::ExecuteShot(Playfield& playfield)
{
    engine::SignalHub& signals = playfield.GetSignals();
    // The callback ignores which character was chosen and only reports the activation. It holds
    // the hub by reference, so the hub has to live until the choice is made.
    signals.Get<GameSignals::GrobBoosterSelectionRequested>().Dispatch(
        [&signals](CharacterType) { signals.Get<GameSignals::VorrikGrobBoosterActivated>().Dispatch(); });
}

}
