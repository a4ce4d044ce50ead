#pragma once
#include "puzzle/objects/explosives/ExplodingTileObject.h"
#include "puzzle/playfield/TileObjectSet.h"

namespace zarn {

// Hit by the player's bubble it takes on that color: its neighbors, and all that is connected to them in that color, match. Another
// color bomb that it reaches goes on with the same color. Whatever sets it off, it also explodes like TNT.
class ColorBombTileObject : public ExplodingTileObject {
public:
    ColorBombTileObject(Type type, IntVec2 pos, int radius, int damage, Modifiers modifier);

    void ApplyDamage(TileObject* source, Playfield& playfield, int damage) override;

protected:
    void Explode(Playfield& playfield) override;

private:
    void TakeOverColor(const Playfield& playfield);
    void FindMatches(const GameGrid& grid, TileObjectSet& matches);
    void SpreadFrom(IntVec2 pos, Type type, const GameGrid& grid, TileObjectSet& matches);
    void ShowInMatchedColor(TileObject& t, Playfield& playfield) const;

    TileObject* m_damageSource = nullptr;
    // Empty without a color.
    Type m_matchTarget = Type::Empty;
    // Found by this bomb or by those before it in the chain.
    std::shared_ptr<TileObjectSet> m_visited;
};

}
