#pragma once
#include "puzzle/boosters/grobs/ChargingBoosterGrob.h"
#include "puzzle/playfield/IGameEvents.h"
#include <optional>
#include <span>

namespace zarn {

// Throws objects onto the grid. Each replaces a tile of the types that the character's design data prefers, in the band of rows that is
// meant for that throw, and apart from the others if possible.
class ChargingBoosterThrowingGrob : public ChargingBoosterGrob {
public:
    ChargingBoosterThrowingGrob(const ChargingBoosterConfig& config, TileObjectType typeToFire, ShotLaunchReason launchType);

    bool CanShoot(Playfield& playfield) override { return !FindTargets(playfield).empty(); }

protected:
    void ExecuteShot(Playfield& playfield) override;
    // One cell for each throw that finds any.
    std::vector<IntVec2> FindTargets(Playfield& playfield) const;
    // Empty for a tile that has to stay.
    virtual TileObjectType GetTypeToFire(const TileObject& /*replaced*/) const { return m_typeToFire; }
    // Everybody has been told about the throw.
    virtual void DisposeReplacedTiles(Playfield& playfield, std::span<TileObject* const> replaced, std::span<TileObject* const> thrown);

private:
    using Cells = std::vector<IntVec2>;
    using Types = std::vector<TileObjectType>;

    std::optional<IntVec2> FindTarget(Playfield& playfield, BoosterPositioning positioning, const Cells& taken) const;
    static std::optional<IntVec2> FindRandomValidCell(Playfield& playfield, BoosterPositioning positioning, const Types& types, const Cells& taken);

    TileObjectType m_typeToFire;
    ShotLaunchReason m_launchType;
};

}
