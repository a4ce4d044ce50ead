/*
 * Sets up the automatic player and starts or stops it through the BotActive signal. Draw rebuilds
 * the controls from the page's members, and the buttons change those members, so a new value shows
 * when the page is drawn again. StartBot packs the members into a BotSetup together with the
 * chosen mode. Starting also speeds up the game clock, which StopBot sets back to normal.
 */
#include "tools/menu/BotPage.h"
#include "foundation/signals/BotSetup.h"
#include "level/LevelManager.h"
#include "level/bot/Bot.h"
#include "puzzle/LevelSignals.h"
#include "services/levels/GameStateObject.h"
#include "tools/menu/DebugControls.h"
#include "tools/menu/DebugUI.h"

using namespace engine;

namespace zarn {

namespace {

constexpr float SPEED = 10;

// A button that adds to a number.
void AddStep(DebugControls& controls, const char* label, int& number, int step)
{
    // The number is held by reference and changed only when the button's action runs, so it must
    // outlive the controls. The numbers passed in here are members of the page.
    controls.SimpleButton(label, [&number, step] { number += step; });
}

}

void BotPage::Draw(DebugControls& controls)
{
    DrawLevelChoice(controls, "Start level ", m_botStartLevel);
    DrawLevelChoice(controls, "End level  ", m_botEndLevel);
    controls.Row().Label("Move limit:");
    // These set the limit outright, while the steps after them change it by one from wherever it
    // stands.
    for (const int limit : {999, 30, 5})
        controls.SimpleButton(std::to_string(limit), [this, limit] { m_botMoveLimit = limit; });
    AddStep(controls, "-", m_botMoveLimit, -1);
    AddStep(controls, "+", m_botMoveLimit, 1);
    controls.Label(std::to_string(m_botMoveLimit));
    controls.Row().Label("Log Delivery").Toggle("Send logs to Orvel", m_botSendLogs, [this](bool sends) { m_botSendLogs = sends; });
    controls.Row().SimpleButton("Completely Random", [this] { StartBot(BotMode::CompletelyRandom); });
    controls.Row().SimpleButton("Random Group", [this] { StartBot(BotMode::RandomGroup); });
    controls.Row().SimpleButton("Biggest Group", [this] { StartBot(BotMode::BiggestGroup); });
    controls.Row().SimpleButton("Stop Bot", [this] { StopBot(); });
    const GameStateObject& state = m_services->Get<GameStateObject>();
    controls.Row().Label("Current level: " + std::to_string(state.levelSequenceNumber) + ":  " + state.levelSequenceName);
}

void BotPage::DrawLevelChoice(DebugControls& controls, const char* label, int& level)
{
    controls.Row().Label(label);
    AddStep(controls, "-", level, -1);
    AddStep(controls, "-10", level, -10);
    controls.Label(std::to_string(level));
    AddStep(controls, "+", level, 1);
    AddStep(controls, "+10", level, 10);
}

void BotPage::StartBot(BotMode mode)
{
    // This scale belongs to the whole runtime, not to the bot, and stays until something sets it
    // again.
    GetRuntime().GetClock().SetScale(SPEED);
    Dispatch<GameSignals::BotActive>(
        BotSetup{.mode = mode, .startLevel = m_botStartLevel, .endLevel = m_botEndLevel, .moveLimit = m_botMoveLimit, .sendLogs = m_botSendLogs});
    // On the map there is no level to go on with.
    if (!m_services->Get<GameStateObject>().levelManager)
        m_menu->GotoLevel(m_services->Get<Bot>().GetSetup().startLevel);
}

void BotPage::StopBot()
{
    GetRuntime().GetClock().SetScale(1);
    Dispatch<GameSignals::BotActive>(BotSetup{.mode = BotMode::Inactive, .startLevel = m_botStartLevel, .endLevel = m_botEndLevel});
}

}
