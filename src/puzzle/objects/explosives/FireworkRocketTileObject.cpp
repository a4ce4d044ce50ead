/*
 * A rocket whose health is used up, or that is disposed directly, picks a target if the reason
 * ignites it, leaves the grid and then damages the cells of its pattern around that target. The
 * target comes from the lowest rows still in play, first by a weighted draw of a class, then at
 * random among the candidates of that class.
 */
#include "puzzle/objects/explosives/FireworkRocketTileObject.h"
#include "engine/core/WeightedPick.h"
#include "foundation/ListExtensions.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/ExplosionPattern.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

namespace {

constexpr int ROWS_IN_REACH = 11;
// The rocket takes a moment to lift off.
constexpr int EXTRA_DELAY = 2;

bool CanBeHit(const TileObject& t) { return t.IsAlive() && t.GetHealth() > 0; }

bool IsOfClass(const TileObject* t, TileObjectClass wanted) { return ToClass(t->GetTileObjectType()) == wanted; }

}

FireworkRocketTileObject::FireworkRocketTileObject(Type type, IntVec2 pos, const EngineConfig& config, Modifiers modifier)
    : TileObject(type, pos, Directions::Right, config.FireworkRocketConfig.health, modifier)
    , m_config(config.FireworkRocketConfig)
    , m_igniteReasons(config.fireworkIgnitionCondition)
{
}

void FireworkRocketTileObject::ApplyDamage(TileObject*, Playfield& playfield, int damage)
{
    if (IsDisposed())
        return;
    SetHealth(GetHealth() - damage);
    // Takes hits until its health is used up: with 2 health, a first hit of 1 only lowers it.
    if (GetHealth() <= 0)
        Dispose(playfield, DisposeReasons::Damaged);
}

void FireworkRocketTileObject::Dispose(Playfield& playfield, DisposeReasons reason)
{
    if (IsDisposed())
        return;
    // The target has to be known when the end of the rocket is told: the view lets it fly there.
    if (HasAny(m_igniteReasons, reason))
        m_targetTileObject = PickTarget(playfield);
    TileObject::Dispose(playfield, reason);
    // Without an igniting reason or a candidate there is no target, and the rocket just goes.
    if (m_targetTileObject)
        ExplodeAtTarget(playfield);
}

std::vector<TileObject*> FireworkRocketTileObject::FindCandidates(const Playfield& playfield) const
{
    const GameGrid& grid = playfield.GetGrid();
    std::vector<TileObject*> candidates;
    // Cleared lines are taken off the bottom. With a height of 40 and 12 lines cleared, end is 28
    // and the search covers rows 17 to 27. With a height of 8 and nothing cleared, it starts at
    // row 0.
    const int end = grid.GetHeight() - playfield.GetLinesCleared();
    for (int y = std::max(end - ROWS_IN_REACH, 0); y < end; y++)
        for (int x = 0; x < grid.GetRowWidth(y); x++)
            if (TileObject* t = grid.GetTileObjectAtPosition({x, y}); t && t != this && CanBeHit(*t))
                candidates.push_back(t);
    return candidates;
}

TileObject* FireworkRocketTileObject::PickTarget(Playfield& playfield) const
{
    std::vector<TileObject*> candidates = FindCandidates(playfield);
    std::vector<TargetWeight> usable;
    // Classes that no candidate belongs to are dropped before the draw, so it cannot end on a
    // class with nothing to hit.
    std::ranges::copy_if(m_config.weights, std::back_inserter(usable), [&candidates](const TargetWeight& weight) {
        return std::ranges::any_of(candidates, [&weight](const TileObject* t) { return IsOfClass(t, weight.type); });
    });
    // When no weighted class is on the board, all candidates stay in the pick.
    if (!usable.empty()) {
        const TileObjectClass wanted = engine::PickByWeight(playfield.GetRandomGenerator(), usable, &TargetWeight::weight)->type;
        std::erase_if(candidates, [wanted](const TileObject* t) { return !IsOfClass(t, wanted); });
    }
    return candidates.empty() ? nullptr : PickRandom(candidates, playfield.GetRandomGenerator());
}

void FireworkRocketTileObject::ExplodeAtTarget(Playfield& playfield)
{
    const IntVec2 target = m_targetTileObject->GetTilePos();
    // Flight time counts one step per cell and comes on top of the rocket's own delay: 6 cells
    // away and hit at 3 gives 6 + 3 + 2 = 11.
    const int delay = GridUtils::Distance(GetTilePos(), target) + GetDistanceFromDamageSource() + EXTRA_DELAY;
    for (const IntVec2 cell : ExplosionPattern::GetPattern(target, m_config.explosionPattern)) {
        // Looked up right before the hit, so that CanBeHit sees what the earlier hits of this
        // blast have done.
        TileObject* t = playfield.GetGrid().GetTileObjectAtPosition(cell);
        if (!t || !CanBeHit(*t))
            continue;
        t->SetDistanceFromDamageSource(delay);
        t->ApplyDamage(this, playfield, m_config.explosionDamage);
    }
}

}
