/*
 * Turns a level into views on screen, places them against a fixed bottom line, and holds play back
 * while a turn is being shown. SetupVisualization builds and places the level; the state machine
 * then leads from Start through Intro to Idle, and from there into RunActions and back for a
 * recorded turn. Actions gather in one shared timeline, which a single routine steps frame by
 * frame until it is done. Tile areas are in the grid's own space, so screen positions are first
 * shifted by where the grid stands.
 */
#include "gridview/GridView.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "foundation/signals/AnimatedlyGainableType.h"
#include "gridview/GridViewSignals.h"
#include "gridview/IGridEffects.h"
#include "gridview/LevelViews.h"
#include "gridview/PortalSwitching.h"
#include "gridview/views/ConveyorPortalView.h"
#include "presentation/BackgroundScroller.h"
#include "presentation/GameCamera.h"
#include "presentation/ScreenBounds.h"
#include "presentation/crew/AlternateVisualSetter.h"
#include "presentation/crew/MovesCounter.h"
#include "presentation/crew/TriskaShotStyleSetter.h"
#include "presentation/effects/GameFxPools.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/config/GameData.h"
#include "puzzle/level/Level.h"
#include "puzzle/objects/explosives/MatchExplodingTileObject.h"
#include "puzzle/objects/movers/ConveyorPortalTileObject.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "services/TimeManager.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<GridView> TYPE;

namespace {

// Rows of hexagons interlock: a cell is twice HexSize high, but the next row begins only one and a
// half further down.
constexpr float ROW_HEIGHT = 1.5F * GridUtils::HexSize;
constexpr int ROWS_CREATED_AT_FIRST = 30;
constexpr float INTRO_SECONDS = 3;
constexpr int ROWS_LIFTED_BY_INTRO = 24;
const ClipName APPEAR("APPEAR");
// Above all other tiles.
constexpr int ORDER_OF_REWARDS = 5000;

bool IsWinStreakItem(const TileObject& t)
{
    const auto* bubble = dynamic_cast<const MatchExplodingTileObject*>(&t);
    return bubble && bubble->IsWinStreakItem();
}

// Leaves x alone, so the centring done by PlaceLevel survives every vertical move.
void SetHeight(SceneObject& object, float y) { object.SetPosition({object.GetPosition().x, y}); }

}

GridView::GridView()
    : m_collectTargets{
        {AnimatedlyGainableType::TirloBooster, {{-3.5F, -3}}},
        {AnimatedlyGainableType::GrobBooster, {{3.5F, -3}}},
        {AnimatedlyGainableType::Goal, {{0, 6.5F}}},
        {AnimatedlyGainableType::BasicTileGoal, {{0, 6.5F}}},
        {AnimatedlyGainableType::Collectible, {{3.3F, 6.5F}}},
    }
{
    // CONTINUE serves two transitions: it begins the intro in Start and ends the turn in
    // RunActions. Whoever sends it must therefore know the present state.
    m_start.TransitionTo(&m_intro).When(CONTINUE);
    m_intro.TransitionTo(&m_idle).When(SCROLLING_DONE);
    m_idle.TransitionTo(&m_runActions).When(TURN_ENDED);
    m_runActions.TransitionTo(&m_idle).When(CONTINUE);
}

// Defined here because the header only declares the types held by unique_ptr, and destroying them
// needs their full definitions.
GridView::~GridView() = default;

// Has to come before OnCreated, which dereferences m_services to build the effect pools.
void GridView::Inject(Container& container) { m_services = &container; }

void GridView::OnCreated()
{
    // Scrolling changes which rows can be seen, and the end of a power-up lifts the ban that
    // DisablePortals set, so the portals are judged anew each time.
    Listen<GameSignals::GridViewScrollEnded>([this] { ActivateOrDeactivatePortalsWhereNeeded(); });
    Listen<GameSignals::PowerUpCompleted>([this] { ActivateOrDeactivatePortalsWhereNeeded(); });
    Listen<GameSignals::PowerUpCanceled>([this] { ActivateOrDeactivatePortalsWhereNeeded(); });
    Listen<GameSignals::HammerBoosterActivated>([this] { DisablePortals(); });
    Listen<GameSignals::SimpleGoalTileDisposed>([this](TileObject& t) { m_recorder.OnSimpleGoalTileDisposed(t); });
    m_fxPools = std::make_unique<GameFxPools>(*m_services, GetObject().AddChild("Effects"));
}

const GameGrid& GridView::GetGameGrid() const { return m_playfield->GetGrid(); }

const GameData& GridView::GetGameData() const { return m_services->Get<GameData>(); }

