/*
 * Checks how character boosters gather charge from disposed tiles and what their shots do to a
 * grid. The fixture holds one configuration, one drawn level and one booster: Draw replaces the
 * level, Use builds a booster of the wanted character on it, and PlayTurn feeds that booster a
 * turn's worth of disposed tiles from a separate grid. Changes to the configuration come before
 * the Use they are meant for, and Use comes after Draw, which drops the booster. Results are read
 * from the charge, the drawn grid, the event log, the signals and the shot values of the
 * playfield.
 */
#include "engine/core/Log.h"
#include "foundation/definitions/CharacterLevel.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/ChargingBoosterTirlo.h"
#include "puzzle/boosters/grobs/GrobBoosters.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/GridPicture.h"
#include <gtest/gtest.h>
#include <set>

namespace zarn {
namespace {

using enum TileObjectType;
using enum CharacterType;

// A level whose tiles charge a booster as they go, and on which it then acts.
class ChargingBoosters : public testing::Test {
protected:
    ChargingBoosters()
    {
        // With a threshold of 20, one unit of charge shows as 5 percent.
        config.ChargeThreshold = 20;
        // The tiles a grob may throw onto; in the pictures below these are "r" and "w", while "y"
        // and "s" are no targets.
        config.replacesPriority = {BubbleColor1, Wood};
        // Gives tests that draw nothing themselves a playfield for Use to build on.
        Draw("r\n");
    }

    GridPicture& Draw(std::string_view picture)
    {
        // The booster was built on the old level's playfield, so it has to go before that level
        // does.
        booster.reset();
        level = std::make_unique<GridPicture>(picture);
        // Cleared and attached only after the tiles have been created, so the log starts with what
        // the test itself does.
        log.Clear();
        level->playfield.GetEvents().AddHandler(log);
        return *level;
    }

    void Use(CharacterType character)
    {
        if (CharacterTypeMethods::IsTirlo(character))
            booster = std::make_unique<ChargingBoosterTirlo>(config, level->playfield);
        else
            booster = GrobBoosters::Create(character, config, level->playfield);
    }

    // The charge after a turn in which these tiles went for that reason. Also tells from how many of them charge flies.
    int PlayTurn(std::string_view tiles, DisposeReasons reason, int* marked = nullptr)
    {
        using Legend = GridLegend;
        // The tiles leave a grid of their own, so the level the booster acts on stays untouched.
        // The legend's entries come before the standard ones, so "A" and "B" are chargers here and
        // not the glass and glue bubble they stand for elsewhere.
        GridPicture gone(tiles,
            Legend{{'A', {.type = BoosterChargerA}}, {'B', {.type = BoosterChargerB}}, {'i', {.type = IceBubble1}}, {'j', {.type = IceBubble3}},
                {'z', {.type = RuvoBooster}}});
        booster->OnTurnStarted();
        for (TileObject* t : gone.grid.GetTileObjects()) {
            // The tile is disposed before the booster hears of it, because the booster judges it
            // by the reason it then carries.
            t->Dispose(gone.playfield, reason);
            booster->OnObjectDisposed(*t);
            // Adds to the caller's count without resetting it, so one variable can sum up several
            // turns.
            if (marked)
                *marked += t->GetTirloBoosterIncrease() + t->GetGrobBoosterIncrease();
        }
        booster->OnTurnEnded();
        return booster->GetChargePercentage();
    }

