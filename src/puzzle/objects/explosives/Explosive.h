#pragma once
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/IExplodingTileObject.h"

namespace zarn {

// What all explosives share, whatever else they are: how hard they hit, what sets them off, and that it happens once.
class Explosive : public IExplodingTileObject {
public:
    // The tile object that is derived from this.
    Explosive(TileObject& self, int explosionDamage, DisposeReasons igniteReasons);

    int GetExplosionDamage() const override { return m_explosionDamage; }
    void SetExplosionDamage(int damage) override { m_explosionDamage = damage; }
    void AppendAffectedTiles(const Playfield& playfield, std::vector<IntVec2>& tiles) const final;
    void BeginPreview() override { m_previewHealth = m_self.GetHealth(); }
    bool PreviewDamage(int damage) override;

protected:
    // The cells that the explosion reaches, in the order of the damage. Its own may be among them.
    virtual void AppendBlast(const Playfield& playfield, std::vector<IntVec2>& tiles) const = 0;

    // True when this is what sets it off.
    bool Ignite(DisposeReasons reason);
    std::vector<TileObject*> FindAffectedObjects(const Playfield& playfield) const;
    // Everything reached feels it at the same moment. Other explosives among it explode before the next object is hit.
    void DamageAffectedObjects(Playfield& playfield) const;

private:
    TileObject& m_self;
    int m_explosionDamage;
    DisposeReasons m_igniteReasons;
    bool m_isIgnited = false;
    int m_previewHealth = 0;
};

}