// When everything has moved, so that lines never trail behind their posts.
void GridView::OnLateUpdate()
{
    // There is no grid to ask for before the first setup.
    if (m_playfield)
        m_wireRedraw.Update(GetGameGrid());
}

// The cast is unchecked: whatever is set as the view of a tile has to be a TileObjectView. Null
// passes through.
TileObjectView* GridView::GetView(const TileObject& t) { return static_cast<TileObjectView*>(t.GetView()); }

const std::vector<Ref<TileObjectView>>& GridView::GetTileObjectViews() const { return m_views->GetAll(); }

TileObjectViewFactory& GridView::GetViewFactory() const { return m_views->GetFactory(); }

void GridView::CreateAllLines() { m_views->CreateMoreLines(0); }

// The order matters: CreateLevel reads the grid through m_playfield, the first empty row is asked
// of the new views, and PlaceLevel needs the level's content as the parent of its border.
void GridView::SetupVisualization(const Setup& setup)
{
    m_playfield = &setup.playfield;
    m_catapult = setup.catapult;
    m_left = setup.left;
    m_right = setup.right;
    // Without this, a level whose PrimeIntro is not called would replay the places of the level
    // before.
    m_introStart.reset();
    m_actions.Clear();
    m_recorder.Start(setup.level.levelObjectiveType);
    m_fsm.Start(&m_start);

    CreateLevel(setup.level);
    // This is the mark against which Climb later measures whether the grid has to scroll.
    m_firstEmptyRow = m_views->CalculateFirstEmptyRowAndCreateMoreObjectsIfNecessary();
    m_heightClimbed = 0;
    PlaceLevel(setup.levelNumber);
    m_portals = std::make_unique<PortalSwitching>(*this, *m_playfield);
    m_portals->Reset();
}

void GridView::CreateLevel(const Level& level)
{
    // The views' parent and the top border hang below this object, so removing it clears the
    // earlier level in one go.
    if (m_content)
        m_content->Destroy();
    m_content = &GetObject().AddChild("Level");
    m_views = std::make_unique<LevelViews>(*this, *m_services, *m_content, level);
    // The argument is the highest row to create: a grid of 50 rows begins with row 20, and
    // CreateAllLines later passes 0 for the rest.
    m_views->CreateMoreLines(GetGameGrid().GetHeight() - ROWS_CREATED_AT_FIRST);
    // A reward appears when the level begins.
    for (const Ref<TileObjectView>& view : m_views->GetAll())
        if (IsWinStreakItem(*view->GetTileObject()))
            view->GetObject().SetActive(false);
}

void GridView::PlaceLevel(int levelNumber)
{
    // Half the way from the first cell to the last one in row 0; with 11 columns that is the
    // centre of cell 5. Moving the grid left by as much puts it around x = 0, and the border, a
    // child of the grid, with it.
    const float middle = GridUtils::HexToCoord({GetGameGrid().GetWidth() - 1, 0}).x / 2;
    m_border = &m_services->Get<Templates>().Create(m_services->Get<TileViewConfig>().levelTopBorder, *m_content);
    m_border->SetPosition({middle, 0});
    GetObject().SetPosition({-middle, 0});
    m_gridBottomLineTargetY = m_screenBounds->GetTopY() - ROW_HEIGHT * static_cast<float>(m_visibleRows);
    if (m_catapult)
        SetHeight(*m_catapult, m_gridBottomLineTargetY - m_catapultOffset);
    // With the default step of 0.02, level 1 begins at 0 and level 11 at 0.2. The cap of 0.9 is
    // reached at level 46 and leaves room for climbing, and for the extra 0.1 from which the intro
    // starts.
    m_initialNormalizedLevelScroll = std::min(m_initialScrollIncrementPerLevel * static_cast<float>(std::max(levelNumber - 1, 0)), 0.9F);
    SetNormalizedScroll(m_initialNormalizedLevelScroll);
}

// Needs a finished setup, since the end places are taken from the row, line and scroll that it
// computed. It moves everything to the start at once, so the upper part of the level is in sight
// before PlayIntro.
void GridView::PrimeIntro()
{
    // Counted in HexSize, not in row heights: the limit of 24 moves the grid by 16 rows, as 24 /
    // 1.5 = 16. A level with 9 rows above the line moves by 6.
    const float lift = GridUtils::HexSize * static_cast<float>(std::min(m_firstEmptyRow, ROWS_LIFTED_BY_INTRO));
    m_introEnd
        = {.grid = GetPositionYForRow(m_firstEmptyRow), .background = GetNormalizedScroll(), .catapult = m_gridBottomLineTargetY - m_catapultOffset};
    // Grid and catapult get the same lift and the same progress, so their distance stays constant
    // while they rise together.
    m_introStart = {.grid = m_introEnd.grid - lift, .background = m_introEnd.background + 0.1F, .catapult = m_introEnd.catapult - lift};
    ShowIntro(0);
}

