#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// What a player can own, earn or buy.
enum class ItemType {
    Unknown = 0,
    SoftCurrency = 1,
    HardCurrency = 2,
    Lives = 3,
    Character = 4,
    CharacterTokens = 5,
    PowerUp = 6,
    GachaToken = 7,
    Experience = 8,
};
BOOST_DESCRIBE_ENUM(ItemType, Unknown, SoftCurrency, HardCurrency, Lives, Character, CharacterTokens, PowerUp, GachaToken, Experience)

}
