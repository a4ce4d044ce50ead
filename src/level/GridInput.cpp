/*
 * Takes a touch, or the bot's choice, through to a finished move with two state machines, one
 * inside the other. The outer one, m_fsm, orders the phases of a move; the inner one,
 * m_fsmProcessInput, decides how input is read and is updated only in ReadyForInput. Aiming leaves
 * its path in the shot calculator, LaunchBubble checks that path, and DoShot then spends the
 * bubble or the hammer. Inject, OnCreated and FirstTimeSetup must have run, in this order, before
 * StartInput opens the first move.
 */
#include "level/GridInput.h"
#include "engine/draw/View.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Input.h"
#include "engine/ui/TouchTarget.h"
#include "gridview/GridView.h"
#include "gridview/GridViewSignals.h"
#include "gridview/TileObjectView.h"
#include "gridview/decorators/GrobBoosterDecorator.h"
#include "level/LevelManager.h"
#include "level/bot/Bot.h"
#include "level/bot/BotDataCollector.h"
#include "level/carousel/CarouselLogic.h"
#include "level/effects/GameViewEffects.h"
#include "level/effects/GridHighlighting.h"
#include "level/previews/AimLinePreviewHandler.h"
#include "level/previews/DamagePreviewHandler.h"
#include "level/previews/GameHudFadingHandler.h"
#include "level/previews/HammerPreviewHandler.h"
#include "level/previews/UmbekPreviewHandler.h"
#include "meta/characters/CharacterConfig.h"
#include "presentation/crew/CatapultView.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameStateObject.h"

using namespace engine;

