#include "puzzle/objects/blocks/BreakableTileObject.h"

namespace zarn {

void BreakableTileObject::JoinTo(BreakableTileObject& firstHalf)
{
    m_firstHalf = &firstHalf;
    firstHalf.m_secondHalf = this;
}

void BreakableTileObject::ApplyDamage(TileObject* source, Playfield& playfield, int damage)
{
    // The first half suffers every hit and so breaks first, also when only the second is ever hit.
    if (m_firstHalf) {
        m_firstHalf->SetDistanceFromDamageSource(GetDistanceFromDamageSource());
        m_firstHalf->ApplyDamage(this, playfield, damage);
    }
    TileObject::ApplyDamage(source, playfield, damage);
}

void BreakableTileObject::Dispose(Playfield& playfield, DisposeReasons reason)
{
    if (m_firstHalf)
        return m_firstHalf->Dispose(playfield, reason);
    if (m_secondHalf && m_secondHalf->IsAlive())
        m_secondHalf->MarkDisposed(playfield, reason);
    TileObject::Dispose(playfield, reason);
}

}
