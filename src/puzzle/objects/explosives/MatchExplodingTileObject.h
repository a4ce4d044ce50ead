#pragma once
#include "foundation/definitions/ExplosionPatternConfig.h"
#include "puzzle/objects/explosives/Explosive.h"

namespace zarn {

// A colored bubble that explodes when it is matched or hit.
class MatchExplodingTileObject : public TileObject, public Explosive {
public:
    struct Charge {
        ExplosionStyle pattern = ExplosionStyle::radius_1_0;
        int damage = 1;
        DisposeReasons igniteReasons = DisposeReasons::None;
    };

    MatchExplodingTileObject(Type type, IntVec2 pos, int health, const Charge& charge);

    // The reward of a win streak, which appears in a way of its own.
    bool IsWinStreakItem() const { return m_isWinStreakItem; }
    void MarkAsWinStreakItem() { m_isWinStreakItem = true; }

    void Dispose(Playfield& playfield, DisposeReasons reason) override;
    IExplodingTileObject* AsExploding() override { return this; }
    // Its pattern decides.
    void SetExplosionRadius(int) override { }

protected:
    void AppendBlast(const Playfield& playfield, std::vector<IntVec2>& tiles) const override;

private:
    ExplosionStyle m_explosionPattern;
    bool m_isWinStreakItem = false;
};

}