    ChargingBoosterConfig config;
    EventLog log;
    std::unique_ptr<GridPicture> level;
    // Declared last and so destroyed first, while the level it was built on still exists. The log,
    // declared before the level, outlives it in turn.
    std::unique_ptr<IChargingBooster> booster;
};

TEST_F(ChargingBoosters, ChargeByHowTilesLeave)
{
    config.InitialCharge = 12;
    Use(TirloKavu);
    // 12 percent of 20 are 2.
    EXPECT_EQ(PlayTurn("r y\n", DisposeReasons::Disconnected), 10);
    int marked = 0;
    // The 2 units from the start were not raised by the disconnected tiles. Five matched ones make
    // 7 of 20, which is 35 percent, although just four tiles are marked.
    EXPECT_EQ(PlayTurn("r y g b p\n", DisposeReasons::Matched, &marked), 35);
    EXPECT_EQ(marked, 4);
    EXPECT_FALSE(booster->IsReady());
    // Sixteen more would make 23 of 20; the charge stops at 100 percent.
    EXPECT_EQ(PlayTurn("r r r r r r r r r r r r r r r r\n", DisposeReasons::Matched), 100);
    EXPECT_TRUE(booster->IsReady());

    Use(GrobHesk);
    // Unlike Kavu's, this charge rises by one unit a tile for each of the three reasons: 2, 4 and
    // then 6 of 20.
    EXPECT_EQ(PlayTurn("r y\n", DisposeReasons::Matched), 10);
    EXPECT_EQ(PlayTurn("r y\n", DisposeReasons::Disconnected), 20);
    EXPECT_EQ(PlayTurn("r y\n", DisposeReasons::Damaged), 30);
    // What its own shot destroys does not charge it.
    booster->Shoot(level->playfield);
    // The first turn after the shot brings nothing, and the one after it charges as usual again.
    EXPECT_EQ(PlayTurn("r y\n", DisposeReasons::Damaged), 0);
    EXPECT_EQ(PlayTurn("r y\n", DisposeReasons::Damaged), 10);
}

TEST_F(ChargingBoosters, ChargeFromTheirColorAndChargers)
{
    struct Case {
        CharacterType character;
        const char* tiles;
        DisposeReasons reason;
        int charge;
        int marked;
    };
    using enum DisposeReasons;
    config.SetBoosterStats({.ChargeThreshold = 30, .EffectPercent = 8});
    config.chargingStyle = ChargingStyle::ChargingLogicColored;
    Use(GrobRuvo);
    // Percentages are rounded up: 2 of 30 show as 7. In the row "z z r" two bubbles bring 3 units
    // each and the red one brings 1, so 7 of 30 show as 24. With eleven "z" the tenth reaches 30
    // units, which is why the last one is not marked. The chargers "A" and "B" each fill only one
    // of the two characters, and "A" does nothing when it is matched.
    for (const auto& [character, tiles, reason, charge, marked] : std::initializer_list<Case>{
             {TirloKavu, "r i g j b\n", Disconnected, 7, 2},
             {GrobHesk, "r i g j b g\n", Matched, 10, 3},
             // Nothing flies to a character whose booster is full.
             {TirloKavu, "A r\n", Damaged, 100, 1},
             {TirloKavu, "A\n", Matched, 0, 0},
             {TirloKavu, "B\n", Damaged, 0, 0},
             {GrobHesk, "r B\n", Damaged, 100, 1},
             // Each of Ruvo's bubbles brings 8 percent, rounded up to 3 of 30.
             {TirloKavu, "z z r\n", Matched, 24, 3},
             {TirloKavu, "z z z z z z z z z z z\n", Matched, 100, 10},
             {GrobHesk, "z\n", Matched, 0, 0},
         }) {
        // A new booster for each case, so no charge is carried over from the one before.
        Use(character);
        int charged = 0;
        EXPECT_EQ(PlayTurn(tiles, reason, &charged), charge) << tiles;
        EXPECT_EQ(charged, marked) << tiles;
    }

    // In the original style they are like any other.
    config.chargingStyle = ChargingStyle::ChargingLogicOriginal;
    Use(TirloKavu);
    // One unit each instead of three: 2 of 30, rounded up to 7 percent.
    EXPECT_EQ(PlayTurn("z z\n", Matched), 7);
}

TEST_F(ChargingBoosters, ThreeSpecialBubblesFillAGrob)
{
    config.chargingStyle = ChargingStyle::ChargingLogicSpecialBubbles;
    Use(GrobHesk);
    int marked = 0;
    // A third of 20 is rounded up to 7 units, so the two "B" make 14 of 20, or 70 percent; "A" and
    // the plain bubbles add nothing.
    EXPECT_EQ(PlayTurn("A B r g B\n", DisposeReasons::Matched, &marked), 70);
    EXPECT_EQ(PlayTurn("B B\n", DisposeReasons::Matched, &marked), 100);
    EXPECT_TRUE(booster->IsReady());
    // The count runs over both turns. The third "B" fills the booster, so the fourth is not
    // marked.
    EXPECT_EQ(marked, 3);
    Use(TirloKavu);
    // This style gives a Tirlo character nothing, not even for "A".
    EXPECT_EQ(PlayTurn("A B r g\n", DisposeReasons::Matched), 0);
}

TEST_F(ChargingBoosters, AreAlwaysFullWhenTheyNeedNoCharge)
{
    config.ChargeThreshold = 0;
    Use(TirloKavu);
    // A threshold of zero counts as full; no share of it is computed.
    EXPECT_EQ(PlayTurn("b\n", DisposeReasons::Matched), 100);
    EXPECT_TRUE(booster->IsReady());
}

TEST_F(ChargingBoosters, FilledAtOnceTheyGiveBackWhatWasCollected)
{
    // 30 percent of 24 are 7, and those are shown as 30 percent again.
    config.ChargeThreshold = 24;
    // 30 percent of 24 are 7.2, cut to 7 units; 7 of 24 are 29.2 percent, rounded up to 30.
    config.InitialCharge = 30;
    for (const CharacterType character : {TirloKavu, GrobKaldo}) {
        // Starts at a value that no surplus can have, so a signal that never comes is not taken
        // for a surplus of zero.
        int surplus = -1;
        std::string told;
        const auto listen = [&surplus](int percent) { surplus = percent; };
        engine::Connection tirlo = level->signals.Get<GameSignals::TirloChargeSurplus>().Listen(listen);
        // One listener serves both signals, as each character reports through only one of them and
        // the test wants just the number.
        engine::Connection grob = level->signals.Get<GameSignals::GrobChargeSurplus>().Listen(listen);
        engine::Connection fires = level->signals.Get<GameSignals::TargetedCharacterAction>().Listen([&told](CharacterViewEvent event, int side) {
            told += std::string(engine::GetEnumeratorName(event)) + ' ' + std::to_string(side) + ' ';
        });
        engine::Connection spent = level->signals.Get<GameSignals::BoosterChargeSpent>().Listen([&told] { told += "spent"; });
        Use(character);
        // Fills the booster without discarding the 7 units collected so far; the shot then reports
        // them as the surplus.
        booster->SetChargeFull();
        booster->Load();
        EXPECT_TRUE(booster->IsReady());
        EXPECT_EQ(booster->GetChargePercentage(), 100);
        booster->Shoot(level->playfield);
        EXPECT_FALSE(booster->IsLoaded());
        EXPECT_FALSE(booster->IsReady());
        EXPECT_EQ(surplus, 30);
        // Only the Tirlo character announces its shot and the spent charge through these two
        // signals; for the grob the text stays empty.
        EXPECT_EQ(told, character == TirloKavu ? "BoosterFiring 0 spent" : "");
        // An ordinary charge is gone with the shot.
        booster->Shoot(level->playfield);
        EXPECT_EQ(surplus, 0);
    }
}

// Navra shoots what another character would. That changes the shot, never the charge.
TEST_F(ChargingBoosters, TakeOverTheStrengthOfOthers)
{
    ChargingBoosterConfig other;
    // With a threshold of 1 and an initial charge of 100 percent this one would be full at once.
    // The booster below still showing 50 percent proves that the charge values are not taken over.
    other.SetBoosterStats({.InitialCharge = 100,
        .ChargeThreshold = 1,
        .DamagePerShot = 4,
        .ShotCount = 5,
        .explosionPattern = ExplosionStyle::radius_2_0,
        .explosionPatternSecondary = ExplosionStyle::oneTile,
        .PenetrationDistance = 6});
    config.InitialCharge = 50;
    Use(TirloNavra);
    booster->SetBoosterStatsFromConfig(other, level->playfield);
    const BoosterShotValues& values = level->playfield.GetBoosterShotValues();
    EXPECT_EQ(values.booster1ExplosionDamage, 4);
    EXPECT_EQ(values.booster1ExplosionStyle, ExplosionStyle::radius_2_0);
    EXPECT_EQ(values.booster1ExplosionStyleSecondary, ExplosionStyle::oneTile);
    EXPECT_EQ(values.booster1PenetrationDistance, 6);
    EXPECT_EQ(booster->GetChargePercentage(), 50);
    EXPECT_FALSE(booster->IsReady());

    int boosted = 0;
    engine::Connection carousel = level->signals.Get<GameSignals::BoostBubblesInCarousel>().Listen([&boosted](int count) { boosted = count; });
    Use(GrobKaldo);
    booster->SetBoosterStatsFromConfig(other, level->playfield);
    booster->Shoot(level->playfield);
    // The number of boosted bubbles is the other configuration's ShotCount.
    EXPECT_EQ(boosted, 5);
    EXPECT_EQ(values.booster2KaldoGrobExplosionStyle, ExplosionStyle::radius_2_0);
}

TEST_F(ChargingBoosters, AmmunitionLastsForThreeShots)
{
    config.chargingStyle = ChargingStyle::ChargingLogicAmmunition;
    Use(GrobKaldo);
    int uses = 3;
    // The charge stays at 100 percent until the last use is gone, so UsesRemaining is what tells
    // the shots apart: 3, 2, 1. The end of a turn neither refills nor lowers anything.
    for (const int chargeAfterShot : {100, 100, 0}) {
        EXPECT_TRUE(booster->IsReady());
        EXPECT_EQ(booster->UsesRemaining(), uses--);
        booster->Shoot(level->playfield);
        EXPECT_EQ(booster->GetChargePercentage(), chargeAfterShot);
        booster->OnTurnEnded();
        EXPECT_EQ(booster->GetChargePercentage(), chargeAfterShot);
    }
    EXPECT_FALSE(booster->IsReady());
}

TEST_F(ChargingBoosters, GrobsActOnTheGrid)
{
    struct Case {
        CharacterType grob;
        const char* after;
        const char* launched;
    };
    const engine::LogCapture errors;
    config.ShotCount = 3;
    config.ExplosionStyle = ExplosionStyle::radius_1_0;
    config.BlastRadius = 1;
    // Three shots are allowed, but the picture has only two targets, "r" and "w", so at most two
    // items are launched. Tolk launches one, as wood cannot be converted. In the drawings "?" is a
    // thrown tile that has no character of its own. Dunmo's blast of radius 1 also takes the "y"
    // beside the wood.
    for (const auto& [grob, after, launched] : std::initializer_list<Case>{
             {GrobTolk, "? . w y y y\n", "BoosterLaunched 1 GrobShotBasic\n"},
             {GrobRuvo, "? . ? y y y\n", "BoosterLaunched 2 GrobShotBasic\n"},
             {GrobHesk, "? . ? y y y\n", "BoosterLaunched 2 GrobShotHesk\n"},
             {GrobDunmo, ". . . . y y\n", "BoosterLaunched 2 GrobShotDunmo\n"},
             {GrobBrukk, ". . w y y y\n", "BoosterLaunched 2 GrobShotBrukk\n"},
             {GrobKaldo, "r . w y y y\n", "BoosterLaunched 0 GrobShotKaldo\n"},
             {GrobWistro, "r . w y y y\n", "BoosterLaunched 2 GrobShotWistro\n"},
             {GrobVorrik, "r . w y y y\n", ""},
         }) {
        // Each case needs the full picture again, as well as an empty log.
        Draw("r . w y y y\n");
        Use(grob);
        EXPECT_TRUE(booster->CanShoot(level->playfield));
        booster->Shoot(level->playfield);
        EXPECT_EQ(level->Draw(), after) << engine::GetEnumeratorName(grob);
        EXPECT_NE(log.GetText().find(launched), std::string::npos) << log.GetText();

        if (grob != GrobWistro)
            continue;
        // Wistro's shot leaves the grid as it was at first; the effect comes with the update after
        // the cascade. The list is copied so that the loop stays valid if an update changes the
        // grid's own list.
        const std::vector<TileObject*> objects = level->grid.GetTileObjects();
        for (TileObject* t : objects)
            t->UpdatePostCascade(level->playfield);
        EXPECT_EQ(level->Draw(), ". . w . y y\n");
        EXPECT_EQ(level->At(2, 0).GetHealth(), 2);
    }
    EXPECT_TRUE(errors.Has(engine::LogLevel::Error, "Wood cannot be converted"));
}

TEST_F(ChargingBoosters, ThrownTilesTakeThePlacesOfOthers)
{
    Draw("@ r\n").At(0, 0).Setup(level->playfield);
    GameCollision& collision = level->playfield.GetCollision();
    // The colliders are set up before the throw and not again after it, so the hit below is only
    // possible if throwing the mortar also gave it a collider.
    collision.SetupColliders(level->grid);
    collision.SetClipRect(engine::Rect::Around({}, {20, 20}));
    Use(GrobHesk);
    booster->Shoot(level->playfield);
    // The new tile is created first and the old one disposed last, with the launch told in
    // between.
    EXPECT_EQ(log.GetText(),
        "Created HeskMortar 1,0\n"
        "BoosterLaunched 1 GrobShotHesk\n"
        "Disposed BubbleColor1 1,0 Replaced\n");
    const TileObject& mortar = level->At(1, 0);
    // The mortar also takes over the bubble's tie to the wheel beside it.
    EXPECT_EQ(mortar.GetHostMover(), level->At(0, 0).AsMover());
    const engine::Vec2 target = GridUtils::HexToCoord(mortar.GetTilePos());
    const auto hit = collision.FindCollision(BubbleColor1, target - engine::Vec2{0, 5}, target, 0.1F);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->tileObjectHit, &mortar);
}

TEST_F(ChargingBoosters, GrobsThrowAsFarAndHardAsTheyHaveGrown)
{
    config.SetBoosterStats({.DamagePerShot = 3, .explosionRadius = 2});
    // "r" is the only target, and the stone lies two cells from it, so it is damaged only if the
    // radius of 2 is used.
    Draw("r . s\n");
    Use(GrobDunmo);
    booster->Shoot(level->playfield);
    EXPECT_EQ(level->At(2, 0).GetHealth(), 1);
}

TEST_F(ChargingBoosters, GrobsKnowWhetherThereIsATarget)
{
    const std::string tenRows = ". .\n . \n. .\n . \n. .\n . \n. .\n . \n. .\n . \n";
    const engine::LogCapture quiet;
    // Hesk needs a tile from the priority list: "r" or "w" will do, "s y" will not. Vorrik goes by
    // the colored bubbles instead, so "y" is enough for him and "w s" is not. In the last picture
    // the only bubble is in the uppermost of twelve rows, just above the lowest eleven, and so out
    // of reach for both.
    for (const auto& [picture, canThrow, canLend] : std::initializer_list<std::tuple<std::string, bool, bool>>{
             {"r y\n", true, true},
             {"w s\n", true, false},
             {"s y\n", false, true},
             {"r .\n . \n" + tenRows, false, false},
         }) {
        Draw(picture);
        Use(GrobHesk);
        EXPECT_EQ(booster->CanShoot(level->playfield), canThrow) << picture;
        Use(GrobVorrik);
        EXPECT_EQ(booster->CanShoot(level->playfield), canLend) << picture;
    }
    // A tile that is already disposed is no target any more, even though it matches the list.
    Draw("r\n").At(0, 0).Dispose(level->playfield, DisposeReasons::Popped);
    Use(GrobHesk);
    EXPECT_FALSE(booster->CanShoot(level->playfield));
}

TEST_F(ChargingBoosters, GrobsThrowIntoTheirRowsAndApart)
{
    // One tile in each of these rows, of which the game is about to reach the lowest eleven.
    const auto drawRows = [](std::string_view tiles) {
        std::string picture;
        for (std::size_t y = 0; y < tiles.size(); y++)
            picture += std::string(y % 2 == 0 ? "" : " ") + tiles[y] + (y % 2 == 0 ? " .\n" : " \n");
        return picture;
    };
    struct Case {
        const char* tiles;
        BoosterPositioning rows;
        std::set<int> hits;
    };
    using enum BoosterPositioning;
    const engine::LogCapture quiet;
    config.replacesPriority = {BubbleColor1};
    config.replacesFallback = {Wood};
    // Thirteen rows, of which 2 to 12 are in reach: Top is 2 to 5, Middle 6 to 9, Bottom 10 to 12.
    // A tile of the priority list is taken even outside the wanted rows, which is why 12 is hit in
    // the fourth case. A fallback tile is taken only inside them, so wood in row 3 is hit and wood
    // in row 12 is not. A lock in row 5 leaves 6 to 12, and Top then means 6 to 9.
    for (const auto& [tiles, rows, hits] : std::initializer_list<Case>{
             {"rrrrrrrrrrrrr", Top, {2, 3, 4, 5}},
             {"rrrrrrrrrrrrr", Middle, {6, 7, 8, 9}},
             {"rrrrrrrrrrrrr", Top | Bottom, {2, 3, 4, 5, 10, 11, 12}},
             // Rather to the wrong row than onto the wrong tile.
             {"...w........r", Top, {12}},
             {"r..w........w", Top, {3}},
             {"r...........w", Top, {}},
             // Not above a lock.
             {"rrrrr=rrrrrrr", Top, {6, 7, 8, 9}},
         }) {
        config.SetBoosterStats({.GrobBoosterPositioning = {rows}});
        std::set<int> found;
        // The target is random, so the rows of many seeds are collected. Comparing the whole set
        // shows both that each allowed row gets hit and that no other one does.
        for (int seed = 0; seed < 100; seed++) {
            // Seeded after drawing, since each new level starts with its own random numbers.
            Draw(drawRows(tiles)).random.SetSeed(seed * 1000);
            Use(GrobHesk);
            booster->Shoot(level->playfield);
            for (const TileObject* t : level->grid.GetTileObjects())
                if (t->GetTileObjectType() == HeskMortar)
                    found.insert(t->GetTileY());
        }
        EXPECT_EQ(found, hits) << tiles;
    }

    // Each throw has its own rows.
    config.SetBoosterStats({.ShotCount = 2, .GrobBoosterPositioning = {Bottom, Top}});
    Draw(drawRows("rrrrrrrrrrrrr"));
    Use(GrobHesk);
    booster->Shoot(level->playfield);
    // The thirteen drawn tiles keep places 0 to 12 in the list, even the replaced ones, so the two
    // mortars follow at 13 and 14 in the order they were thrown: first Bottom, then Top.
    EXPECT_GE(level->grid.GetTileObjects()[13]->GetTileY(), 10);
    EXPECT_LE(level->grid.GetTileObjects()[14]->GetTileY(), 5);

    // Without positions the rows do not matter. ShotCount is still 2, so the mortars follow the
    // four bubbles at places 4 and 5, and they must not be neighbors.
    config.GrobBoosterPositioning.clear();
    for (int seed = 0; seed < 20; seed++) {
        Draw("r r r r\n").random.SetSeed(seed * 1000);
        // A second generator with the same seed, taken before the booster is built. After two
        // throws of two numbers each, both must have arrived at the same seed.
        GameRandom chance(level->random.GetSeed());
        Use(GrobHesk);
        booster->Shoot(level->playfield);
        const std::vector<TileObject*>& objects = level->grid.GetTileObjects();
        EXPECT_GT(GridUtils::Distance(objects[4]->GetTilePos(), objects[5]->GetTilePos()), 1);
        // Each throw takes two random numbers, so that a level replays exactly.
        for (int i = 0; i < 4; i++)
            chance.Next();
        EXPECT_EQ(level->random.GetSeed(), chance.GetSeed());
    }
}

// A lent booster fires while Vorrik is already back: he neither weakens its shot nor loses charge before the player has chosen.
TEST_F(ChargingBoosters, VorrikLendsAShot)
{
    Use(GrobVorrik);
    std::function<void(CharacterType)> choose;
    bool isActivated = false;
    engine::Connection requested
        = level->signals.Get<GameSignals::GrobBoosterSelectionRequested>().Listen([&](const auto& callback) { choose = callback; });
    engine::Connection activated = level->signals.Get<GameSignals::VorrikGrobBoosterActivated>().Listen([&] { isActivated = true; });
    booster->SetChargeFull();
    // For Vorrik a shot only asks which booster to lend. The callback is kept so that the test can
    // look at the state before the answer: still charged, and nothing activated yet.
    booster->Shoot(level->playfield);
    EXPECT_TRUE(booster->IsReady());
    EXPECT_FALSE(isActivated);
    choose(GrobWistro);
    EXPECT_TRUE(isActivated);

    config.DamagePerShot = 3;
    Use(GrobWistro);
    config.DamagePerShot = 1;
    Use(GrobVorrik);
    // The shot values belong to the playfield and outlive the booster that set them. Wistro's 3 is
    // still there although Vorrik was built afterwards with a damage of 1.
    EXPECT_EQ(level->playfield.GetBoosterShotValues().booster2ExplosionDamage, 3);
}

}
}
