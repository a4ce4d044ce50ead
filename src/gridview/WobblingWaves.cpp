/*
 * Picks the tiles that feel a blow and tells their views how to swing. Both public methods give
 * each tile a distance, and WobbleTile turns it into strength, duration and delay.
 */
#include "gridview/WobblingWaves.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/playfield/TileObjectSet.h"

using namespace engine;

namespace zarn {

void WobblingWaves::GoThroughAir(IntVec2 from, const Push& push) const
{
    for (const IntVec2 cell : GridUtils::GetHexesInRadius(from, push.wave.maxDistance))
        if (cell != from)
            WobbleTile(m_grid.GetTileObjectAtPosition(cell), from, GridUtils::Distance(cell, from), push);
}

void WobblingWaves::GoThroughContacts(IntVec2 from, const Push& push) const
{
    // Each tile joins once, at its shortest way, so circles of neighbors come to an end.
    TileObjectSet reached;
    std::vector<const TileObject*> ring;
    const auto spreadFrom = [&](IntVec2 cell) {
        for (TileObject* neighbor : m_grid.GetAllNeighbours(cell))
            if (reached.Add(*neighbor))
                ring.push_back(neighbor);
    };
    spreadFrom(from);
    for (int distance = 1; distance <= push.wave.maxDistance && !ring.empty(); distance++) {
        // The ring is emptied first, so spreadFrom can collect the next one while this one is
        // walked.
        for (const TileObject* t : std::exchange(ring, {})) {
            WobbleTile(t, from, distance, push);
            if (const TileObjectView* view = GridView::GetView(*t); view && view->PassesWobble())
                spreadFrom(t->GetTilePos());
        }
    }
}

void WobblingWaves::WobbleTile(const TileObject* t, IntVec2 from, int distance, const Push& push) const
{
    TileObjectView* view = t ? GridView::GetView(*t) : nullptr;
    // What was hit itself has nowhere to swing.
    if (!view || !view->CanWobble() || t->GetTilePos() == from)
        return;
    const WobblingWaveConfig& wave = push.wave;
    // The nearest tiles get 0; with a maximum of 7, distance 4 gives 3/7.
    const float way = static_cast<float>(distance - 1) / static_cast<float>(wave.maxDistance);
    const Vec2 outwards = GridUtils::HexToCoord(t->GetTilePos()) - GridUtils::HexToCoord(from);
    // Dividing by the length leaves only the direction. It cannot be zero, since a tile in the
    // cell of the blow has returned above.
    view->Wobble({.direction = outwards / Distance({}, outwards),
        .cycles = wave.cycles,
        .strength = (wave.wobbleStrength + wave.extraStrengthMax * push.extraPower) * m_config.wobbleStrengthByDistance.At(way),
        .duration = (wave.wobbleDurationFactor + wave.extraDurationFactorMax * push.extraPower) * m_config.wobbleDurationByDistance.At(way),
        .startDelay = way * wave.delayFactor + push.delay,
        .scaleFactor = wave.wobbleScaleFactor});
}

}
