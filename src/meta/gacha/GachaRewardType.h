#pragma once
#include "foundation/definitions/CharacterType.h"
#include "foundation/definitions/PowerUp.h"
#include "meta/offers/BundleItem.h"

namespace zarn {

// Which piñata a loot table serves.
enum class LootTableCategory { Basic = 0, Premium = 1, Star = 2, FreeDailyPinata = 3 };
BOOST_DESCRIBE_ENUM(LootTableCategory, Basic, Premium, Star, FreeDailyPinata)

// What can fall out of a piñata.
enum class GachaRewardType {
    Unknown = 0,
    SoftCurrency = 1,
    HardCurrency = 2,
    // The amount is in minutes.
    UnlimitedLives = 3,
    Lives = 4,
    CharacterTokensTirloKavu = 10,
    CharacterTokensTirloDris = 11,
    CharacterTokensTirloUmbek = 12,
    CharacterTokensTirloQuenna = 13,
    CharacterTokensTirloTriska = 14,
    CharacterTokensTirloPirra = 15,
    CharacterTokensTirloBorum = 16,
    CharacterTokensTirloNavra = 17,
    CharacterTokensGrobTolk = 20,
    CharacterTokensGrobRuvo = 21,
    CharacterTokensGrobHesk = 22,
    CharacterTokensGrobDunmo = 23,
    CharacterTokensGrobBrukk = 24,
    CharacterTokensGrobKaldo = 25,
    CharacterTokensGrobWistro = 26,
    CharacterTokensGrobVorrik = 27,
    BoosterHammer = 30,
    BoosterRainbow = 31,
    BoosterSuperSwap = 32,
    BoosterExtraMoves = 33,
    BoosterSuperCharge = 34,
};
BOOST_DESCRIBE_ENUM(GachaRewardType, Unknown, SoftCurrency, HardCurrency, UnlimitedLives, Lives, CharacterTokensTirloKavu, CharacterTokensTirloDris,
    CharacterTokensTirloUmbek, CharacterTokensTirloQuenna, CharacterTokensTirloTriska, CharacterTokensTirloPirra, CharacterTokensTirloBorum,
    CharacterTokensTirloNavra, CharacterTokensGrobTolk, CharacterTokensGrobRuvo, CharacterTokensGrobHesk, CharacterTokensGrobDunmo,
    CharacterTokensGrobBrukk, CharacterTokensGrobKaldo, CharacterTokensGrobWistro, CharacterTokensGrobVorrik, BoosterHammer, BoosterRainbow,
    BoosterSuperSwap, BoosterExtraMoves, BoosterSuperCharge)

// What becomes of the tokens of characters that cannot grow any more.
enum class UnallowedRewardTypeHandlingMode {
    // They are drawn, and the player gets gems for them.
    ConversionToGems = 1,
    ExclusionFromLootTable = 2,
};

namespace GachaExtensionMethods {

constexpr bool IsCharacterTokens(GachaRewardType type) { return type >= GachaRewardType(10) && type < GachaRewardType(30); }
constexpr bool IsPowerUp(GachaRewardType type) { return type >= GachaRewardType(30); }

// These two throw when the one has no other.
CharacterType ToCharacterType(GachaRewardType type);
GachaRewardType ToRewardType(CharacterType character);
// None for what is no power-up.
PowerUp ToPowerUp(GachaRewardType type);
std::string ToPowerUpId(GachaRewardType type);

// The reward as the player's inventory knows it. Throws for what is none.
BundleItem ToInventoryItem(GachaRewardType type, int amount);

UnallowedRewardTypeHandlingMode GetUnAllowedRewardHandlingMode(LootTableCategory category);

}

}