void GridView::IntroScrollLevel()
{
    // Without PrimeIntro there is nothing to animate. The grid jumps to its place and the state
    // goes on to Idle without waiting.
    if (!m_introStart) {
        SetHeight(GetObject(), GetPositionYForRow(m_firstEmptyRow));
        return OnIntroEnded();
    }
    Change(0.0F, 1.0F, {.seconds = INTRO_SECONDS, .easing = Easing::InOutCubic, .onDone = [this] { OnIntroEnded(); }},
        [this](float progress) { ShowIntro(progress); });
}

// Requires that PrimeIntro has set m_introStart, which is dereferenced unchecked.
void GridView::ShowIntro(float progress)
{
    SetNormalizedScroll(Lerp(m_introStart->background, m_introEnd.background, progress));
    SetHeight(GetObject(), Lerp(m_introStart->grid, m_introEnd.grid, progress));
    if (m_catapult)
        SetHeight(*m_catapult, Lerp(m_introStart->catapult, m_introEnd.catapult, progress));
}

void GridView::OnIntroEnded()
{
    m_fsm.ProcessEvent(SCROLLING_DONE);
    ActivateOrDeactivatePortalsWhereNeeded();
}

void GridView::OnDestroyed()
{
    // Actions hold a plain pointer to this grid, so they must be gone before it is.
    m_actions.Clear();
    // Whoever leaves a paused level some other way than through its dialogs finds the next one standing still.
    OnGameUnpaused();
}

void GridView::OnGamePaused()
{
    // The flag keeps the calls to the TimeManager paired: pausing twice stops time once, and the
    // unpausing in OnDestroyed does nothing to a level that was not paused.
    if (!std::exchange(m_isPaused, true))
        m_services->Get<TimeManager>().Pause();
    if (m_gameCamera)
        m_gameCamera->EnableBlur();
}

void GridView::OnGameUnpaused()
{
    if (std::exchange(m_isPaused, false))
        m_services->Get<TimeManager>().UnPause();
    if (m_gameCamera)
        m_gameCamera->DisableBlur();
}

float GridView::GetNormalizedScroll() const { return m_background ? m_background->GetNormalizedLevelScroll() : 0; }

void GridView::SetBackground(BackgroundScroller& background)
{
    m_background = &background;
    // The new scenery takes over at the height already climbed instead of at its own.
    SetNormalizedScroll(GetNewNormalizedScroll());
}

void GridView::SetNormalizedScroll(float scroll)
{
    if (m_background && !m_isBackgroundScrollDisabled)
        m_background->SetNormalizedLevelScroll(scroll);
}

float GridView::GetNewNormalizedScroll() const
{
    // For example, a start of 0.2 and 50 climbed rows of 200 give 0.2 + 0.25 = 0.45.
    const float climbed = static_cast<float>(m_heightClimbed) / static_cast<float>(m_maximumScrollHeight);
    return std::clamp(m_initialNormalizedLevelScroll + climbed, 0.0F, 1.0F);
}

// Row 20 lies 20 row heights below the grid's origin, so the grid has to stand that much above the
// line.
float GridView::GetPositionYForRow(int row) const { return m_gridBottomLineTargetY + ROW_HEIGHT * static_cast<float>(row); }

int GridView::GetTopRowOfGroup(const TileObject& t) const
{
    const TileObjectGroup* group = GetGameGrid().FindTileObjectGroup(t.GetGroupId());
    // Rows grow downwards, so the smallest y is the highest. A group that is found must not be
    // empty, because ranges::min needs at least one element.
    return group ? std::ranges::min(group->GetObjects(), {}, &TileObject::GetTileY)->GetTileY() : t.GetTileY();
}

TileObjectView& GridView::CreateDetachedTileObjectView(TileObjectType t, SceneObject& parent)
{
    // There is no tile object behind this view, and it hangs under the caller's parent, so
    // replacing the level's content does not remove it.
    TileObjectView& view = m_views->GetFactory().CreateView(t, nullptr, parent);
    if (auto* style = IsTripleShot(t) ? view.GetObject().GetInChildren<TriskaShotStyleSetter>() : nullptr)
        style->SetTriplet();
    ShowShooter(view);
    return view;
}

