#include "level/GridInput.h"
#include "audio/IAudioWrapper.h"
#include "engine/draw/Painter.h"
#include "engine/draw/View.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Input.h"
#include "foundation/signals/GameSignals.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "level/LevelManager.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/turn/ZarnGameLogic.h"

using namespace engine;

namespace zarn {

static const ComponentType<GridInput> TYPE;

namespace {

// A touch this near to the catapult's bubbles swaps them.
constexpr float SWAP_RADIUS = 1.1F;
constexpr float DOT_DISTANCE = 0.4F;
constexpr float DOT_SIZE = 0.06F;

}

GridInput::GridInput()
    : m_readyForInput(
        "ReadyForInput", [this] { ConfigureShots(); }, [this] { Dispatch<GameSignals::GridInputDenied>(); }, [this] { ReadTouch(); })
    , m_doShot("DoShot", [this] { DoShot(); })
{
    m_waitForEngine.TransitionTo(&m_waitForView).When(FSM_EVENT_READY_FOR_INPUT);
    m_waitForView.TransitionTo(&m_readyForInput).When([this] { return m_gridView->IsIdle(); });
    m_readyForInput.TransitionTo(&m_doShot).When(FSM_EVENT_INPUT_DONE);
    m_doShot.TransitionTo(&m_waitForEngine).When([] { return true; });
    m_fsm.Start(&m_waitForEngine);
}

void GridInput::Inject(Container& container)
{
    m_input = &container.Get<Input>();
    m_view = &container.Get<View>();
    m_gridView = &container.Get<GridView>();
    m_levelManager = &container.Get<LevelManager>();
}

void GridInput::FirstTimeSetup()
{
    FeedInNewBubble();
    ShowBubbles();
}

void GridInput::FeedInNewBubble()
{
    ZarnGameLogic& logic = m_levelManager->GetLogic();
    const int turns = logic.GetWinCondition().GetRemainingTurnCount();
    for (int i = 0; i < std::min(turns, static_cast<int>(m_shotTypes.size())); ++i)
        if (TileObjectType& type = m_shotTypes[static_cast<std::size_t>(i)]; type == TileObjectType::Empty)
            type = logic.GetBubbleFeeder().GetNextBubble(logic.GetGrid().GetCountsOfColoredBubbles(), m_shotTypes[0], TileObjectType::Empty);
}

void GridInput::ShowBubbles()
{
    const std::array slots{m_cup.Get(), m_next.Get()};
    for (std::size_t i = 0; i < slots.size(); ++i) {
        for (const std::unique_ptr<SceneObject>& shown : slots[i]->GetChildren())
            shown->Destroy();
        if (m_shotTypes[i] != TileObjectType::Empty)
            m_gridView->CreateDetachedTileObjectView(m_shotTypes[i], *slots[i]);
    }
}

void GridInput::ConfigureShots()
{
    FeedInNewBubble();
    ShowBubbles();
    ZarnGameLogic& logic = m_levelManager->GetLogic();
    const Rect playArea = m_gridView->GetPlayArea();
    logic.GetCollision().SetClipRect(playArea);
    logic.GetShotCalculator().SetClipWindow(playArea);
    logic.GetShotCalculator().SetShotSource(GetObject().GetWorldPosition() - m_gridView->GetGlobalSpaceOffset());
    Dispatch<GameSignals::GridInputAllowed>();
}

void GridInput::ReadTouch()
{
    const PrimaryTouch& touch = m_input->GetPrimaryTouch();
    if (m_isPaused || touch.isTaken || (!touch.isDown && !touch.wentUp)) {
        m_isAiming = false;
        return;
    }
    const Vec2 point = m_view->ScreenToWorld(touch.screen, CameraKind::Level);
    if ((point - GetObject().GetWorldPosition()).GetLength() < SWAP_RADIUS) {
        m_isAiming = false;
        if (touch.wentUp)
            SwapBubbles();
    } else if (touch.wentUp) {
        Shoot(point);
    } else {
        Aim(point);
    }
}

void GridInput::Aim(Vec2 point)
{
    m_levelManager->GetLogic().GetShotCalculator().CalculateShot(GetActiveShotType(), point - m_gridView->GetGlobalSpaceOffset());
    m_isAiming = true;
}

bool GridInput::Shoot(Vec2 point)
{
    Aim(point);
    m_isAiming = false;
    const ShotPathResultCollection& shot = m_levelManager->GetLogic().GetShotCalculator().GetOutput();
    if (!IsReadyForInput() || !m_gridView->IsIdle() || !shot.IsValid())
        return false;
    Dispatch<GameSignals::BubbleLaunched>(shot);
    m_fsm.ProcessEvent(FSM_EVENT_INPUT_DONE);
    return true;
}

void GridInput::SwapBubbles()
{
    if (m_shotTypes[1] == TileObjectType::Empty)
        return;
    std::swap(m_shotTypes[0], m_shotTypes[1]);
    ShowBubbles();
    Dispatch<GameSignals::SwappingBubbles>();
}

void GridInput::DoShot()
{
    ZarnGameLogic& logic = m_levelManager->GetLogic();
    const TileObjectType type = std::exchange(m_shotTypes[0], m_shotTypes[1]);
    m_shotTypes[1] = TileObjectType::Empty;
    logic.LaunchCurrentBubble(type, {});
    ShowBubbles();
    logic.StartTurn();
    m_levelManager->OnPlayerInputDone();
}

void GridInput::OnDraw(Painter& painter)
{
    if (!m_isAiming)
        return;
    const Paint paint{.stacking = {.layer = 5}, .colour = {1, 1, 1, .8F}};
    for (const ShotPathResult& shot : m_levelManager->GetLogic().GetShotCalculator().GetOutput().GetResults()) {
        const std::vector<PathPoint> points = shot.path.GetAimLineSegmentPoints();
        for (std::size_t i = 1; i < points.size(); ++i) {
            const Vec2 way = points[i].coord - points[i - 1].coord;
            const float length = way.GetLength();
            for (float at = 0; at < length; at += DOT_DISTANCE)
                painter.DrawPlain({.origin = points[i - 1].coord + way * (at / length) + m_gridView->GetGlobalSpaceOffset()},
                    {{-DOT_SIZE, -DOT_SIZE}, {DOT_SIZE, DOT_SIZE}}, paint);
        }
    }
}

}
