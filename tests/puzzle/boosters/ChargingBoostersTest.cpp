#include "engine/core/Log.h"
#include "foundation/definitions/CharacterLevel.h"
#include "foundation/signals/GameSignals.h"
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
        config.ChargeThreshold = 20;
        config.replacesPriority = {BubbleColor1, Wood};
        Draw("r\n");
    }

    GridPicture& Draw(std::string_view picture)
    {
        booster.reset();
        level = std::make_unique<GridPicture>(picture);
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
        GridPicture gone(tiles,
            Legend{{'A', {.type = BoosterChargerA}}, {'B', {.type = BoosterChargerB}}, {'i', {.type = IceBubble1}}, {'j', {.type = IceBubble3}},
                {'z', {.type = RuvoBooster}}});
        booster->OnTurnStarted();
        for (TileObject* t : gone.grid.GetTileObjects()) {
            t->Dispose(gone.playfield, reason);
            booster->OnObjectDisposed(*t);
            if (marked)
                *marked += t->GetTirloBoosterIncrease() + t->GetGrobBoosterIncrease();
        }
        booster->OnTurnEnded();
        return booster->GetChargePercentage();
    }

    ChargingBoosterConfig config;
    EventLog log;
    std::unique_ptr<GridPicture> level;
    std::unique_ptr<IChargingBooster> booster;
};

TEST_F(ChargingBoosters, ChargeByHowTilesLeave)
{
    config.InitialCharge = 12;
    Use(TirloKavu);
    // 12 percent of 20 are 2.
    EXPECT_EQ(PlayTurn("r y\n", DisposeReasons::Disconnected), 10);
    int marked = 0;
    EXPECT_EQ(PlayTurn("r y g b p\n", DisposeReasons::Matched, &marked), 35);
    EXPECT_EQ(marked, 4);
    EXPECT_FALSE(booster->IsReady());
    EXPECT_EQ(PlayTurn("r r r r r r r r r r r r r r r r\n", DisposeReasons::Matched), 100);
    EXPECT_TRUE(booster->IsReady());

    Use(GrobHesk);
    EXPECT_EQ(PlayTurn("r y\n", DisposeReasons::Matched), 10);
    EXPECT_EQ(PlayTurn("r y\n", DisposeReasons::Disconnected), 20);
    EXPECT_EQ(PlayTurn("r y\n", DisposeReasons::Damaged), 30);
}

TEST_F(ChargingBoosters, ChargeFromTheirColourAndChargers)
{
    struct Case {
        CharacterType character;
        const char* tiles;
        DisposeReasons reason;
        int charge;
    };
    using enum DisposeReasons;
    config.chargingStyle = ChargingStyle::ChargingLogicColored;
    level->playfield.GetBoosterShotValues().rightCharEffectPercent = 15;
    for (const auto& [character, tiles, reason, charge] : std::initializer_list<Case>{
             {TirloKavu, "r i g j b\n", Disconnected, 10},
             {GrobHesk, "r i g j b g\n", Matched, 15},
             {TirloKavu, "A\n", Damaged, 100},
             {TirloKavu, "A\n", Matched, 0},
             {TirloKavu, "B\n", Damaged, 0},
             {GrobHesk, "r B\n", Damaged, 100},
             // Each of Ruvo's bubbles brings 15 percent.
             {TirloKavu, "z z r\n", Matched, 35},
             {GrobHesk, "z\n", Matched, 0},
         }) {
        Use(character);
        EXPECT_EQ(PlayTurn(tiles, reason), charge) << tiles;
    }
}

TEST_F(ChargingBoosters, FilledAtOnceTheyGiveBackWhatWasCollected)
{
    config.InitialCharge = 50;
    for (const CharacterType character : {TirloKavu, GrobKaldo}) {
        int surplus = -1;
        const auto listen = [&surplus](int percent) { surplus = percent; };
        engine::Connection tirlo = level->signals.Get<GameSignals::TirloChargeSurplus>().Listen(listen);
        engine::Connection grob = level->signals.Get<GameSignals::GrobChargeSurplus>().Listen(listen);
        Use(character);
        booster->SetChargeFull();
        booster->Load();
        EXPECT_TRUE(booster->IsReady());
        booster->Shoot(level->playfield);
        EXPECT_FALSE(booster->IsLoaded());
        EXPECT_FALSE(booster->IsReady());
        EXPECT_EQ(surplus, 50);
        // An ordinary charge is gone with the shot.
        booster->Shoot(level->playfield);
        EXPECT_EQ(surplus, 0);
    }
}

// Navra shoots what another character would. That changes the shot, never the charge.
TEST_F(ChargingBoosters, TakeOverTheStrengthOfOthers)
{
    ChargingBoosterConfig other;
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
    EXPECT_EQ(boosted, 5);
    EXPECT_EQ(values.booster2KaldoGrobExplosionStyle, ExplosionStyle::radius_2_0);
}

TEST_F(ChargingBoosters, AmmunitionLastsForThreeShots)
{
    config.chargingStyle = ChargingStyle::ChargingLogicAmmunition;
    Use(GrobKaldo);
    for (const int chargeAfterShot : {100, 100, 0}) {
        EXPECT_TRUE(booster->IsReady());
        booster->Shoot(level->playfield);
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
        Draw("r . w y y y\n");
        Use(grob);
        EXPECT_TRUE(booster->CanShoot(level->playfield));
        booster->Shoot(level->playfield);
        EXPECT_EQ(level->Draw(), after) << engine::GetEnumeratorName(grob);
        EXPECT_NE(log.GetText().find(launched), std::string::npos) << log.GetText();

        if (grob != GrobWistro)
            continue;
        const std::vector<TileObject*> objects = level->grid.GetTileObjects();
        for (TileObject* t : objects)
            t->UpdatePostCascade(level->playfield);
        EXPECT_EQ(level->Draw(), ". . w . y y\n");
        EXPECT_EQ(level->At(2, 0).GetHealth(), 2);
    }
    EXPECT_TRUE(errors.Has(engine::LogLevel::Error, "Wood cannot be converted"));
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
        config.GrobBoosterPositioning = {rows};
        std::set<int> found;
        for (int seed = 0; seed < 100; seed++) {
            Draw(drawRows(tiles)).random.SetSeed(seed * 1000);
            Use(GrobHesk);
            booster->Shoot(level->playfield);
            for (const TileObject* t : level->grid.GetTileObjects())
                if (t->GetTileObjectType() == HeskMortar)
                    found.insert(t->GetTileY());
        }
        EXPECT_EQ(found, hits) << tiles;
    }

    config.GrobBoosterPositioning.clear();
    config.ShotCount = 2;
    for (int seed = 0; seed < 20; seed++) {
        Draw("r r r r\n").random.SetSeed(seed * 1000);
        Use(GrobHesk);
        booster->Shoot(level->playfield);
        const std::vector<TileObject*>& objects = level->grid.GetTileObjects();
        EXPECT_GT(GridUtils::Distance(objects[4]->GetTilePos(), objects[5]->GetTilePos()), 1);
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
    booster->Shoot(level->playfield);
    EXPECT_TRUE(booster->IsReady());
    EXPECT_FALSE(isActivated);
    choose(GrobWistro);
    EXPECT_TRUE(isActivated);

    config.DamagePerShot = 3;
    Use(GrobWistro);
    config.DamagePerShot = 1;
    Use(GrobVorrik);
    EXPECT_EQ(level->playfield.GetBoosterShotValues().booster2ExplosionDamage, 3);
}

}
}
