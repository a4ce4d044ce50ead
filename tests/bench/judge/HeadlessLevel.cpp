/*
 * Runs the game's logic without a screen and keeps what the player would have in hand and in
 * sight. A caller takes a shot from GetShots, aims it and then shoots; the aim stays in the
 * logic's shot calculator between the two calls. After each turn the catapult is filled again and
 * then the shot source and clip window are moved to fit the board, so the next aim starts from the
 * new state.
 */
#include "tests/bench/judge/HeadlessLevel.h"
#include "engine/draw/View.h"
#include "gridview/GridView.h"
#include "level/BoosterLoader.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "tests/puzzle/PlayedLevel.h"

using engine::Vec2;

namespace zarn {

namespace {

// The board never comes down further than this row.
constexpr int FIRST_BOTTOM_ROW = 8;
// From the middle of the bottom row up to the top of the screen, and down to the bubble in the catapult.
constexpr float TOP = 11 * 1.5F * GridUtils::HexSize;
constexpr float CATAPULT = 3.667F;

}

// m_logic is given m_random, m_view and m_signals, so these have to stand before it in the class.
// The view gets the playfield before Setup and shows it afterwards, and ShowBoard comes last
// because it reads which rows are visible.
HeadlessLevel::HeadlessLevel(const Level& level, const GameData& gameData, const LevelCharacters& characters, int seed)
    : m_random(seed)
    , m_logic(level, gameData, characters, {.random = m_random, .gridView = m_view, .signals = m_signals})
{
    m_view.SetPlayfield(m_logic);
    m_logic.Setup();
    m_view.Show(m_logic);
    // Counts add up if boosts follow each other before the earlier ones are used. The connection
    // is kept as a member, beside the count that it changes.
    m_boosting = m_signals.Get<GameSignals::BoostBubblesInCarousel>().Listen([this](int count) { m_boostedBubbles += count; });
    LoadCatapult();
    ShowBoard();
}

bool HeadlessLevel::IsEmpty() const
{
    return std::ranges::all_of(m_logic.GetGrid().GetTileObjects(), [](const TileObject* t) { return t->IsDisposed() || t->IsLaunchedBubble(); });
}

int HeadlessLevel::GetBottomRow() const
{
    const TileObject* lock = m_logic.GetGrid().GetBottomMostScrollLock();
    // The lowest of three rows, and rows count downwards. With 12 as the last visible row and no
    // lock the result is 12; with 5 it is 8.
    return std::max({FIRST_BOTTOM_ROW, m_view.GetVisibleRows().last, lock ? lock->GetTileY() + ScrollLockTileObject::ROWS_IN_SIGHT : 0});
}

std::vector<TileObjectType> HeadlessLevel::GetShots()
{
    // A loaded booster takes the place of both bubbles, which wait in m_bubbles until it is shot.
    if (m_logic.GetTirloBooster().IsLoaded())
        return {BoosterLoader::GetBoosterShot(m_logic.GetCharacters().left.type)};
    return m_bubbles;
}

const ShotPathResultCollection& HeadlessLevel::Aim(TileObjectType shot, float angle)
{
    // The target is a point one unit away from the catapult, so only its direction carries the
    // angle. The output belongs to the calculator, which is why the next aim replaces it.
    m_logic.GetShotCalculator().CalculateShot(shot, m_catapult + GameMath::Rotate({0, 1}, angle));
    return m_logic.GetShotCalculator().GetOutput();
}

void HeadlessLevel::Shoot(TileObjectType shot)
{
    Modifiers modifier = Modifiers::None;
    // Removes one bubble, even if both have the same color. The modifier is read before FinishTurn
    // sets it for the next bubble. A Tirlo's shot is not found here, so it flies without modifier
    // and uses up no boost.
    if (const auto bubble = std::ranges::find(m_bubbles, shot); bubble != m_bubbles.end()) {
        m_bubbles.erase(bubble);
        modifier = m_logic.GetBoosterShotValues().activeModifier;
        m_boostedBubbles = std::max(m_boostedBubbles - 1, 0);
    }
    m_logic.LaunchCurrentBubble(shot, modifier);
    m_logic.StartTurn();
    FinishTurn();
}

void HeadlessLevel::CallGrob()
{
    IChargingBooster& grob = m_logic.GetGrobBooster();
    if (!grob.IsReady() || !grob.CanShoot(m_logic))
        return;
    // Unlike Shoot, this starts no turn of its own, but the board may change as much, so the
    // catapult and the window are renewed as well.
    m_logic.LaunchGrobBooster();
    FinishTurn();
}

void HeadlessLevel::FinishTurn()
{
    PlayTurn(m_logic);
    LoadCatapult();
    ShowBoard();
}

// As the game does it: colors that are gone leave the catapult, and there are never more bubbles than turns.
void HeadlessLevel::LoadCatapult()
{
    const GameGrid& grid = m_logic.GetGrid();
    std::erase_if(m_bubbles, [&](TileObjectType bubble) {
        // Color codes count from 1 and the array from 0: code 3 is entry 2. Colors that are left
        // only beyond the scroll lock count as gone.
        return grid.GetCountsOfColoredBubblesBelowScrollLock().at(static_cast<std::size_t>(GetColorCode(bubble) - 1)) == 0;
    });
    // A loaded Tirlo's shot takes one of the remaining turns. With 2 turns left and the booster
    // loaded, one bubble is enough; with 1 turn left, none is added.
    const int turns = m_logic.GetWinCondition().GetRemainingTurnCount() - (m_logic.GetTirloBooster().IsLoaded() ? 1 : 0);
    while (static_cast<int>(m_bubbles.size()) < std::min(turns, 2))
        m_bubbles.push_back(m_logic.GetBubbleFeeder().GetNextBubble(
            grid.GetCountsOfColoredBubbles(), m_bubbles.empty() ? TileObjectType::Empty : m_bubbles.front(), TileObjectType::Empty));
    // Set anew after each turn, so that the boost ends with the last bubble it was meant for.
    m_logic.GetBoosterShotValues().activeModifier = m_boostedBubbles > 0 ? Modifiers::KaldoBooster : Modifiers::None;
}

void HeadlessLevel::ShowBoard()
{
    const engine::Rect firstRow = GridView::GetTileBlockArea({0, 0}, {m_logic.GetGrid().GetWidth() - 1, 0});
    // The window is one screen high, measured down from the top of the screen. Its upper edge
    // comes down to the lock's border line where that is lower, so no path leads past the lock.
    const IntVec2 belowLock{0, m_logic.GetCurrentScrollLockBorderLineY()};
    const float bottomLine = GridUtils::HexToCoord({0, GetBottomRow()}).y;
    m_catapult = {(firstRow.min.x + firstRow.max.x) / 2, bottomLine - CATAPULT};
    m_logic.GetShotCalculator().SetShotSource(m_catapult);
    m_logic.GetShotCalculator().SetClipWindow({.min = {firstRow.min.x, bottomLine + TOP - engine::View::FRAME.y},
        .max = {firstRow.max.x, std::min(bottomLine + TOP, GridView::GetTileBlockArea(belowLock, belowLock).max.y)}});
}

}
