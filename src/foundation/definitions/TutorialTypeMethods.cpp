/*
 * Maps a lesson to the power-up it teaches through a plain switch that keeps no state.
 */
#include "foundation/definitions/TutorialTypeMethods.h"
#include "foundation/definitions/PowerUp.h"
#include "foundation/signals/LevelTutorialType.h"

namespace zarn {

PowerUp TutorialTypeMethods::GetEquivalentPowerUp(LevelTutorialType type)
{
    switch (type) {
    case LevelTutorialType::HammerTutorial:
        return PowerUp::Hammer;
    case LevelTutorialType::RainbowBubbleTutorial:
        return PowerUp::Rainbow;
    // Two lessons share this power-up, so the mapping can't be turned round to a single lesson.
    case LevelTutorialType::SuperSwapInLevelTutorial:
    case LevelTutorialType::SuperSwapPreLevelTutorial:
        return PowerUp::SuperSwap;
    case LevelTutorialType::ExtraMovesPowerupTutorial:
        return PowerUp::ExtraMoves;
    case LevelTutorialType::SuperChargeTutorial:
        return PowerUp::SuperCharge;
    // Lessons such as AimingTutorial end here, so a caller gets None and no exception.
    default:
        return PowerUp::None;
    }
}

}
