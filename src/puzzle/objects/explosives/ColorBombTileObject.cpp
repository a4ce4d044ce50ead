/*
 * A hit is noted in ApplyDamage, and the base class then disposes the bomb and calls Explode. That
 * takes over a color from the source of the hit, removes or damages the matches and ends with the
 * ordinary blast. Bombs in a chain share one set of visited objects, so the spread of a later bomb
 * passes over what an earlier one has found.
 */
#include "puzzle/objects/explosives/ColorBombTileObject.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

namespace {

// The color is seen to spread before anything pops.
constexpr int STEPS_BEFORE_MATCHES_POP = 15;

}

ColorBombTileObject::ColorBombTileObject(Type type, IntVec2 pos, int radius, int damage, Modifiers modifier)
    : ExplodingTileObject(type, pos, {.radius = radius, .damage = damage, .igniteReasons = DisposeReasons::Damaged}, modifier)
{
}

void ColorBombTileObject::ApplyDamage(TileObject* source, Playfield& playfield, int damage)
{
    // Has to come before the base call, which can run Explode at once. A hit on a bomb that is no
    // longer alive leaves the first source in place.
    if (IsAlive())
        m_damageSource = source;
    ExplodingTileObject::ApplyDamage(source, playfield, damage);
}

void ColorBombTileObject::Explode(Playfield& playfield)
{
    TakeOverColor(playfield);
    if (m_matchTarget != Type::Empty) {
        TileObjectSet matches;
        FindMatches(playfield.GetGrid(), matches);
        for (TileObject* t : matches) {
            const int distance = GridUtils::Distance(GetTilePos(), t->GetTilePos());
            // The distance is set twice: first for the recoloring, then with the wait for the pop.
            // A neighbor is recolored at 1 and pops at 1 + 15 = 16.
            t->SetDistanceFromDamageSource(distance);
            if (distance == 1)
                ShowInMatchedColor(*t, playfield);
            t->SetDistanceFromDamageSource(distance + STEPS_BEFORE_MATCHES_POP);
            // Something with 3 health left loses one point and stays at the mercy of its own
            // ApplyDamage; with 1 left it goes as a match.
            if (t->GetHealth() > 1)
                t->ApplyDamage(m_damageSource, playfield, 1);
            else
                t->Dispose(playfield, DisposeReasons::Matched);
        }
    }
    for (TileObject* t : FindAffectedObjects(playfield))
        t->ApplyDamage(this, playfield, GetExplosionDamage());
}

void ColorBombTileObject::TakeOverColor(const Playfield& playfield)
{
    if (!m_damageSource)
        return;
    if (const auto* bomb = dynamic_cast<const ColorBombTileObject*>(m_damageSource)) {
        m_matchTarget = bomb->m_matchTarget;
        // Copies the pointer, not the set, so both bombs add to the same one. A bomb without a
        // color hands on Empty and no set.
        m_visited = bomb->m_visited;
    } else if (m_damageSource == playfield.GetLastLaunchedBubble() && GetColorMask(m_damageSource->GetTileObjectType()) != 0) {
        m_matchTarget = m_damageSource->GetTileObjectType();
        m_visited = std::make_shared<TileObjectSet>();
    }
}

void ColorBombTileObject::FindMatches(const GameGrid& grid, TileObjectSet& matches)
{
    for (TileObject* neighbor : grid.GetAllNeighbours(GetTilePos())) {
        // A direct neighbor needs no particular color, it only has to be matchable.
        if (!IsMatchable(neighbor->GetTileObjectType()))
            continue;
        matches.Add(*neighbor);
        // The set exists here because it is assigned together with the color, and Explode comes
        // here only with a color.
        m_visited->Add(*neighbor);
        SpreadFrom(neighbor->GetTilePos(), m_matchTarget, grid, matches);
    }
}

void ColorBombTileObject::SpreadFrom(IntVec2 pos, Type type, const GameGrid& grid, TileObjectSet& matches)
{
    for (TileObject* t : grid.GetUndisposedNeighbours(pos)) {
        // Add refuses what is already in the set, which ends the recursion. The color is tested
        // first, so objects of other colors are not marked as visited.
        if (!ColorEquals(t->GetTileObjectType(), type) || !m_visited->Add(*t))
            continue;
        matches.Add(*t);
        // Goes on with the type of the object just found, not with the bomb's target.
        SpreadFrom(t->GetTilePos(), t->GetTileObjectType(), grid, matches);
    }
}

void ColorBombTileObject::ShowInMatchedColor(TileObject& t, Playfield& playfield) const
{
    const Type type = t.GetTileObjectType();
    // Keeps the kind of the object and takes the place of the target within its run: place 2 gives
    // the first type of that kind + 2. Only the event carries this type.
    if (!ColorEquals(type, m_matchTarget))
        playfield.GetEvents().Recolored(
            t, static_cast<Type>(static_cast<int>(GetFirstColorTypeOfColoredType(type)) + GetInfo(m_matchTarget).indexInRun));
    else if (m_matchTarget == Type::RainbowBubble)
        playfield.GetEvents().Recolored(t, Type::RainbowBubble);
}

}
