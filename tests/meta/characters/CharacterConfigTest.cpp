/*
 * Checks how a character's settings, read from JSON, answer questions about its levels, stats and
 * texts. Three of the tests build one small character in memory and vary its type or its levels,
 * while the last reads the game's own file and holds each character in it to the same few demands.
 * Levels and stats are both numbered from 1.
 */
#include "meta/characters/CharacterConfig.h"
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

CharacterConfig MakeCharacter(const std::string& type, const std::string& levels)
{
    const std::string text = R"({"characters": [{"type": ")" + type + R"(", "statNames": ["area"], "levels": )" + levels + "}]}";
    // The result is returned by value, so the character is copied out before the record it was
    // read from goes away.
    return engine::Record<Characters>::ReadText(text, "characters").characters.at(0);
}

}

TEST(CharacterConfig, GivesTheNearestLevel)
{
    const CharacterConfig kavu = MakeCharacter("TirloKavu", R"([{"UpgradeCost": 10}, {"UpgradeCost": 20}, {"UpgradeCost": 30}])");
    // A level outside the list is moved to its nearer end: 2 reads the second entry, 20, while -1
    // and 0 give the first and 99 the last.
    for (const auto& [level, cost] : {std::pair(-1, 10), {0, 10}, {1, 10}, {2, 20}, {99, 30}})
        EXPECT_EQ(kavu.GetLevelConfig(level).UpgradeCost, cost) << level;
    EXPECT_EQ(kavu.GetMaxLevelConfig()->UpgradeCost, 30);

    const CharacterConfig empty = MakeCharacter("TirloKavu", "[]");
    // Without entries there is no nearest one, so asking for a level throws, whereas the highest
    // level is merely reported as absent.
    EXPECT_THROW(empty.GetLevelConfig(1), std::logic_error);
    EXPECT_FALSE(empty.GetMaxLevelConfig());
}

TEST(CharacterConfig, StatsCountTheUpgradesThatChangedThem)
{
    // The fields change at different steps: DamagePerShot only at level 3, InitialCharge and
    // ShotCount at levels 2 and 3, EffectPercent and PenetrationDistance not at all. A stat that
    // followed the wrong field would therefore tend to show another count.
    const char* levels = R"([
        {"InitialCharge": 0, "DamagePerShot": 1, "EffectPercent": 5, "ShotCount": 1, "PenetrationDistance": 1, "explosionPattern": "radius_1_0"},
        {"InitialCharge": 10, "DamagePerShot": 1, "EffectPercent": 5, "ShotCount": 2, "PenetrationDistance": 1, "explosionPattern": "radius_1_5", "explosionPatternSecondary": "none"},
        {"InitialCharge": 20, "DamagePerShot": 2, "EffectPercent": 5, "ShotCount": 3, "PenetrationDistance": 1, "explosionPattern": "radius_1_5", "explosionPatternSecondary": "oneTile"}
    ])";
    struct Case {
        const char* type;
        int area, power;
    };
    for (const Case& c : {Case{"TirloKavu", 1, 1}, Case{"TirloTriska", 2, 1}, Case{"TirloDris", 0, 1}, Case{"GrobTolk", 2, 1}, Case{"GrobRuvo", 2, 0},
             Case{"None", 0, 1}}) {
        const CharacterConfig character = MakeCharacter(c.type, levels);
        EXPECT_EQ(character.GetStatForLevel(3, 1), c.area) << c.type;
        // Level 9 lies beyond the three entries, and the count stops with the last of them.
        EXPECT_EQ(character.GetStatForLevel(9, 2), c.power) << c.type;
        EXPECT_EQ(character.GetStatForLevel(3, 3), 2) << c.type;
        EXPECT_EQ(character.GetStatForLevel(1, 1), 0) << c.type;
        EXPECT_EQ(character.GetStatForLevel(3, 4), 0) << c.type;
    }
    EXPECT_EQ(MakeCharacter("TirloKavu", levels).GetPowerForLevel(2), 0);
}

TEST(CharacterConfig, NamesItsTexts)
{
    const CharacterConfig tolk = MakeCharacter("GrobTolk", "[]");
    EXPECT_EQ(tolk.GetDisplayNameKey(), "character.name.tolk");
    EXPECT_EQ(tolk.GetCollectionAbilityNameKey(), "character.ability.name.tolk");
    EXPECT_EQ(tolk.GetStatName(1), "area");
    // The one name given belongs to stat 1, so its neighbours on both sides are missing.
    EXPECT_EQ(tolk.GetStatName(0), "[MISSING]");
    EXPECT_EQ(tolk.GetStatName(2), "[MISSING]");
}

TEST(CharacterConfig, EveryCharacterOfTheGameIsComplete)
{
    // Capturing has to begin before the file is read, or warnings from the reading would go
    // unnoticed.
    const engine::LogCapture log;
    const auto all = engine::Record<Characters>::ReadFile(CONTENT_FOLDER + "/balance/characters.json");
    EXPECT_EQ(all.characters.size(), 16U);
    for (const CharacterConfig& character : all.characters) {
        EXPECT_GT(character.GetMaxLevel(), 1) << character.GetCharacterID();
        EXPECT_FALSE(character.GetCollectionImage().IsEmpty()) << character.GetCharacterID();
        for (int stat = 1; stat <= 3; stat++)
            EXPECT_NE(character.GetStatName(stat), "[MISSING]") << character.GetCharacterID();
    }
    EXPECT_FALSE(log.Has(engine::LogLevel::Warning, ""));
}

}
