/*
 * Picks cells for a Grob's throw and puts new tiles in place of the old ones. FindTargets chooses
 * a cell per shot, going from the preferred types to the fallback ones, before ExecuteShot changes
 * anything on the grid. ExecuteShot then creates the tiles, announces them and leaves the old ones
 * to DisposeReplacedTiles, which derived classes override to change what happens on landing.
 */
#include "puzzle/boosters/grobs/ChargingBoosterThrowingGrob.h"
#include "puzzle/objects/TileReplacement.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/IExplodingTileObject.h"
#include <algorithm>

namespace zarn {

namespace {

constexpr BoosterPositioning WHOLE_WINDOW = BoosterPositioning::Top | BoosterPositioning::Middle | BoosterPositioning::Bottom;

// Of the rows in reach, from the top.
BoosterPositioning GetBand(int row)
{
    // Eleven rows split into 4, 4 and 3. With fewer in reach the lower bands shrink first: six
    // rows give a top of 4, a middle of 2 and no bottom.
    if (row < 4)
        return BoosterPositioning::Top;
    return row < 8 ? BoosterPositioning::Middle : BoosterPositioning::Bottom;
}

template <class T> bool Contains(const std::vector<T>& list, const T& value) { return std::ranges::find(list, value) != list.end(); }

}

ChargingBoosterThrowingGrob::ChargingBoosterThrowingGrob(const ChargingBoosterConfig& config, TileObjectType typeToFire, ShotLaunchReason launchType)
    : ChargingBoosterGrob(config)
    , m_typeToFire(typeToFire)
    , m_launchType(launchType)
{
}

std::vector<IntVec2> ChargingBoosterThrowingGrob::FindTargets(Playfield& playfield) const
{
    const std::vector<BoosterPositioning>& bands = GetConfig().GrobBoosterPositioning;
    std::vector<IntVec2> targets;
    for (int i = 0; i < GetNumShotsToFire(); i++) {
        const auto shot = static_cast<std::size_t>(i);
        // With two bands and three shots, the third may land anywhere in the window. A shot
        // without a target is dropped, so the result can be shorter than the number of shots.
        if (const auto target = FindTarget(playfield, shot < bands.size() ? bands[shot] : WHOLE_WINDOW, targets))
            targets.push_back(*target);
    }
    return targets;
}

std::optional<IntVec2> ChargingBoosterThrowingGrob::FindTarget(Playfield& playfield, BoosterPositioning positioning, const Cells& taken) const
{
    const ChargingBoosterConfig& config = GetConfig();
    // A preferred type outside the band wins over a fallback type inside it. The fallback is
    // searched in the band alone.
    if (const auto preferred = FindRandomValidCell(playfield, positioning, config.replacesPriority, taken))
        return preferred;
    // For the whole window this would only repeat the search above.
    if (positioning != WHOLE_WINDOW)
        if (const auto elsewhere = FindRandomValidCell(playfield, WHOLE_WINDOW, config.replacesPriority, taken))
            return elsewhere;
    return FindRandomValidCell(playfield, positioning, config.replacesFallback, taken);
}

std::optional<IntVec2> ChargingBoosterThrowingGrob::FindRandomValidCell(
    Playfield& playfield, BoosterPositioning positioning, const Types& types, const Cells& taken)
{
    const GameGrid& grid = playfield.GetGrid();
    const auto isValid = [&](IntVec2 cell) {
        const TileObject* t = grid.GetTileObjectAtPosition(cell);
        // Cells taken by earlier shots are left out, because the grid still shows their old tiles
        // while targets are being chosen.
        return t && t->IsAlive() && Contains(types, t->GetTileObjectType()) && !Contains(taken, cell) && playfield.GetGridView().IsShown(*t);
    };
    Cells cells;
    const RowRange rows = FindRowsInReach(playfield);
    for (int y = rows.first; y <= rows.last; y++)
        for (int x = 0; x < grid.GetRowWidth(y); x++)
            if (HasAny(positioning, GetBand(y - rows.first)) && isValid({x, y}))
                cells.push_back({x, y});
    return TileReplacement::PickCellApart(cells, taken, playfield.GetRandomGenerator());
}

void ChargingBoosterThrowingGrob::ExecuteShot(Playfield& playfield)
{
    const BoosterShotValues& values = playfield.GetBoosterShotValues();
    std::vector<TileObject*> replaced;
    std::vector<TileObject*> thrown;
    for (const IntVec2 target : FindTargets(playfield)) {
        // FindTargets returns only cells that hold a tile, so there is one to refer to. It is
        // fetched before the new tile is created in the same cell.
        TileObject& old = *playfield.GetGrid().GetTileObjectAtPosition(target);
        const TileObjectType type = GetTypeToFire(old);
        // Skipped before either list grows, which keeps replaced and thrown in step.
        if (type == TileObjectType::Empty)
            continue;
        TileObject& t = playfield.CreateTileObjectAt(type, target);
        if (IExplodingTileObject* exploding = t.AsExploding()) {
            exploding->SetExplosionDamage(values.booster2ExplosionDamage);
            exploding->SetExplosionRadius(values.booster2ExplosionRadius);
        }
        t.SetHostMover(old.GetHostMover());
        replaced.push_back(&old);
        thrown.push_back(&t);
    }
    // Sent even when nothing was thrown, and before the old tiles are disposed of.
    playfield.GetEvents().BoosterLaunched(thrown, m_launchType);
    DisposeReplacedTiles(playfield, replaced, thrown);
}

void ChargingBoosterThrowingGrob::DisposeReplacedTiles(
    Playfield& playfield, std::span<TileObject* const> replaced, std::span<TileObject* const> thrown)
{
    TileReplacement::Finish(playfield, replaced, thrown);
}

}
