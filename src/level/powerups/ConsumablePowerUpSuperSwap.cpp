/*
 * Turns a tap on the button into the extra slot. TryToActivate asks first when uses are limited,
 * then Activate begins the using sequence and dispatches AdditionalSlotPowerUpActivated. The
 * sequence ends with AdditionalSlotPowerActive, a different signal that the constructor listens
 * for.
 */
#include "level/powerups/ConsumablePowerUpSuperSwap.h"
#include "level/LevelManager.h"
#include "level/powerups/InLevelPowerUpButton.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"

namespace zarn {

ConsumablePowerUpSuperSwap::ConsumablePowerUpSuperSwap(InLevelPowerUpButton& button)
    : ConsumablePowerUp(button)
{
    Listen<GameSignals::AdditionalSlotPowerActive>([this] { OnBoosterUsingSequenceEnded(); });
}

void ConsumablePowerUpSuperSwap::TryToActivate()
{
    if (GetHostButton().HasInfiniteAmount())
        Activate();
    else
        GetHostButton().AskForConfirmation({GetHostButton(), [this] { Activate(); }});
    ShowTutorialArrow();
}

void ConsumablePowerUpSuperSwap::Activate()
{
    // Begun before the dispatch, so that a listener that answers at once cannot end a sequence
    // that has not started.
    BeginUsingSequence();
    GetHostButton().SetUnusable();
    Dispatch<GameSignals::AdditionalSlotPowerUpActivated>();
    OnActivated();
}

void ConsumablePowerUpSuperSwap::Refresh()
{
    constexpr int TOO_FEW_TURNS = 2;
    const LevelManager& level = GetHostButton().GetLevelManager();
    // With 3 turns left it is usable, with 2 it is not; a level without logic counts as unusable
    // too.
    if (level.HasLogic() && level.GetLogic().GetWinCondition().GetRemainingTurnCount() > TOO_FEW_TURNS) {
        GetHostButton().SetUsable();
    } else if (!IsActivated()) {
        GetHostButton().SetUnusable();
        GetHostButton().SetDimmed();
    }
}

}
