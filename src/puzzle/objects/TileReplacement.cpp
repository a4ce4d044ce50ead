/*
 * Picks scattered cells for replacement tiles and completes the swap once the new objects exist.
 */
#include "puzzle/objects/TileReplacement.h"
#include "foundation/ListExtensions.h"
#include "puzzle/playfield/Playfield.h"
#include <algorithm>

namespace zarn::TileReplacement {

std::optional<IntVec2> PickCellApart(const std::vector<IntVec2>& cells, std::span<const IntVec2> taken, IGameRandom& random)
{
    if (cells.empty())
        return std::nullopt;
    // Drawn even if it goes unused, so the number of draws does not depend on how crowded the
    // cells are.
    const IntVec2 fallback = PickRandom(cells, random);
    std::vector<IntVec2> apart;
    std::ranges::copy_if(cells, std::back_inserter(apart),
        [taken](IntVec2 cell) { return std::ranges::all_of(taken, [cell](IntVec2 other) { return GridUtils::Distance(cell, other) > 1; }); });
    // With a single entry, the second draw can only return the fallback.
    if (apart.empty())
        apart.push_back(fallback);
    return PickRandom(apart, random);
}

void Finish(Playfield& playfield, std::span<TileObject* const> replaced, std::span<TileObject* const> created)
{
    for (TileObject* t : replaced)
        t->Dispose(playfield, DisposeReasons::Replaced);
    // The new objects join the collision only after the old ones, which stand in the same cells,
    // are disposed of.
    for (TileObject* t : created) {
        t->SetupCollider(playfield.GetGrid());
        for (GameCollider* collider : t->GetColliders())
            playfield.GetCollision().AddCollider(*collider);
    }
}

}
