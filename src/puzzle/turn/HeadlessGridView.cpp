/*
 * Answers a triggered hammer by dispatching its completion, consumes the turn bonus when a turn
 * ends, and reports the last rows not yet cleared as visible.
 */
#include "puzzle/turn/HeadlessGridView.h"
#include "engine/core/SignalHub.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/GameLogic.h"
#include <algorithm>

namespace zarn {

void HeadlessGridView::Show(GameLogic& logic)
{
    m_logic = &logic;
    m_playfield = &logic;
    logic.GetEvents().AddHandler(*this);
    engine::SignalHub& signals = logic.GetSignals();
    m_hammerTriggered
        = signals.Get<GameSignals::HammerBoosterTriggered>().Listen([&signals] { signals.Get<GameSignals::HammerCompleted>().Dispatch(); });
}

void HeadlessGridView::TurnEnded() { m_logic->GetWinCondition().ConsumeTurnBonus(); }

RowRange HeadlessGridView::GetVisibleRows() const
{
    // As many as fit on a phone.
    constexpr int ROWS_ON_SCREEN = 13;
    // With a height of 40 and 5 lines cleared this gives rows 22 to 34; with 8 and 0, rows 0 to 7.
    const int last = m_playfield->GetGrid().GetHeight() - m_playfield->GetLinesCleared() - 1;
    return {std::max(last - ROWS_ON_SCREEN + 1, 0), last};
}

}