void GridView::ShowShooter(const TileObjectView& view) const
{
    if (auto* style = view.GetObject().GetInChildren<AlternateVisualSetter>())
        style->SetAlternate(m_left.type == CharacterType::TirloNavra);
}

void GridView::AddAction(std::unique_ptr<GridObjectAction> action)
{
    // Comes before the action joins the timeline, as GetGridView dereferences this pointer in the
    // action's hooks.
    action->SetGridView(*this);
    m_actions.Add(std::move(action));
}

// Called on entering RunActions, but also for actions outside a turn. If the routine already runs,
// it picks up what was added. During its first step the handle is not assigned yet, so IsInStep
// must be asked too, or a second routine would begin.
void GridView::RunActionsStart()
{
    // An action may ask for it in the very first step.
    if (!m_runningActions.IsRunning() && !m_actions.IsInStep())
        m_runningActions = BeginRoutine(CoRunActions());
}

Routine GridView::CoRunActions()
{
    // The first step comes before any waiting, so a timeline that is done at once costs no frame.
    while (!m_actions.Step(GetClock().GetDelta()))
        co_await NextFrame();
    m_actions.Clear();
    m_recorder.Clear();
    After(0, [this] {
        Dispatch<GameSignals::GridObjectActionsFinished>();
        // The turns left over are counted one by one at the end.
        if (!m_recorder.IsLevelComplete())
            Dispatch<GameSignals::UpdateVisibleScore>();
    });
    // Portals open and close at other times too, which must not start the game.
    if (m_fsm.IsCurrent(&m_runActions))
        m_fsm.ProcessEvent(CONTINUE);
}

// Runs only on leaving RunActions. Actions played while the grid is idle, such as those of
// portals, do not pass here and so announce no turn.
void GridView::RunActionsEnd()
{
    m_turnShown.Dispatch();
    if (MovesCounter* moves = FindMovesCounter())
        moves->SetAutoUpdate(true);
}

std::optional<int> GridView::Climb()
{
    const int firstEmptyRow = m_views->CalculateFirstEmptyRowAndCreateMoreObjectsIfNecessary();
    // Updated even if the grid does not scroll, since the scenery's scroll is derived from it.
    m_heightClimbed = GetGameGrid().GetHeight() - firstEmptyRow;
    // With 40 rows and the mark at 25, a new first empty row of 22 gives a climb of 18 and returns
    // 22. If it stays at 25 or grows, the mark is kept and the grid never moves back.
    if (firstEmptyRow >= m_firstEmptyRow || m_isCameraScrollDisabled)
        return std::nullopt;
    return m_firstEmptyRow = firstEmptyRow;
}

MovesCounter* GridView::FindMovesCounter() const { return m_catapult ? m_catapult->GetInChildren<MovesCounter>() : nullptr; }

void GridView::OnTirloBoosterLoaded()
{
    // Its character shows it first, and then it counts for the eye too.
    if (MovesCounter* moves = FindMovesCounter())
        moves->SetValueShownOnUIOffset(-1);
}

void GridView::ActivateOrDeactivatePortalsWhereNeeded()
{
    // The signals are heard from OnCreated on, which may be before any level is set up.
    if (m_portals)
        m_portals->ActivateOrDeactivateWhereNeeded();
}

void GridView::DisablePortals()
{
    if (m_portals)
        m_portals->Disable();
}

// The two cells may be any opposite corners: {3, 5} and {1, 2} become first {1, 2} and last {3,
// 5}. As rows grow downwards while y grows upwards, the lower edge comes from the last cell and
// the upper one from the first.
Rect GridView::GetTileBlockArea(IntVec2 fromHex, IntVec2 toHex)
{
    const auto getCorner = [](IntVec2 cell, int corner) { return GridUtils::HexCorner(GridUtils::HexToCoord(cell), GridUtils::HexSize, corner); };
    const IntVec2 first{std::min(fromHex.x, toHex.x), std::min(fromHex.y, toHex.y)};
    const IntVec2 last{std::max(fromHex.x, toHex.x), std::max(fromHex.y, toHex.y)};
    return {.min = {getCorner(first, 2).x, getCorner(last, 4).y}, .max = {getCorner(last, 5).x, getCorner(first, 1).y}};
}

// The right edge is that of the given row, so the result depends on that row's own width.
Rect GridView::GetAreaDownTo(int row) const { return GetTileBlockArea({0, 0}, {GetGameGrid().GetRowWidth(row) - 1, row}); }

Rect GridView::GetOccupiedArea() const { return GetAreaDownTo(GetGameGrid().GetHeight() - 1); }

