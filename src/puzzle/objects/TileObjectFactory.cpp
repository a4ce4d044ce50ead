/*
 * Turns an ordered tile spec into an object that is handed over to the grid. A random type is
 * first replaced by a concrete one through the offset table shuffled in the constructor. Two-cell
 * types then become two joined halves, and the rest go through MAKERS, a table of functions
 * indexed by type. ROWS lists the special cases for that table, and its makers take their settings
 * from the spec, the configuration and the character level bundled in an Order.
 */
#include "puzzle/objects/TileObjectFactory.h"
#include "engine/core/Log.h"
#include "foundation/IGameRandom.h"
#include "puzzle/config/EngineConfig.h"
#include "puzzle/objects/blocks/BonusTileObject.h"
#include "puzzle/objects/blocks/BubbleTileObject.h"
#include "puzzle/objects/blocks/FloatingCollectibleTileObject.h"
#include "puzzle/objects/blocks/PortalTileObject.h"
#include "puzzle/objects/blocks/RubberTileObject.h"
#include "puzzle/objects/blocks/RubberWireTileObject.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "puzzle/objects/blocks/TurnBonusBubble.h"
#include "puzzle/objects/blocks/WireTileObject.h"
#include "puzzle/objects/explosives/BoosterShotObject.h"
#include "puzzle/objects/explosives/ColorBombTileObject.h"
#include "puzzle/objects/explosives/FireworkRocketTileObject.h"
#include "puzzle/objects/explosives/MatchExplodingTileObject.h"
#include "puzzle/objects/explosives/ShapedExplodingTileObject.h"
#include "puzzle/objects/movers/ConveyorPortalTileObject.h"
#include "puzzle/objects/movers/ExplodingEnemyTileObject.h"
#include "puzzle/objects/movers/FlyingEnemyTileObject.h"
#include "puzzle/objects/movers/RotatingWheelTileObject.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <numeric>

