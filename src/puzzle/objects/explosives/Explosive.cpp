/*
 * Turns the cells from AppendBlast into damage: the explosive's own cell is taken out, the objects
 * on the rest are looked up, and each is hit in turn. Ignite makes sure that this starts once.
 */
#include "puzzle/objects/explosives/Explosive.h"
#include "puzzle/playfield/Playfield.h"
#include <algorithm>

namespace zarn {

Explosive::Explosive(TileObject& self, int explosionDamage, DisposeReasons igniteReasons)
    : m_self(self)
    , m_explosionDamage(explosionDamage)
    , m_igniteReasons(igniteReasons)
{
}

void Explosive::AppendAffectedTiles(const Playfield& playfield, std::vector<IntVec2>& tiles) const
{
    // An index, because appending may reallocate the vector. Cells that the caller had put in
    // before stay untouched, even one equal to its own.
    const auto before = static_cast<std::ptrdiff_t>(tiles.size());
    AppendBlast(playfield, tiles);
    tiles.erase(std::remove(tiles.begin() + before, tiles.end(), m_self.GetTilePos()), tiles.end());
}

bool Explosive::PreviewDamage(int damage)
{
    // Works on a copy of the health: from 2, two hits of 1 give false, then true.
    m_previewHealth -= damage;
    return m_previewHealth <= 0;
}

bool Explosive::Ignite(DisposeReasons reason)
{
    // A reason that does not fit leaves it ready for a later one.
    if (m_isIgnited || !HasAny(m_igniteReasons, reason))
        return false;
    m_isIgnited = true;
    return true;
}

std::vector<TileObject*> Explosive::FindAffectedObjects(const Playfield& playfield) const
{
    return playfield.GetGrid().GetTileObjectsAtPositions(GetAffectedTiles(playfield));
}

void Explosive::DamageAffectedObjects(Playfield& playfield) const
{
    for (TileObject* t : FindAffectedObjects(playfield)) {
        t->SetDistanceFromDamageSource(m_self.GetDistanceFromDamageSource());
        t->ApplyDamage(&m_self, playfield, m_explosionDamage);
    }
}

}