namespace zarn {

static const ComponentType<GridInput> TYPE;

namespace {

// A shorter aim is a tap, which fires only where the shot goes to the tapped place.
constexpr double AIMING_CONSIDERED_TAP_THRESHOLD = 0.3;
// A finger that moves less aims at the same point.
constexpr float SAME_POINT = 0.00316F;

}

// The callbacks of a state come in the order enter, exit, update. They use services and the
// carousel logic, which do not exist yet at this point, so none of them may run before
// FirstTimeSetup. The outer machine can start here because WaitForEngine has no callbacks.
GridInput::GridInput()
    : m_regularInput(
        "RegularInput", [this] { OnEnterInputRegular(); }, {}, [this] { OnUpdateInputRegular(); })
    , m_hammerInput(
          "HammerInput", [this] { OnEnterInputHammer(); }, [this] { m_gameHud->GetTopBlocker().SetEnabled(true); }, [this] { OnUpdateInputHammer(); })
    , m_botInput(
          "BotInput", [this] { m_previews.GetPreviewHandler<BotDataCollector>()->SetActive(true); },
          [this] { m_previews.GetPreviewHandler<BotDataCollector>()->SetActive(false); }, [this] { UpdateBotAiming(); })
    , m_feedInNewBubble("FeedInNewBubble", [this] { FeedInNewBubble(); })
    , m_loadChargingBooster("LoadChargingBooster", [this] { BeginRoutine(m_boosters.CoChargeBoosters()); })
    , m_readyForInput(
          "ReadyForInput", [this] { OnEnterInput(); }, [this] { OnExitInput(); }, [this] { m_fsmProcessInput.Update(); })
    , m_doShot("DoShot", [this] { DoShot(); })
    , m_swappingBubble("SwappingBubble",
          [this] {
              GetLogic().GetShotCalculator().OnShotFired();
              // The carousel reports back when the swap is over, and until then the state stays
              // here, so no shot can be launched halfway through.
              m_carouselLogic->SwapBubbles([this] { m_fsm.ProcessEvent(FSM_EVENT_CONTINUE); });
          })
    , m_waitForRainbowBubble("WaitForRainbowBubble")
    , m_addingRainbowBubble("AddingRainbowBubble",
          [this] {
              m_carouselLogic->ChangeActiveBubbleToSpecialBubble(TileObjectType::RainbowBubble, [this] { m_fsm.ProcessEvent(FSM_EVENT_CONTINUE); });
              m_levelManager->UpdateMovesCount();
          })
    , m_launchAutoBooster("LaunchAutoBooster", [this] { m_boosters.LaunchAutoBooster(); })
    , m_instantCharge(
          "InstantCharge",
          [this] {
              OnExitInput();
              BeginRoutine(m_boosters.CoChargeBoosters());
          },
          [this] { OnEnterInput(); })
{
    ConnectStates();
}

GridInput::~GridInput() = default;

void GridInput::ConnectStates()
{
    // StartInput sends this event, and no other state has a transition for it.
    m_waitForEngine.TransitionTo(&m_waitForView).When(FSM_EVENT_READY_FOR_INPUT);
    // What the hammer hits may be gone before it is lifted again.
    m_waitForView.TransitionTo(&m_feedInNewBubble).When([this] {
        return !m_gridView->AreBlockingActionsRunning() && !m_gameViewEffects->IsHammerStriking();
    });
    m_feedInNewBubble.TransitionTo(&m_loadChargingBooster).When(FSM_EVENT_CONTINUE);
    m_loadChargingBooster.TransitionTo(&m_readyForInput).When(FSM_EVENT_CONTINUE);

    m_readyForInput.TransitionTo(&m_waitForRainbowBubble).When(FSM_EVENT_INIT_RAINBOW_BUBBLE);
    // Finished has no transition that leads out of it, so once a level is over no further move
    // begins.
    m_readyForInput.TransitionTo(&m_finished).When([this] { return m_levelManager->IsLevelFinished(); });
    m_readyForInput.TransitionTo(&m_swappingBubble).When(FSM_EVENT_SWAP_BUBBLE);
    m_readyForInput.TransitionTo(&m_launchAutoBooster).When(FSM_EVENT_LAUNCH_AUTO_BOOSTER);
    m_readyForInput.TransitionTo(&m_doShot).When(FSM_EVENT_INPUT_DONE);
    // Pausing is a condition and not an event: SetPaused merely sets the flag. A pause asked for
    // during a shot takes hold when ReadyForInput comes round again.
    m_readyForInput.TransitionTo(&m_paused).When([this] { return m_isPaused; });
    m_readyForInput.TransitionTo(&m_debugUI).When([this] { return m_gameStateObject->isDebugMenuOpen; });
    m_readyForInput.TransitionTo(&m_instantCharge).When(FSM_EVENT_INIT_INSTANT_BOOSTER);
    // A borrowed booster is fired without DoShot, so this is its own way back to waiting for the
    // next StartInput.
    m_readyForInput.TransitionTo(&m_waitForEngine).When(FSM_EVENT_BORROWED_BOOSTER_FIRED);

    m_waitForRainbowBubble.TransitionTo(&m_addingRainbowBubble).When(FSM_EVENT_ADD_RAINBOW_BUBBLE);
    m_waitForRainbowBubble.TransitionTo(&m_readyForInput).When(FSM_EVENT_POWER_UP_CANCELED);
    for (FSM::State* state : {&m_addingRainbowBubble, &m_swappingBubble, &m_instantCharge})
        state->TransitionTo(&m_readyForInput).When(FSM_EVENT_CONTINUE);
    // After a shot or a booster the round begins at the front again, so the catapult is fed and
    // loaded before the next aim. A swap or a rainbow bubble goes straight back to ReadyForInput,
    // since it uses up no turn.
    for (FSM::State* state : {&m_launchAutoBooster, &m_doShot})
        state->TransitionTo(&m_waitForEngine).When(FSM_EVENT_CONTINUE);
    m_paused.TransitionTo(&m_readyForInput).When([this] { return !m_isPaused; });
    // Whoever was in the menu may have charged the shooter.
    m_debugUI.TransitionTo(&m_loadChargingBooster).When([this] { return !m_gameStateObject->isDebugMenuOpen; });

    // The inner machine gets no events and goes by these conditions alone. It stands still between
    // moves, so after a hammer blow it leaves HammerInput only when the player may act again.
    m_regularInput.TransitionTo(&m_hammerInput).When([this] { return m_hammerAimingActive; });
    m_regularInput.TransitionTo(&m_botInput).When([this] { return m_bot && m_bot->IsAiming(); });
    // BotInput can be entered only when there is a bot, so the pointer needs no check here.
    m_botInput.TransitionTo(&m_regularInput).When([this] { return !m_bot->IsAiming(); });
    m_hammerInput.TransitionTo(&m_regularInput).When([this] { return !m_hammerAimingActive; });
    m_fsm.Start(&m_waitForEngine);
}

void GridInput::Inject(Container& container)
{
    m_services = &container;
    m_boosters.Inject(container);
    container.Get(m_templates, m_gridView, m_levelManager, m_gridHighlighting, m_catapultView, m_gameHud, m_gameViewEffects, m_gameStateObject);
    // The bot is looked up with Find because it may be absent; m_bot is then null, and each use
    // outside BotInput has to check it.
    m_bot = container.Find<Bot>();
}

void GridInput::OnCreated()
{
    const GameConfigData::InputConfig settings = m_services->Get<GameConfig>().GetInputSettings();
    m_inputDiscardWindow = settings.m_discardWindow;
    m_inputAveragingWindow = settings.m_averagingWindow;
    m_inputAverage = settings.m_averagingMethod;
    // The settings name a curve by its id. An unknown id falls back to the first curve, and at(0)
    // throws if the scene lists none, so the list needs at least one entry.
    const auto named = std::ranges::find(m_sensitivityCurves, settings.curveId, &SensitivityCurve::id);
    m_inputState
        = std::make_unique<InputState>(m_services->Get<Input>(), m_services->Get<View>(), GetClock(), GetObject(), m_bubbleCarousel->GetObject(),
            InputState::Tuning{.sensitivityCurve = named != m_sensitivityCurves.end() ? *named : m_sensitivityCurves.at(0),
                .maxVelocity = settings.maxVelocity,
                .velocityTimeWindow = settings.velocityTimeWindow});
}

void GridInput::OnUpdate()
{
    // The touch comes first, so that the states below work with this frame's finger and not with
    // the last one's.
    m_inputState->Update();
    m_fsm.Update();
}

ZarnGameLogic& GridInput::GetLogic() const { return m_levelManager->GetLogic(); }
TileObjectType GridInput::GetActiveShotType() const { return m_carouselLogic->GetActiveShotType(); }

// The order matters: the bot's collector takes a reference to the carousel logic, RegularInput
// switches the previews on, and the signal handlers use all of these. Once m_carouselLogic is set,
// IsInitialized is true.
void GridInput::FirstTimeSetup()
{
    m_carouselLogic = std::make_unique<CarouselLogic>(*m_bubbleCarousel, *m_gridView, *m_gameViewEffects, GetLogic());
    m_carouselLogic->FirstTimeSetup();
    AddPreviewHandlers();
    m_fsmProcessInput.Start(&m_regularInput);
    ListenToLevel();
}

void GridInput::AddPreviewHandlers()
{
    ZarnGameLogic& logic = GetLogic();
    std::vector<AimLinePreviewHandler::AimLineHolder> lines;
    // The first line accepts every style and the second only the rainbow style, so a rainbow shot
    // is drawn with both.
    lines.emplace_back(*m_templates, m_aimLine, GetObject(), [](LineStyle) { return true; });
    lines.emplace_back(*m_templates, m_rainbowAimLine, GetObject(), [](LineStyle style) { return style == LineStyle::Rainbow; });
    m_previews.AddPreviewHandler(
        std::make_unique<AimLinePreviewHandler>(logic.GetShotCalculator(), *m_bubbleCarousel, *m_gridView, std::move(lines)), true);
    m_previews.AddPreviewHandler(std::make_unique<DamagePreviewHandler>(*m_gridHighlighting, logic), true);
    m_previews.AddPreviewHandler(std::make_unique<HammerPreviewHandler>(*m_gridHighlighting, logic), false);
    m_previews.AddPreviewHandler(std::make_unique<GameHudFadingHandler>(*m_gameHud), true);
    // This preview depends on the left character alone, who may be missing from the state.
    if (m_gameStateObject->leftCharacter && m_gameStateObject->leftCharacter->GetCharacter() == CharacterType::TirloUmbek)
        m_previews.AddPreviewHandler(
            std::make_unique<UmbekPreviewHandler>(*m_templates, m_umbekPreviewAsset, m_gridView->GetObject(), logic.GetShotCalculator()), true);
    if (m_bot)
        m_previews.AddPreviewHandler(
            std::make_unique<BotDataCollector>(*m_bot, logic.GetMatchLogic(), *m_carouselLogic, logic.GetShotCalculator()), false);
}

void GridInput::ListenToLevel()
{
    Listen<GameSignals::HammerBoosterActivated>([this] { ActivateHammer(); });
    Listen<GameSignals::RainbowBoosterActivated>([this] { ActivateRainbow(); });
    Listen<GameSignals::RainbowBoosterLoaded>([this] { OnRainbowLoaded(); });
    Listen<GameSignals::PowerUpCanceled>([this] { CancelConsumableBooster(); });
    Listen<GameSignals::AdditionalSlotPowerActive>([this] { ActivateAdditionalSlot(); });
    Listen<GameSignals::TriggerContinueEvent>([this] { TriggerContinueEvent(); });
    // Scrolling moves the grid against the catapult, so the shot source and the clip window have
    // to be worked out again.
    Listen<GameSignals::GridViewScrollEnded>([this] { UpdateShotPathCalculator(); });
    Listen<GameSignals::GrobBoosterButtonPressed>([this] { m_boosters.OnGrobBoosterButtonPressed(); });
    Listen<GameSignals::InstantBoosterCharge>([this](CharacterPosition positions) { m_boosters.InstantFullBoosterCharge(positions); });
    Listen<GameSignals::CheatFullBoosterCharge>([this](CharacterPosition positions) { m_boosters.CheatFullBoosterCharge(positions); });
    Listen<GameSignals::GrobBoosterSelectionRequested>(
        [this](const std::function<void(CharacterType)>& onSelected) { m_boosters.SelectGrobBooster(onSelected); });
    Listen<GameSignals::VorrikGrobBoosterActivated>([this] { m_boosters.OnVorrikGrobBoosterActivated(); });
    Listen<GameSignals::MoveTutorialGridArrow>(
        [this](IntVec2 cell) { m_gameViewEffects->MovePointerArrow(GridUtils::HexToCoord(cell) + m_gridView->GetGlobalSpaceOffset()); });
}

void GridInput::StartInput()
{
    m_previews.HideAllPreviewEffects();
    m_fsm.ProcessEvent(FSM_EVENT_READY_FOR_INPUT);
}

void GridInput::FeedInNewBubble()
{
    // A level with a fixed sequence keeps its bubbles even when their color has left the grid.
    // Otherwise they are removed before the new one is fed in.
    if (GetLogic().GetBubbleFeeder().GetPreDefinedSequence().empty())
        m_carouselLogic->RemoveBubblesWithNoMatchingColor();
    m_carouselLogic->FeedInNewBubble([this] { m_fsm.ProcessEvent(FSM_EVENT_CONTINUE); });
}

void GridInput::OnEnterInput()
{
    // A touch that began before the player's turn must not count as an aim or a shot. With the
    // last action back at None, the next aim also gets a new start time.
    m_inputState->Reset();
    m_lastInputAction = InputAction::None;
    StopAiming();
    m_catapultView->SetAllowIdleAnimation(true);
    UpdateShotPathCalculator();
    Dispatch<GameSignals::GridInputAllowed>();
}

void GridInput::OnExitInput()
{
    m_previews.HideAllPreviewEffects();
    m_catapultView->SetAllowIdleAnimation(false);
    Dispatch<GameSignals::GridInputDenied>();
}

void GridInput::UpdateShotPathCalculator()
{
    ZarnGameLogic& logic = GetLogic();
    const Rect playArea = m_gridView->GetPlayArea();
    logic.GetCollision().SetClipRect(playArea);
    logic.GetShotCalculator().SetClipWindow(playArea);
    // The calculator works in the grid's own coordinates, so the offset is taken off. With the
    // catapult at (0, -4) and an offset of (0, 2), the source is (0, -6). Results that go back to
    // the world need the offset added.
    logic.GetShotCalculator().SetShotSource(GetObject().GetWorldPosition() - m_gridView->GetGlobalSpaceOffset());
}

void GridInput::OnEnterInputRegular()
{
    m_previews.SetShotPreviewsActive(true);
    m_gameHud->SetFadeTopHud(false);
    // Without a previous point the first aim is calculated in any case.
    m_prevInputPos.reset();
}

void GridInput::OnEnterInputHammer()
{
    m_previews.SetShotPreviewsActive(false);
    m_gameHud->SetFadeTopHud(true);
    // The state's exit callback switches the blocker on again, whether the hammer was used or
    // canceled.
    m_gameHud->GetTopBlocker().SetEnabled(false);
}

// The windows and the averaging method are read at each call, so a change through the setters
// works from the next frame on.
InputState::Result GridInput::ReadTouch() { return m_inputState->GetInput(m_inputDiscardWindow, m_inputAveragingWindow, m_inputAverage); }

void GridInput::OnUpdateInputRegular()
{
    const InputState::Result input = ReadTouch();
    // The shortest taps come and go within one frame.
    const bool isWholeTouch = input.action == InputAction::Shoot && m_lastInputAction == InputAction::None;
    // The start time is taken only when an action begins. An aim that goes on for many frames
    // keeps its first time, and a touch seen only at its release starts at that moment and so
    // counts as a tap.
    if (isWholeTouch || (input.action == InputAction::Aim && m_lastInputAction != InputAction::Aim))
        m_aimingStartTime = GetClock().GetRealTime();
    m_lastInputAction = input.action;
    if (input.action == InputAction::Aim)
        Aim(input.point);
    else if (input.action == InputAction::Shoot)
        OnTouchReleased(input.point);
    else if (input.action == InputAction::SwapBubble)
        SwapBubbles();
    else
        StopAiming();
}

// One point to aim at in a frame, so that the game stays smooth.
void GridInput::UpdateBotAiming()
{
    // A search starts only when none is running and no result is waiting. The second part keeps a
    // result alive while the bubbles are being swapped.
    if (!m_bot->IsEvaluating() && !m_bot->IsShotCalculated())
        m_bot->SetUpNewShot();
    // Vorrik would ask first whom to imitate, and nobody would answer.
    IChargingBooster& grob = GetLogic().GetGrobBooster();
    if (m_boosters.IsGrobBoosterReady() && grob.ShootingStartsATurn() && grob.CanShoot(GetLogic()))
        return m_fsm.ProcessEvent(FSM_EVENT_LAUNCH_AUTO_BOOSTER);
    if (m_bot->IsEvaluating()) {
        const Vec2 aim = m_bot->GetNextAimDirection();
        // The collector has to know the point before the previews are updated, because it is one
        // of them.
        m_previews.GetPreviewHandler<BotDataCollector>()->SetCurrentAimPosition(aim);
        CalculateShot(aim);
        m_previews.UpdateShotPreview();
        // If points are left, the next frame goes on with them. When the last one has just been
        // tried, the bot shoots in this same frame.
        if (m_bot->IsEvaluating())
            return;
    }
    // The bubble that it chose may have left the queue meanwhile, with the last of its color.
    const TileObjectType best = m_bot->GetBestShotType();
    // A swap helps only if the wanted bubble is the next one. With red in the catapult and blue
    // next, a best type of blue swaps them; in a later frame blue is active, this condition fails
    // and the shot follows. The flag set here saves the finished search until then.
    if (m_bot->GetSetup().mode == BotMode::BiggestGroup && best != GetActiveShotType() && best == m_carouselLogic->GetNextShotType()
        && best != TileObjectType::Empty) {
        m_bot->SetShotCalculated(true);
        return SwapBubbles();
    }
    Shoot(m_bot->RandomShotFromPossibleShots());
    // The result is used up whether or not the bubble flew, so the next update begins a new
    // search.
    m_bot->SetShotCalculated(false);
}

void GridInput::Aim(Vec2 point)
{
    CalculateShot(point);
    m_previews.UpdateShotPreview();
    m_catapultView->SetAiming(true);
}

void GridInput::StopAiming()
{
    // The path and the previous point have to go together. If the point stayed, an aim at the same
    // place would be skipped and find an empty path.
    GetLogic().GetShotCalculator().Reset();
    m_prevInputPos.reset();
    m_previews.HideAllPreviewEffects();
    m_catapultView->SetAiming(false);
}

void GridInput::OnTouchReleased(Vec2 point)
{
    CalculateShot(point);
    // With a start at 12.0 seconds, a release at 12.2 is a tap and one at 12.5 is not. The start
    // was taken in real time, so it is compared in real time too.
    const bool isTap = !GetClock().HasReached(m_aimingStartTime + AIMING_CONSIDERED_TAP_THRESHOLD, true);
    if (!isTap || GetLogic().GetShotCalculator().AllowTapShotFiring()) {
        LaunchBubble();
        return;
    }
    Dispatch<GameSignals::ImpossibleShotAttempted>(point);
    // The released touch would otherwise be reported again in the next frame, and the signal with
    // it.
    m_inputState->Reset();
    StopAiming();
}

// This goes past the test for taps, so the bot can shoot without having aimed for any length of
// time.
bool GridInput::Shoot(Vec2 point)
{
    CalculateShot(point);
    return LaunchBubble();
}

void GridInput::CalculateShot(Vec2 point)
{
    // Portals may open and close while the finger rests.
    const int revision = GetLogic().GetCollision().GetRevision();
    // The distance is measured from the last calculated point, not from the last frame, so a slow
    // drift adds up until it counts. From (2, 5), a move to (2.002, 5) keeps the path and one to
    // (2.004, 5) calculates it anew. The shot type is not compared: a swap clears the point on its
    // way back through OnEnterInput.
    if (m_prevInputPos && Distance(*m_prevInputPos, point) < SAME_POINT && revision == m_prevCollisionRevision)
        return;
    m_prevInputPos = point;
    m_prevCollisionRevision = revision;
    GetLogic().GetShotCalculator().CalculateShot(GetActiveShotType(), point - m_gridView->GetGlobalSpaceOffset());
}

// A released touch asks again in every frame, so a shot that comes too early flies as soon as the grid stands still.
bool GridInput::LaunchBubble()
{
    // If the launch is refused below, the next frame calculates the path afresh, on a grid that
    // may have moved on.
    m_prevInputPos.reset();
    const IShotPathCalculator& calculator = GetLogic().GetShotCalculator();
    if (!IsReadyForInput() || !m_gridView->IsIdle() || !calculator.GetOutput().IsValid()) {
        m_previews.HideAllPreviewEffects();
        return false;
    }
    // The statistics come after the checks, so a release that waits for several frames is counted
    // once, when the bubble flies.
    LevelStatistics& statistics = GetLogic().GetWinCondition().GetStatistics();
    statistics.autoAimAssistedShotsFired += calculator.LastPathWasAssisted() ? 1 : 0;
    statistics.shotsAboveCatapultCount += m_inputState->GetCurrentAimStyle() == InputState::AimStyle::AboveCatapult ? 1 : 0;
    statistics.shotsBelowCatapultCount += m_inputState->GetCurrentAimStyle() == InputState::AimStyle::BelowCatapult ? 1 : 0;
    // Listeners get the path while the bubble is still in the carousel; the event after it leads
    // to DoShot, which takes the bubble out.
    Dispatch<GameSignals::BubbleLaunched>(calculator.GetOutput());
    m_fsm.ProcessEvent(FSM_EVENT_INPUT_DONE);
    return true;
}

void GridInput::OnUpdateInputHammer()
{
    const InputState::Result input = ReadTouch();
    if (input.action != InputAction::Aim && input.action != InputAction::Shoot) {
        m_previews.HideAllPreviewEffects();
        return;
    }
    // The cell is kept in a member because the blow comes later, in DoShot, which reads no touch
    // of its own.
    m_hammerHitHex = GridUtils::CoordToHex(input.point - m_gridView->GetGlobalSpaceOffset());
    m_previews.GetPreviewHandler<HammerPreviewHandler>()->SetHammerHitHex(m_hammerHitHex);
    // A release while the grid is still moving changes nothing here, and is tried again as long as
    // the touch reports it.
    if (input.action == InputAction::Aim)
        m_previews.UpdateShotPreview();
    else if (m_gridView->IsIdle())
        m_fsm.ProcessEvent(FSM_EVENT_INPUT_DONE);
}

void GridInput::DoShot()
{
    // The flag is what tells the two kinds of move apart, as both arrive through the same event.
    // HitWithHammer clears it, so it has to be read first.
    if (m_hammerAimingActive)
        HitWithHammer();
    else
        ShootBubble();
    m_fsm.ProcessEvent(FSM_EVENT_CONTINUE);
}

void GridInput::ShootBubble()
{
    m_gridView->PostAudioEvent("sfx/gameplay/catapult_shoot");
    // The shot is taken out of the carousel before the launch, and carries the type, modifier and
    // effect that the lines below need.
    const CarouselLogic::Shot shot = m_carouselLogic->PopShot();
    for (const TileObject* bubble : GetLogic().LaunchCurrentBubble(shot.type, shot.modifier))
        if (TileObjectView* view = GridView::GetView(*bubble); view && shot.extraEffect)
            shot.extraEffect->AdaptToTileObject(*view);
    if (shot.isPowerUp)
        Dispatch<GameSignals::RainbowBoosterTriggered>();
    GetLogic().StartTurn();
    m_levelManager->OnPlayerInputDone();
}

void GridInput::HitWithHammer()
{
    // The flag goes down before the blow, so that the inner machine returns to RegularInput in the
    // next move even if nothing was hit.
    m_hammerAimingActive = false;
    m_levelManager->OnPlayerInputDone();
    // Where there is nothing to hit, the power-up is canceled.
    GetLogic().StartDirectManipulation(m_hammerHitHex);
}

void GridInput::ActivateHammer()
{
    // The outer state does not change: the inner machine sees the flag at its next update and goes
    // to HammerInput.
    m_hammerAimingActive = true;
    m_gameViewEffects->StartHammerActivationSequence(m_gridView->GetGlobalSpaceOffset());
}

void GridInput::ActivateRainbow()
{
    // The state has to change before the sequence starts, because only WaitForRainbowBubble
    // accepts the event that OnRainbowLoaded sends.
    m_fsm.ProcessEvent(FSM_EVENT_INIT_RAINBOW_BUBBLE);
    m_gameViewEffects->StartRainbowActivationSequence();
}

void GridInput::OnRainbowLoaded()
{
    m_fsm.ProcessEvent(FSM_EVENT_ADD_RAINBOW_BUBBLE);
    // It may have been canceled meanwhile.
    if (GetActiveShotType() == TileObjectType::RainbowBubble)
        m_gameViewEffects->ActivateRainbowModeAndMasks();
}

void GridInput::CancelConsumableBooster()
{
    // One cancel serves both power-ups. A hammer ends through this flag, and a rainbow bubble that
    // is still awaited ends through the event below, which only WaitForRainbowBubble has a
    // transition for.
    m_hammerAimingActive = false;
    m_carouselLogic->RemoveRainbowBubbleIfAny();
    m_levelManager->UpdateMovesCount();
    m_fsm.ProcessEvent(FSM_EVENT_POWER_UP_CANCELED);
}

void GridInput::ActivateAdditionalSlot()
{
    // Feeding ends with a continue event. ReadyForInput has no transition for it, so filling the
    // extra slot during the player's turn does not end that turn.
    m_carouselLogic->AdditionalSlotPowerActivate([this] { FeedInNewBubble(); });
}

void GridInput::TriggerContinueEvent()
{
    // The level is told that the move is done before the machine goes on, as in DoShot.
    m_levelManager->OnPlayerInputDone();
    m_fsm.ProcessEvent(FSM_EVENT_CONTINUE);
}

}
