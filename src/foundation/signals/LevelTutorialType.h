/*
 * Numbers the lessons and describes them by name. The type is also declared ahead without its
 * enumerators in TutorialTypeMethods.h, so its underlying type must stay int or both declarations
 * must change together.
 */
#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// What a tutorial around or inside a level teaches.
enum class LevelTutorialType {
    Undefined = 0,
    AimingTutorial = 10,
    MatchingTutorial = 20,
    BouncingTutorial = 21,
    BurstTutorial = 22,
    SwapTutorial = 23,
    CancelTutorial = 24,
    AutoAimTutorial = 25,
    ScoreTutorial = 30,
    RescueTutorial = 31,
    EnemiesTutorial = 32,
    PopAllBubblesTutorial = 33,
    OpenLocksTutorial = 34,
    CollectCollectiblesTutorial = 35,
    // The lessons from 40 to 42 and from 70 to 72 are those that GetEquivalentPowerUp maps to a
    // power-up. Another such lesson needs a case there, or it yields None.
    HammerTutorial = 40,
    RainbowBubbleTutorial = 41,
    SuperSwapInLevelTutorial = 42,
    SuperSwapPreLevelTutorial = 70,
    ExtraMovesPowerupTutorial = 71,
    SuperChargeTutorial = 72,
    GlueTutorial = 100,
    PortalTutorial = 101,
    InstantChargeTutorial = 200,
};
// A lesson left out of this list has no described name.
BOOST_DESCRIBE_ENUM(LevelTutorialType, Undefined, AimingTutorial, MatchingTutorial, BouncingTutorial, BurstTutorial, SwapTutorial, CancelTutorial,
    AutoAimTutorial, ScoreTutorial, RescueTutorial, EnemiesTutorial, PopAllBubblesTutorial, OpenLocksTutorial, CollectCollectiblesTutorial,
    HammerTutorial, RainbowBubbleTutorial, SuperSwapInLevelTutorial, SuperSwapPreLevelTutorial, ExtraMovesPowerupTutorial, SuperChargeTutorial,
    GlueTutorial, PortalTutorial, InstantChargeTutorial)

}
