#pragma once
#include "engine/core/Describe.h"
#include <functional>

namespace zarn {

class CharacterConfig;

// How far the player is with a character.
struct CharacterState {
    bool unlocked = false;
    // 0 for one that the player does not have.
    int level = 0;
    int tokensCount = 0;
};
BOOST_DESCRIBE_STRUCT(CharacterState, (), (unlocked, level, tokensCount))

// Hear of each character that comes or grows, at once.
struct GrowthCalls {
    std::function<void(const CharacterConfig&)> onUnlocked = {};
    std::function<void(const CharacterConfig&)> onUpgraded = {};
};

}
