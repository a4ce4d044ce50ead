#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// How the automatic player picks its shots.
enum class BotMode {
    Inactive = 0,
    CompletelyRandom = 1,
    RandomGroup = 2,
    BiggestGroup = 3,
};
BOOST_DESCRIBE_ENUM(BotMode, Inactive, CompletelyRandom, RandomGroup, BiggestGroup)

// The orders for the automatic player: which levels to play, how, and what to write down.
struct BotSetup {
    BotMode mode = BotMode::Inactive;
    // After the last level it starts again at the first.
    int startLevel = 0;
    int endLevel = 0;
    // Every level gets this number of turns.
    int moveLimit = 0;
    bool sendLogs = false;
    // Adds free turns where a player would be asked to buy some.
    bool cheatMoreMoves = true;
    // Keeps the log of the level in play when the bot is started again.
    bool preserveLogs = false;
};

}