namespace zarn {

namespace {

using enum TileObjectType;
using Made = std::unique_ptr<TileObject>;

constexpr int ICE_HEALTH = 2;

// What a new object is made from.
struct Order {
    // Only references, so an Order must not outlive the call it is built for.
    const TileObjectSpec& spec;
    const EngineConfig& config;
    const CharacterLevel& tolk;
};

// Most objects are made from their type, their cell and a few settings.
template <class T, class... Settings> Made Make(const Order& o, const Settings&... settings)
{
    // A class made this way must take the type and the cell first, then the settings in the order
    // given. With no settings the function itself fits a table row, as for BoosterShotObject.
    return std::make_unique<T>(o.spec.type, o.spec.pos, settings...);
}

// The spec's direction is not passed on; here it counts only for pairs.
Made MakePlain(const Order& o, int health) { return Make<TileObject>(o, Directions::Right, health, o.spec.modifier); }

Made MakeBonusSpawner(const Order& o)
{
    Made spawner = MakePlain(o, 0);
    // All bonus spawners share this fixed group; a group id in the spec is ignored.
    spawner->SetGroupId(GameGrid::GoalSpawnerGroup);
    return spawner;
}

Made MakeBubble(const Order& o)
{
    Made bubble = Make<BubbleTileObject>(o, o.spec.modifier);
    bubble->SetFloatingOverGrid(o.spec.layer > 0);
    return bubble;
}

Made MakeBreakable(const Order& o, int health) { return Make<BreakableTileObject>(o, Directions::Right, health, o.spec.modifier); }

Made MakeTnt(const Order& o, int damage, DisposeReasons igniteReasons)
{
    return Make<ExplodingTileObject>(o, ExplodingTileObject::Charge{o.config.TntRadius, damage, igniteReasons}, o.spec.modifier);
}

Made MakeBlast(const Order& o, int damage, DisposeReasons igniteReasons)
{
    return Make<ShapedExplodingTileObject>(o, ExplodingTileObject::Charge{o.config.TntRadius, damage, igniteReasons}, o.spec.modifier);
}

// Ordinary and Tolk bubbles differ in pattern and damage but share the health and the ignition
// condition from the configuration.
Made MakeMatchExploding(const Order& o, ExplosionStyle pattern, int damage)
{
    const MatchExplodingTileObject::Charge charge{pattern, damage, o.config.explodingMatchableIgnitionCondition};
    return Make<MatchExplodingTileObject>(o, o.config.MatchExplodingBubbleHealth, charge);
}

Made MakeExplodingEnemy(const Order& o)
{
    const ExplodingEnemyTileObject::Charge charge{o.config.TntRadius, o.config.TntDamage, o.config.explodingEnemyIgnitionCondition};
    return Make<ExplodingEnemyTileObject>(o, o.config.MovingEnemyHealth, charge);
}

// One row covers count consecutive types: {BubbleColor1, 6, MakeBubble} stands for BubbleColor1 up
// to BubbleColor1 + 5. The order of the enumerators therefore matters: a type inserted into such a
// run would be made like its neighbors and push the last one out.
struct TileRow {
    TileObjectType first;
    int count;
    Made (*make)(const Order&);
};

// How each type is made. A type without a row is a plain object that the first hit removes. Blockers of two cells are made of halves.
constexpr TileRow ROWS[] = {
    {BubbleColor1, 6, MakeBubble},
    {GlueBubble1, 6, MakeBubble},
    {RainbowBubble, 1, MakeBubble},
    {IceBubble1, 6, [](const Order& o) { return MakeBreakable(o, ICE_HEALTH); }},
    {SoapBubble, 1, [](const Order& o) { return MakeBreakable(o, 1); }},

    {Glass, 1, [](const Order& o) { return MakeBreakable(o, o.config.GlassHealth); }},
    {Wood, 1, [](const Order& o) { return MakeBreakable(o, o.config.WoodHealth); }},
    {Stone, 1, [](const Order& o) { return MakeBreakable(o, o.config.StoneHealth); }},
    {Rubber1x1, 1, [](const Order& o) { return Make<RubberTileObject>(o, Directions::Right); }},

    {LaserGateColor1, 6, [](const Order& o) { return Make<WireTileObject>(o, o.config.LaserGateHealth, o.spec.groupId); }},
    {RubberWire1, 6, [](const Order& o) { return Make<RubberWireTileObject>(o, o.config.RubberWireHealth, o.spec.groupId); }},
    {GlassRubberWire, 1, [](const Order& o) { return Make<RubberWireTileObject>(o, o.config.GlassHealth, o.spec.groupId); }},
    {WoodRubberWire, 1, [](const Order& o) { return Make<RubberWireTileObject>(o, o.config.WoodHealth, o.spec.groupId); }},
    {StoneRubberWire, 1, [](const Order& o) { return Make<RubberWireTileObject>(o, o.config.StoneHealth, o.spec.groupId); }},
    {PortalColor1, 3, [](const Order& o) { return Make<PortalTileObject>(o, o.config.PortalHealth, o.spec.groupId); }},

    {TNT, 1, [](const Order& o) { return MakeTnt(o, o.config.TntDamage, o.config.tntExplosionIgnitionCondition); }},
    {TolkGrobTNT, 1, [](const Order& o) { return MakeTnt(o, o.config.TntDamage, o.config.grobExplosiveIgnitionCondition); }},
    {DunmoBooster, 1, [](const Order& o) { return MakeTnt(o, o.config.TntDamage, o.config.grobExplosiveIgnitionCondition); }},
    {HeskMortar, 1, [](const Order& o) { return MakeBlast(o, o.config.TntDamage, o.config.grobExplosiveIgnitionCondition); }},
    {HorizontalBlast, 1, [](const Order& o) { return MakeBlast(o, o.config.HorizontalBlastDamage, o.config.horizontalExplosionIgnitionCondition); }},
    {VerticalBlast, 1, [](const Order& o) { return MakeBlast(o, o.config.VerticalBlastDamage, o.config.verticalExplosionIgnitionCondition); }},
    {ColorBomb, 1, [](const Order& o) { return Make<ColorBombTileObject>(o, o.config.ColorBombRadius, o.config.ColorBombDamage, o.spec.modifier); }},
    {FireworkRocket, 1, [](const Order& o) { return Make<FireworkRocketTileObject>(o, o.config, o.spec.modifier); }},
    {MatchExplodingBubble1, 6,
        [](const Order& o) { return MakeMatchExploding(o, o.config.MatchExplodingBubbleRadius, o.config.MatchExplodingBubbleDamage); }},
    {TolkMatchExplodingBubble1, 6, [](const Order& o) { return MakeMatchExploding(o, o.tolk.explosionPattern, o.tolk.DamagePerShot); }},
    {BoosterShot1, 8, Make<BoosterShotObject>},
    {BrukkBooster, 2, Make<BoosterShotObject>},

    {TurnBonus, 1, [](const Order& o) { return Make<TurnBonusBubble>(o, o.config.TurnBonusBubble, o.spec.modifier); }},
    {BoosterChargerA, 2, [](const Order& o) { return Make<BonusTileObject>(o, o.config.boosterChargeBonusCondition); }},
    {FloatingCollectible, 1,
        [](const Order& o) { return Make<FloatingCollectibleTileObject>(o, o.config.FloatingCollectibleCollectRadiusMultiplier); }},
    {BonusSpawner, 1, MakeBonusSpawner},
    {ScrollLock, 1, [](const Order& o) { return Make<ScrollLockTileObject>(o, static_cast<LockObjectiveType>(o.spec.variant)); }},

    {MovingEnemy, 1, [](const Order& o) { return Make<OneTileMovingEnemyTileObject>(o, o.config.MovingEnemyHealth); }},
    {ExplodingEnemy, 1, MakeExplodingEnemy},
    {FlyingEnemy, 1, [](const Order& o) { return Make<FlyingEnemyTileObject>(o, o.config.MovingEnemyHealth); }},
    {RotatingWheel, 1,
        [](const Order& o) { return Make<RotatingWheelTileObject>(o, o.config.RotatingWheelHealth, o.spec.variant, o.spec.modifier); }},
    {ConveyorPortal, 1,
        [](const Order& o) { return Make<ConveyorPortalTileObject>(o, o.config.ConveyorPortalHealth, o.spec.variant, o.spec.groupId); }},
};

// Filled at compile time: each slot first gets the plain maker with health 1, then the rows
// overwrite theirs, so a lookup by type never meets an empty slot. If two rows overlapped, the
// later would win; a row reaching past TILE_TYPE_COUNT would not compile.
constexpr auto MAKERS = [] {
    std::array<Made (*)(const Order&), TILE_TYPE_COUNT> makers{};
    makers.fill([](const Order& o) { return MakePlain(o, 1); });
    for (const TileRow& row : ROWS)
        for (int i = 0; i < row.count; i++)
            makers[static_cast<std::size_t>(row.first) + static_cast<std::size_t>(i)] = row.make;
    return makers;
}();

// Pairs the first type of a random run with the first of the concrete run it resolves to. The
// concrete runs must list their colors in the same order, or one random number would mean
// different colors for bubbles and ice.
struct RandomRow {
    TileObjectType firstRandom;
    TileObjectType firstColor;
};

constexpr RandomRow RANDOM_ROWS[] = {
    {RandomBubble1, BubbleColor1},
    {RandomGlueBubble1, GlueBubble1},
    {RandomMatchExplodingBubble1, MatchExplodingBubble1},
    {RandomRubberWire1, RubberWire1},
    {RandomIceBubble1, IceBubble1},
    {RandomLaserGate1, LaserGateColor1},
};

// Any type other than Glass2x1 and Wood2x1 gets the stone health. Rubber pairs do not ask.
int GetHealthOfPair(TileObjectType type, const EngineConfig& config)
{
    switch (type) {
    case Glass2x1:
        return config.GlassHealth;
    case Wood2x1:
        return config.WoodHealth;
    default:
        return config.StoneHealth;
    }
}

}

TileObjectFactory::TileObjectFactory(const EngineConfig& config, int numRandomGroupsUsed, IGameRandom& random, const CharacterLevel& tolk)
    : m_config(config)
    , m_tolk(tolk)
    , m_randomOffsetTable(static_cast<std::size_t>(numRandomGroupsUsed > 0 ? numRandomGroupsUsed : TileObject::BubbleColorCount))
{
    // Starts as 0, 1, 2 and so on, and the swaps only reorder it, so no two random numbers share a
    // color. With three entries and draws of 2, 0 and 1, the table goes from {0, 1, 2} over {2, 1,
    // 0} and {1, 2, 0} to {1, 0, 2}. Three groups thus use only the first three colors.
    std::iota(m_randomOffsetTable.begin(), m_randomOffsetTable.end(), 0);
    for (int& offset : m_randomOffsetTable)
        std::swap(offset, m_randomOffsetTable[static_cast<std::size_t>(random.Range(0, static_cast<int>(m_randomOffsetTable.size())))]);
}

TileObject& TileObjectFactory::CreateTileObject(const TileObjectSpec& ordered, GameGrid& grid)
{
    TileObjectSpec spec = ordered;
    spec.type = ResolveRandomType(spec.type);
    // Has to come after the type is resolved and before the table, whose rows do not name the
    // pairs and which would make a single plain object.
    if (IsMultiTileType(spec.type))
        return CreatePair(spec, grid);
    return grid.AddTileObject(MAKERS[static_cast<std::size_t>(spec.type)]({spec, m_config, m_tolk}));
}

TileObjectType TileObjectFactory::ResolveRandomType(TileObjectType type) const
{
    // Type minus index is the first type of the run, which picks the row. With the table {1, 0,
    // 2}, RandomIceBubble1 + 2 becomes IceBubble1 + 2, and RandomBubble1 + 1 becomes BubbleColor1.
    // A type that matches no row comes back unchanged.
    const int index = GetIndexWithinRandomizationGroup(type);
    for (const RandomRow& row : RANDOM_ROWS) {
        if (index < 0 || static_cast<int>(type) - index != static_cast<int>(row.firstRandom))
            continue;
        // A number beyond the table is logged and keeps its own index as offset: with three
        // entries, index 4 gives the first color + 4.
        const bool isDrawn = index < static_cast<int>(m_randomOffsetTable.size());
        if (!isDrawn)
            engine::LogError("Random offset index not valid");
        return static_cast<TileObjectType>(
            static_cast<int>(row.firstColor) + (isDrawn ? m_randomOffsetTable[static_cast<std::size_t>(index)] : index));
    }
    return type;
}

// Builds two objects of the same type, one in the spec's cell and one in the neighbor cell its
// direction points to, and returns the first, which acts for both.
TileObject& TileObjectFactory::CreatePair(const TileObjectSpec& spec, GameGrid& grid) const
{
    const IntVec2 otherPos = GridUtils::HexNeighbor(spec.pos, spec.direction);
    // Before the first half is there, which would be left alone.
    if (!grid.IsValidLocation(spec.pos) || !grid.IsValidLocation(otherPos))
        throw std::out_of_range("no room for a pair at " + spec.pos.ToString() + " and " + otherPos.ToString());
    const auto makeHalf = [&](IntVec2 pos) {
        std::unique_ptr<BreakableTileObject> half;
        // Rubber takes neither health nor modifier.
        if (IsRubberTile(spec.type))
            half = std::make_unique<RubberTileObject>(spec.type, pos, spec.direction);
        else
            half = std::make_unique<BreakableTileObject>(spec.type, pos, spec.direction, GetHealthOfPair(spec.type, m_config), spec.modifier);
        // Both halves get the hash of the first cell and so the same group; the spec's own group
        // id is not used.
        half->SetGroupId(spec.pos.GetHashCode());
        return half;
    };
    auto first = makeHalf(spec.pos);
    auto second = makeHalf(otherPos);
    // Has to come before the moves below, which leave first and second empty. The halves keep
    // plain pointers to each other, and these stay valid because a move hands over ownership
    // without relocating the object.
    second->JoinTo(*first);
    TileObject& pair = grid.AddTileObject(std::move(first));
    grid.AddTileObject(std::move(second));
    return pair;
}

}
