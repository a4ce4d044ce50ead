/*
 * Offers the cheats for the running level as buttons, and carries them out. Those that touch the
 * level's logic first ask FindLevel and do nothing but warn without one; gifts go to the inventory
 * and need no level, and jumps are handed to DebugUI. After changing the logic directly, the
 * methods announce it by a signal, a turn event or an update of the display.
 */
#include "tools/menu/LevelCheats.h"
#include "engine/core/TextFormatter.h"
#include "foundation/definitions/PowerUp.h"
#include "gridview/GridViewSignals.h"
#include "level/LevelManager.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/mailbox/TutorialMessageHandlers.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "services/ServiceSignals.h"
#include "services/levels/GameStateObject.h"
#include "tools/menu/DebugUI.h"
#include "tools/menu/ScreenShotSequence.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

constexpr int FEWEST_TURNS = 3;
constexpr int ROWS_ON_SCREEN = 10;
constexpr int HIGHEST_WIN_STREAK = 3;

}

void LevelCheats::OnCreated()
{
    // Every level begins with it.
    Listen<GameSignals::GridInputAllowed>([this] {
        // The wish in m_isAimingAssisted outlasts the level, but the setting lies in the level's
        // own calculator. Only "off" has to be carried over.
        if (!m_isAimingAssisted)
            SetAimingAssistance(false);
    });
}

void LevelCheats::Draw(DebugControls& controls)
{
    controls.Row().Label("Modify score");
    // A negative number brings its own sign; the plus has to be added.
    for (const int amount : {-1000, 1000, 10000})
        controls.SimpleButton((amount > 0 ? "+" : "") + std::to_string(amount), [this, amount] { CheatAddScore(amount); });
    controls.Row().Label("Consume turns");
    for (const int count : {1, 5})
        controls.SimpleButton(std::to_string(count), [this, count] { CheatConsumeTurns(count); });
    controls.Row().SimpleButton(m_isAimingAssisted ? "Aiming assistance enabled" : "Aiming assistance disabled", [this] {
        // The flag turns even when no level runs. Then SetAimingAssistance merely warns, and the
        // listener in OnCreated applies the choice to the next level.
        m_isAimingAssisted = !m_isAimingAssisted;
        SetAimingAssistance(m_isAimingAssisted);
    });
    controls.Row()
        .SimpleButton("Win Level",
            [this] {
                Dispatch<GameSignals::CheatWinLevel>();
                m_menu->SetOpen(false);
            })
        .SimpleButton("Lose Level", [this] {
            Dispatch<GameSignals::CheatLoseLevel>();
            m_menu->SetOpen(false);
        });
    controls.Row().SimpleButton("Full Booster Charge", [this] { CheatFullBoosterCharge(); }).SimpleButton("Clear screen", [this] {
        CheatClearCurrentScreen();
    });
    controls.Row().SimpleButton("Tut test", [this] { TestTutorial(); });
    GetObject().Get<ScreenShotSequence>()->Draw(controls);
    DrawPowerUps(controls);
    DrawLevelJumps(controls);
}

void LevelCheats::DrawPowerUps(DebugControls& controls)
{
    struct Gift {
        const char* label;
        PowerUp powerUp;
        bool beginsRow = false;
    };
    // The list lives only as long as the loop, so the button copies the power-up instead of
    // referring to the gift. Hammer and SuperSwap begin rows, which gives rows of two and three.
    for (const Gift& gift : {Gift{"Add Hammers ({0})", PowerUp::Hammer, true}, Gift{"Add Rainbows ({0})", PowerUp::Rainbow},
             Gift{"SuperSwaps ({0})", PowerUp::SuperSwap, true}, Gift{"ExtraMoves ({0})", PowerUp::ExtraMoves},
             Gift{"SuperCharges ({0})", PowerUp::SuperCharge}}) {
        if (gift.beginsRow)
            controls.Row();
        const int count = m_services->Get<ZarnInventory>().GetBoostersAmount(PowerUpMethods::GetId(gift.powerUp));
        controls.SimpleButton(FormatText(gift.label, count), [this, powerUp = gift.powerUp] { CheatAddPowerUp(powerUp); });
    }
}

void LevelCheats::DrawLevelJumps(DebugControls& controls)
{
    GameStateObject& state = m_services->Get<GameStateObject>();
    const int level = state.levelSequenceNumber;
    const auto addJump = [&](const char* label, int target) {
        controls.SimpleButton(FormatText("{0} ({1})", label, target), [this, target] { m_menu->GotoLevel(target); });
    };
    controls.Row();
    addJump("Prev level [PgDn]", level - 1);
    addJump("Next level [PgUp]", level + 1);
    controls.Row();
    addJump("Restart level", level);
    // One button steps through the tiers: 0, 1, 2, 3 and back to 0. A negative tier is shown as
    // the default and steps to 1.
    const int tier = state.cheatWinStreakLevel;
    controls.SimpleButton(tier <= 0 ? "Default win streak" : FormatText("Force Win Streak {0}", tier),
        [&state, tier] { state.cheatWinStreakLevel = tier >= HIGHEST_WIN_STREAK ? 0 : std::max(tier, 0) + 1; });
}

