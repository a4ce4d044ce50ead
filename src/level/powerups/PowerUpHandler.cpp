/*
 * Keeps track of the power-up in use and pays for it. Activation signals set m_activePowerUp,
 * while completion and cancellation reset it through SetActiveBoosterToNone. Payment runs
 * separately through Consume, which decides whether a use is free, comes from the ad or is
 * withdrawn from the inventory.
 */
#include "level/powerups/PowerUpHandler.h"
#include "audio/IAudioWrapper.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/carousel/CarouselLogic.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "services/ServiceSignals.h"
#include "services/levels/GameStateObject.h"

using namespace engine;

namespace zarn {

void PowerUpHandler::Inject(Container& services) { services.Get(m_gameStateObject, m_gridInput, m_audio, m_levelManager, m_inventory); }

void PowerUpHandler::Initialize()
{
    Listen<GameSignals::HammerBoosterActivated>([this] { m_activePowerUp = PowerUp::Hammer; });
    Listen<GameSignals::RainbowBoosterActivated>([this] {
        m_activePowerUp = PowerUp::Rainbow;
        m_audio->PostEvent("sfx/boosters/rainbowbubble_activated");
    });
    Listen<GameSignals::AdditionalSlotPowerUpActivated>([this] {
        // Set although it is reset three lines on: SetActiveBoosterToNone returns early when the
        // previous one is None, and would then not bring back a rainbow bubble. There is no target
        // to wait for, so the use is paid for at once.
        m_activePowerUp = PowerUp::SuperSwap;
        m_audio->PostEvent("sfx/boosters/superswap_activated");
        Consume(PowerUp::SuperSwap);
        SetActiveBoosterToNone();
    });
    Listen<GameSignals::PowerUpConsumed>([this](PowerUp powerUp) { Consume(powerUp); });
    Listen<GameSignals::PowerUpCompleted>([this] { SetActiveBoosterToNone(); });
    Listen<GameSignals::PowerUpCanceled>([this] { SetActiveBoosterToNone(); });
}

void PowerUpHandler::Consume(PowerUp powerUp)
{
    // None has to leave here, since it would equal an adPowerUp that is None too and otherwise be
    // withdrawn.
    if (powerUp == PowerUp::None || m_levelManager->HasInfiniteAmountOfPowerup(powerUp))
        return;
    // The power-up from the ad covers a single use: the first clears it, the next one of that type
    // is withdrawn.
    if (powerUp == m_gameStateObject->adPowerUp)
        m_gameStateObject->adPowerUp = PowerUp::None;
    else
        Withdraw(powerUp);
}

void PowerUpHandler::Withdraw(PowerUp powerUp)
{
    auto operation = std::make_unique<InventoryWithdrawOperation>("Level", ItemType::PowerUp, 1, PowerUpMethods::GetId(powerUp));
    operation->desc = m_gameStateObject->GetChapterAndLevel();
    m_inventory->ApplyOperation(std::move(operation));
    m_levelManager->GetLogic().GetWinCondition().OnPowerUpConsumed(powerUp);
    // Sent after the operation is applied, so that listeners read the new amount.
    Dispatch<GameSignals::InventorySync>();
}

void PowerUpHandler::SetActiveBoosterToNone()
{
    const PowerUp previous = std::exchange(m_activePowerUp, PowerUp::None);
    // After Rainbow nothing is restored, or the dispatch below would revive the booster that has
    // just ended. The carousel is only asked once the grid input is initialized.
    if (previous == PowerUp::None || previous == PowerUp::Rainbow || !m_gridInput->IsInitialized())
        return;
    // The last bubble is still a rainbow bubble, though the hammer took the stage for a moment.
    if (m_gridInput->GetCarouselLogic().HasOnlyRainbowBubbleLeftWithoutProperReplacedType())
        Dispatch<GameSignals::RainbowBoosterActivated>();
}

}
