/*
 * Lists the features under fixed numbers and describes them by name. The numbers are written out
 * and leave gaps, so a feature can be added without shifting the others.
 */
#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// What opens to the player at a certain level of the saga.
enum class UnlockableFeature {
    Undefined = 0,
    Pinata = 10,
    Pinata_Premium = 11,
    Quests = 20,
    ChapterMenu = 21,
    ProfileView = 22,
    FreeCharacterSelection = 23,
    // The five Powerup_ features are paired with power-ups in the table behind PowerUpMethods; a
    // new one needs a row there to count as a power-up.
    Powerup_Hammer = 31,
    Powerup_Rainbowbubble = 32,
    Powerup_Superswap = 33,
    Powerup_ExtraMoves = 34,
    Powerup_SuperCharge = 35,
    Event_StarTournament = 40,
    Win_Streak = 50,
    RetryWithAdPowerUp = 101,
    InstantCharge = 102,
};
BOOST_DESCRIBE_ENUM(UnlockableFeature, Undefined, Pinata, Pinata_Premium, Quests, ChapterMenu, ProfileView, FreeCharacterSelection, Powerup_Hammer,
    Powerup_Rainbowbubble, Powerup_Superswap, Powerup_ExtraMoves, Powerup_SuperCharge, Event_StarTournament, Win_Streak, RetryWithAdPowerUp,
    InstantCharge)

}