Rect GridView::GetPlayArea() const
{
    const Rect screen = m_screenBounds->GetClipRect();
    const Rect belowLock = GetTileBlockArea({0, m_playfield->GetCurrentScrollLockBorderLineY()}, {0, GetGameGrid().GetHeight() - 1});
    const Rect firstRow = GetAreaDownTo(0);
    // The lower of the two limits wins. With the screen's top at 8 and the grid at 3, the screen
    // allows 5; a lock whose row ends at 2 brings it down to 2.
    const float top = std::min(screen.max.y - GetGlobalSpaceOffset().y, belowLock.max.y);
    return {.min = {firstRow.min.x, screen.min.y - GetGlobalSpaceOffset().y}, .max = {firstRow.max.x, top}};
}

RowRange GridView::GetVisibleRows() const
{
    const Vec2 top = Vec2{0, m_screenBounds->GetTopY()} - GetGlobalSpaceOffset();
    // When the grid's top is below that of the screen, the computed row is negative, and the clamp
    // makes it 0.
    return {.first = std::max(GridUtils::CoordToHex({0, top.y}).y, 0), .last = m_firstEmptyRow};
}

void GridView::WinStreakActivation()
{
    // Shows again what CreateLevel hid. A view, or the object it showed, may have gone since then.
    for (const Ref<TileObjectView>& view : m_views->GetAll())
        if (const TileObject* t = view ? view->GetTileObject() : nullptr; t && IsWinStreakItem(*t))
            ShowReward(*view);
}

void GridView::ShowReward(TileObjectView& view)
{
    view.GetObject().SetActive(true);
    ClipPlayer* animation = view.GetAnimation();
    // Without the clip the reward is simply there, with no sound and no wave.
    if (!animation || !animation->HasClip(APPEAR))
        return;
    view.GetSpriteRenderer()->SetOrder(ORDER_OF_REWARDS);
    animation->Play(APPEAR);
    PostAudioEvent("sfx/ui/ui_winstreak_activate");
    // When it lands among the others.
    After(animation->GetLength(APPEAR) * 0.4F, [this, cell = view.GetTileObject()->GetTilePos()] {
        // The cell was copied when the clip began, so this does not touch the tile or its view,
        // which may be gone by now. A clip of one second brings the wave after 0.4 seconds.
        GetWaves().GoThroughContacts(cell, {.wave = m_wobblingConfig->replacement, .delay = m_recorder.GetContactDelay()});
    });
}

WobblingWaves GridView::GetWaves() const { return {*m_wobblingConfig, GetGameGrid()}; }

void GridView::OnDestroyEffectSpawned(const TileObject& t) const
{
    // Being explosive comes first: such a tile sends only the wave through the air, even if it was
    // matched. Tiles removed for other reasons send none.
    if (IsExplosive(t.GetTileObjectType()))
        GetWaves().GoThroughAir(t.GetTilePos(), {.wave = m_wobblingConfig->explosive});
    else if (t.GetDisposeReason() == DisposeReasons::Matched)
        GetWaves().GoThroughContacts(t.GetTilePos(), {.wave = m_wobblingConfig->matchedItem, .delay = m_recorder.GetContactDelay()});
}

void GridView::OnHammered(TileObject& t)
{
    GetWaves().GoThroughContacts(t.GetTilePos(), {.wave = m_wobblingConfig->hammer, .delay = m_recorder.GetContactDelay()});
}

IGridEffects* GridView::FindEffects() const { return m_services->Find<IGridEffects>(); }

void GridView::PostAudioEvent(std::string_view event) const { m_services->Get<IAudioWrapper>().PostEvent(event); }

Vec2 GridView::GetCollectTarget(AnimatedlyGainableType type) const
{
    const auto found = m_collectTargets.find(type);
    // An unknown type yields the world's origin. For a known one, the usual place also serves
    // again once its counter has been destroyed.
    if (found == m_collectTargets.end())
        return {};
    const auto& [usualPlace, counter] = found->second;
    return counter ? counter->GetWorldPosition() : usualPlace;
}

void GridView::OnCollectibleDropped(TileObject& t)
{
    if (TileObjectView* view = GetView(t))
        view->SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::Collected);
}

void GridView::OnConveyorMoved() { PostAudioEvent("sfx/gameplay/conveyorportal_move"); }

void GridView::OnConveyorTeleported(ConveyorPortalTileObject& conveyor)
{
    // One that lies far above the screen has no view yet.
    if (auto* view = dynamic_cast<ConveyorPortalView*>(GetView(conveyor)))
        view->OnTeleportation();
}

}