// The pointer is meant for use at once. Whoever waits for a frame must ask again, as
// CoChargeLeftOnceMore does.
LevelManager* LevelCheats::FindLevel() const
{
    const Ref<LevelManager>& level = m_services->Get<GameStateObject>().levelManager;
    if (level && level->HasLogic())
        return level.Get();
    LogWarning("Not in a level.");
    return nullptr;
}

void LevelCheats::CheatAddScore(int scoreChange)
{
    LevelManager* level = FindLevel();
    if (!level)
        return;
    LevelWinCondition& winCondition = level->GetLogic().GetWinCondition();
    // SetScore takes the new total, not the change: 5000 with -1000 becomes 4000. The signal then
    // lets the display follow.
    winCondition.SetScore(winCondition.GetScore() + scoreChange);
    Dispatch<GameSignals::UpdateVisibleScore>();
}

void LevelCheats::CheatConsumeTurns(int count)
{
    LevelManager* level = FindLevel();
    if (!level)
        return;
    LevelWinCondition& winCondition = level->GetLogic().GetWinCondition();
    // With 6 turns left and 5 asked for, 3 may go: there is a warning, and those 3 are still
    // consumed. With 2 left the difference is negative and becomes 0, so none go.
    const int most = std::max(0, winCondition.GetRemainingTurnCount() - FEWEST_TURNS);
    if (count > most)
        LogWarning("Can't consume below the minimum amount.");
    for (int i = 0; i < std::min(count, most); i++)
        winCondition.TurnConsumed();
    level->UpdateMovesCount();
}

void LevelCheats::CheatClearCurrentScreen()
{
    LevelManager* level = FindLevel();
    if (!level)
        return;
    ZarnGameLogic& logic = level->GetLogic();
    const GameGrid& grid = logic.GetGrid();
    // The clearing is framed as a turn of its own: start, disposal, end of the round, end of the
    // turn. Keep this order.
    logic.StartTurn();
    // Rows count downwards. With a height of 50 and 12 lines cleared, y runs from 28 to 49: ten
    // rows on the screen and the 12 below them. Empty cells and tiles that are no longer alive are
    // passed over.
    for (int y = grid.GetHeight() - logic.GetLinesCleared() - ROWS_ON_SCREEN; y < grid.GetHeight(); y++)
        for (int x = 0; x < grid.GetWidth(); x++)
            if (TileObject* t = grid.GetTileObjectAtPosition({x, y}); t && t->IsAlive())
                t->Dispose(logic, DisposeReasons::Damaged);
    logic.RoundEnd();
    logic.GetEvents().TurnEnded();
}

void LevelCheats::CheatFullBoosterCharge()
{
    LevelManager* level = FindLevel();
    if (!level)
        return;
    Dispatch<GameSignals::CheatFullBoosterCharge>(CharacterPosition::Both);
    level->GetLogic().GetEvents().TurnEnded();
    // Without a character on the right, the left one is charged a second time in the next frame.
    if (!m_services->Get<GameStateObject>().rightCharacter)
        BeginRoutine(CoChargeLeftOnceMore());
    m_menu->SetOpen(false);
}

Routine LevelCheats::CoChargeLeftOnceMore()
{
    co_await NextFrame();
    // The level may have ended during the wait, so it is looked up anew.
    if (LevelManager* level = FindLevel()) {
        Dispatch<GameSignals::CheatFullBoosterCharge>(CharacterPosition::Left);
        level->GetLogic().GetEvents().TurnEnded();
    }
}

void LevelCheats::CheatAddPowerUp(PowerUp powerUp)
{
    // The deposit comes before the signal, so that listeners already find the new amount.
    m_services->Get<ZarnInventory>().Apply<InventoryDepositOperation>("Cheat", ItemType::PowerUp, 1, PowerUpMethods::GetId(powerUp));
    Dispatch<GameSignals::InventorySync>();
}

// Leaves m_isAimingAssisted alone; the callers look after the flag.
void LevelCheats::SetAimingAssistance(bool isEnabled)
{
    if (LevelManager* level = FindLevel())
        level->GetLogic().GetShotCalculator().SetAssistanceEnabled(isEnabled);
}

void LevelCheats::TestTutorial()
{
    m_services->Get<Mailbox>().AddMessage<Mailbox::NonPersistentMessage>(
        Mailbox::ID_TUTORIAL, TutorialMessageHandler::CHARACTER_UPGRADE, 1, MessageImportance::Important);
}

}
