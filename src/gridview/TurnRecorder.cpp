/*
 * Turns each event of the rules into actions with start times and hands them to the grid view. The
 * times come from one shared ActionContext: shots push currentTimeOffset on, bursts raise
 * disconnectDelay, keys and locks raise delays of their own, and later events read what earlier
 * ones left there. So the events must arrive in the order in which the turn happened. TurnStarted
 * brings the offset up to the running timeline, TurnEnded adds the scroll and the reaction to a
 * bad shot, and Clear sets all times back to zero.
 */
#include "gridview/TurnRecorder.h"
#include "foundation/signals/AnimatedlyGainableType.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "gridview/GridView.h"
#include "gridview/LevelViews.h"
#include "gridview/TileObjectView.h"
#include "gridview/WobblingWaves.h"
#include "gridview/actions/BubbleFallAction.h"
#include "gridview/actions/BubblePopAction.h"
#include "gridview/actions/CharacterViewEventAction.h"
#include "gridview/actions/ComboAction.h"
#include "gridview/actions/DamagedAction.h"
#include "gridview/actions/EnemyFlyAction.h"
#include "gridview/actions/FireworkRocketAction.h"
#include "gridview/actions/GridViewScrollAction.h"
#include "gridview/actions/RecoloredAction.h"
#include "gridview/actions/RotatedAction.h"
#include "gridview/actions/TurnBonusAction.h"
#include "gridview/actions/gains/KeyCollectedAction.h"
#include "gridview/actions/shots/BasicFlyingGrobItemGroupShotAction.h"
#include "gridview/actions/shots/BoosterPlacedAction.h"
#include "gridview/actions/shots/BrukkShotAction.h"
#include "gridview/actions/shots/BubbleGumBubbleShotAction.h"
#include "gridview/actions/shots/DunmoShotAction.h"
#include "gridview/actions/shots/HeskShotAction.h"
#include "gridview/actions/shots/KaldoShotAction.h"
#include "gridview/actions/shots/WistroShotAction.h"
#include "presentation/crew/GrobBoosterVisualization.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/config/GameData.h"
#include "puzzle/goals/ScrollLockProgress.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "puzzle/objects/blocks/TurnBonusBubble.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

// For each step from where the damage began.
constexpr float SEQUENTIAL_POP_INTERVAL = 0.1F;
// So that what begins after a shot never begins in the same frame.
constexpr float BETWEEN_SHOTS = 0.001F;
// What follows an explosion lets it be seen.
constexpr float EXPLOSION_SECONDS = 0.2F;
// Counts from the moment the tiles begin to fall, not from when they are gone.
constexpr float SCROLL_DELAY_AFTER_FALL = 0.5F;
// Below the screen.
constexpr float DRAIN_Y = -8;
// Characters of this level make the strongest waves.
constexpr float LEVEL_OF_FULL_POWER = 10;

// Level 5 gives 0.5, which is the share of the extra strength and duration that WobblingWaves
// adds.
float GetPower(const GridView::Character& character) { return static_cast<float>(character.level) / LEVEL_OF_FULL_POWER; }

// A tile three steps from the source begins 0.3 seconds after the offset, so a burst runs
// outwards.
float GetStep(const TileObject& t) { return static_cast<float>(t.GetDistanceFromDamageSource()) * SEQUENTIAL_POP_INTERVAL; }

// How long what is left of a won level stays, so that the player sees the last goal arrive.
float GetDropRemainingOnesDelay(LevelObjectiveType objective)
{
    // AddDisposeAction adds this to the step of the tile, so the remaining tiles still go one
    // after another.
    switch (objective) {
    case LevelObjectiveType::RescueTirlets:
    case LevelObjectiveType::RescueGroblets:
    case LevelObjectiveType::CollectAllCollectibles:
    case LevelObjectiveType::DefeatEnemies:
        return 1.5F;
    default:
        return 2;
    }
}

// Derived classes match too: a BubbleGumBubbleShotAction also counts as a BubbleShotAction. An
// empty pointer matches nothing.
template <class T> bool IsA(const std::unique_ptr<GridObjectAction>& action) { return dynamic_cast<const T*>(action.get()) != nullptr; }

}

// Clears the times as well, or the first actions of the new level would wait for delays of the
// last one.
void TurnRecorder::Start(LevelObjectiveType objective)
{
    m_objective = objective;
    m_isLevelComplete = false;
    Clear();
}

void TurnRecorder::AddActionAt(float startTime, std::unique_ptr<GridObjectAction> action)
{
    // The action is given away on the next line, so its time has to be set first.
    action->SetStartTime(startTime);
    m_gridView.AddAction(std::move(action));
}

void TurnRecorder::AddShot(std::unique_ptr<GridObjectAction> action)
{
    // Read before the action is moved away. A shot of 0.5 seconds at offset 0 leaves the offset at
    // 0.501, where the next one begins.
    const float duration = action->GetDuration();
    AddActionAt(m_actionContext.currentTimeOffset, std::move(action));
    m_actionContext.currentTimeOffset += duration + BETWEEN_SHOTS;
}

void TurnRecorder::Created(TileObject& t)
{
    // A tile may get no view. It then stays unseen here, and the other handlers must cope with
    // that too.
    TileObjectView* view = m_gridView.GetViews().Add(t);
    if (!view)
        return;
    m_gridView.ShowShooter(*view);
    // The rules are ahead of the screen: the action that brings it shows it.
    view->GetObject().SetActive(false);
}

void TurnRecorder::Disposed(TileObject& t)
{
    TileObjectView* view = GridView::GetView(t);
    // Without a view there is nothing to burst or wobble, but a goal must still send its light.
    // Where all locks are to be opened, only the lock itself does so.
    if (!view) {
        // The keys of a lock are counted there.
        if (IsExplicitGoalType(t) && (m_objective != LevelObjectiveType::OpenAllLocks || IsLockType(t.GetTileObjectType())))
            AddUnseenGoal(t);
        return;
    }
    // Has to come before the actions: an explosive pushes the offset on in AddDisposeAction, and
    // its wave would then start too late.
    WobbleAround(t);
    // A goal is collected instead of bursting. Its gains start at the time AddGoalAction returns,
    // so both leave the tile together.
    if (IsExplicitGoalType(t))
        AddGains(*view, AddGoalAction(*view));
    else
        AddDisposeAction(*view);
    // The calls above read the tile through its view, so the view is forgotten only after them.
    m_gridView.GetViews().Forget(*view);
}

void TurnRecorder::WobbleAround(const TileObject& t)
{
    const IntVec2 cell = t.GetTilePos();
    const float delay = m_actionContext.currentTimeOffset;
    const WobblingWaves waves = m_gridView.GetWaves();
    // Tiles that were not launched, and launched ones without a valid cell, send no wave of a
    // shot. Here only a replaced tile pushes its neighbors.
    if (!t.IsLaunchedBubble() || cell == GridUtils::InvalidPos) {
        if (t.GetDisposeReason() == DisposeReasons::Replaced)
            waves.GoThroughContacts(cell, {.wave = m_gridView.GetWobblingConfig().replacement, .delay = GetContactDelay()});
    } else if (IsTirloBooster(t.GetTileObjectType())) {
        waves.GoThroughAir(
            cell, {.wave = m_gridView.GetWobblingConfig().tirloBoosterShot, .delay = delay, .extraPower = GetPower(m_gridView.GetLeftCharacter())});
    } else if (t.GetModifier() == Modifiers::KaldoBooster) {
        waves.GoThroughAir(
            cell, {.wave = m_gridView.GetWobblingConfig().kaldoBoostedShot, .delay = delay, .extraPower = GetPower(m_gridView.GetRightCharacter())});
    } else {
        waves.GoThroughContacts(cell, {.wave = m_gridView.GetWobblingConfig().regularShot, .delay = GetContactDelay()});
    }
}

// One step earlier than the offset: at 0.6 the wave begins at 0.5. At offset 0 the result is
// negative.
float TurnRecorder::GetContactDelay() const { return m_actionContext.currentTimeOffset - SEQUENTIAL_POP_INTERVAL; }

bool TurnRecorder::IsExplicitGoalType(const TileObject& t) const
{
    const TileObjectType type = t.GetTileObjectType();
    if (type == TileObjectType::Goal)
        return true;
    // From here on the objective decides: with enemies to defeat, only they count, and with any
    // objective but the locks, nothing more does.
    if (m_objective == LevelObjectiveType::DefeatEnemies)
        return IsEnemyType(type);
    if (m_objective != LevelObjectiveType::OpenAllLocks)
        return false;
    // The tile may belong to no lock, or the lock may have no progress. Then it counts only if it
    // is a lock itself.
    TileObject* lock = m_gridView.GetGameGrid().FindScrollLock(t.GetLockId());
    const ScrollLockProgress* progress = lock ? lock->AsScrollLock()->GetProgress() : nullptr;
    return IsLockType(type) || (progress && progress->ObjectiveMatchesTileType(t));
}

// Places the action by case: ordinary goals go by their step, locks wait for keys, and keys tell
// the locks how long to wait. None of them changes the offset or disconnectDelay.
float TurnRecorder::AddGoalAction(TileObjectView& view)
{
    const TileObject& t = *view.GetTileObject();
    float startTime = m_actionContext.currentTimeOffset;
    if (m_objective != LevelObjectiveType::OpenAllLocks) {
        startTime += GetStep(t);
        const bool isFalling = t.GetDisposeReason() == DisposeReasons::Disconnected;
        // A falling goal also waits for the bursts that cut it loose. With the offset at 0.5 and
        // two steps it would start at 0.7, but if disconnectDelay is 0.9, it starts at 0.9.
        AddActionAt(isFalling ? std::max(m_actionContext.disconnectDelay, startTime) : startTime,
            std::make_unique<GoalCollectedAction>(view, AnimatedlyGainableType::Goal));
    } else if (IsLockType(t.GetTileObjectType())) {
        // It opens when its keys have arrived, and the level waits until it is gone.
        startTime = std::max(startTime, m_actionContext.keyGainingDelay);
        AddActionAt(startTime, std::make_unique<GoalCollectedAction>(view, AnimatedlyGainableType::Goal));
        // Only scroll locks hold back the scrolling, which TurnEnded starts no earlier than this
        // time. With several locks the last one to vanish counts.
        if (!m_gridView.GetGameGrid().GetScrollLocks().empty())
            m_actionContext.lockOpeningDelay = std::max(startTime + GoalCollectedAction::DURATION, m_actionContext.lockOpeningDelay);
    } else {
        startTime += GetStep(t);
        AddActionAt(startTime, std::make_unique<KeyCollectedAction>(view, m_gridView.GetGameGrid()));
        // The last key to arrive sets the time. A lock reads it when it is disposed of, so its
        // keys have to be reported before it.
        m_actionContext.keyGainingDelay = std::max(startTime + GoalCollectedAction::DURATION, m_actionContext.keyGainingDelay);
    }
    return startTime;
}

// Picks the action and its start by type and reason, and raises the delays that later events wait
// for. The type is tested first, so a rocket that is ignited flies even if its reason would lead
// to another branch.
void TurnRecorder::AddDisposeAction(TileObjectView& view)
{
    const TileObject& t = *view.GetTileObject();
    const TileObjectType type = t.GetTileObjectType();
    const DisposeReasons reason = t.GetDisposeReason();
    float startTime = m_actionContext.currentTimeOffset;
    std::unique_ptr<GridObjectAction> action;
    // The collectible flies off in an action of its own and still pops below, since no other
    // action is chosen.
    if (type == TileObjectType::FloatingCollectible) {
        AddActionAt(startTime, std::make_unique<AnimatedGainingAction>(view, AnimatedlyGainableType::Collectible));
    } else if (type == TileObjectType::FireworkRocket && HasAny(reason, m_gridView.GetGameData().engineConfig.grobExplosiveIgnitionCondition)) {
        action = std::make_unique<FireworkRocketAction>(view);
        startTime += GetStep(t);
        // What hung on the rocket falls no earlier than its launch.
        m_actionContext.disconnectDelay = std::max(m_actionContext.disconnectDelay, startTime);
    } else if (reason == DisposeReasons::Disconnected) {
        if (view.GetConfig().fallWhenDisconnected)
            action = std::make_unique<BubbleFallAction>(view, DRAIN_Y);
        // Takes the delay as it stands now, so the tiles that burst have to be reported before
        // those they held. The distance from the source plays no part: all of them fall together.
        startTime = m_actionContext.disconnectDelay;
        m_actionContext.scrollDelay = std::max(SCROLL_DELAY_AFTER_FALL, m_actionContext.scrollDelay);
    } else {
        // Only the offset moves, not startTime, which was read before. With the offset at 1, an
        // explosive two steps away bursts at 1.2, and what is reported next counts from 1.2
        // instead of 1. A matched explosive just pops and delays nothing.
        if (reason != DisposeReasons::Matched && IsExplosive(type))
            m_actionContext.currentTimeOffset += EXPLOSION_SECONDS;
        startTime += GetStep(t);
        if (reason == DisposeReasons::LevelFinished)
            startTime += GetDropRemainingOnesDelay(m_objective);
        // The latest burst wins, whatever order the tiles are reported in.
        m_actionContext.disconnectDelay = std::max(m_actionContext.disconnectDelay, startTime);
    }
    AddGains(view, startTime);
    // Whatever chose no action pops. That includes cut-off tiles whose config does not let them
    // fall; they pop at disconnectDelay.
    AddActionAt(startTime, action ? std::move(action) : std::make_unique<BubblePopAction>(view));
}

// One tile may give several things at once, and all of them start together. No delay is raised, so
// nothing later in the turn waits for them.
void TurnRecorder::AddGains(TileObjectView& view, float startTime)
{
    const TileObject& t = *view.GetTileObject();
    // The extra turns depend on how the bubble went: a reason outside the configured set gives
    // none.
    if (const auto* bonus = dynamic_cast<const TurnBonusBubble*>(&t);
        bonus && HasAny(t.GetDisposeReason(), m_gridView.GetGameData().engineConfig.turnBonusCondition))
        AddActionAt(startTime, std::make_unique<TurnBonusAction>(bonus->GetTurnsToAdd()));
    // A switched-off charging effect drops only the picture; the rules have already counted the
    // increase.
    if (t.GetTirloBoosterIncrease() > 0 && !m_gridView.IsTirloChargingEffectDisabled())
        AddActionAt(startTime, std::make_unique<AnimatedGainingAction>(view, AnimatedlyGainableType::TirloBooster));
    if (t.GetGrobBoosterIncrease() > 0 && !m_gridView.IsGrobChargingEffectDisabled())
        AddActionAt(startTime, std::make_unique<AnimatedGainingAction>(view, AnimatedlyGainableType::GrobBooster));
}

void TurnRecorder::OnSimpleGoalTileDisposed(TileObject& t)
{
    // Adds only the light and moves none of the shared delays, so the events around it keep their
    // times.
    if (TileObjectView* view = GridView::GetView(t))
        AddActionAt(
            m_actionContext.currentTimeOffset + GetStep(t), std::make_unique<AnimatedGainingAction>(*view, AnimatedlyGainableType::BasicTileGoal));
    else
        AddUnseenGoal(t);
}

void TurnRecorder::AddUnseenGoal(const TileObject& t)
{
    // There is no view to ask for a place, so it is worked out from the cell and shifted by the
    // offset of the grid.
    const Vec2 place = TileObjectView::GetTileObjectViewPosition(t.GetTilePos()) + m_gridView.GetGlobalSpaceOffset();
    AddActionAt(m_actionContext.currentTimeOffset + GetStep(t), std::make_unique<AnimatedGainingAction>(place, AnimatedlyGainableType::Goal));
}

void TurnRecorder::Damaged(TileObject& t)
{
    // Follows the burst outwards like a pop, but holds nothing up: what is cut loose does not wait
    // for damage.
    if (TileObjectView* view = GridView::GetView(t))
        AddActionAt(m_actionContext.currentTimeOffset + GetStep(t), std::make_unique<DamagedAction>(view));
}

// The later of the last shot and the last burst. With the offset at 0.5 and a burst at 0.8, movers
// start at 0.8.
float TurnRecorder::GetMoveTime() const { return std::max(m_actionContext.currentTimeOffset, m_actionContext.disconnectDelay); }

void TurnRecorder::Relocated(TileObject& mover, TileObject& t, IntVec2 from, IntVec2 to)
{
    TileObjectView* target = GridView::GetView(t);
    if (!target)
        return;
    // What a belt or a wheel carries on while it is in the air lands there.
    TileObjectView* carrier = IsFlying(*target) ? target : GridView::GetView(mover);
    // The action is made by the carrier, so each kind of mover can bring its own. Without a view
    // of the mover the tile makes it for itself.
    AddActionAt(GetMoveTime(), (carrier ? carrier : target)->CreateRelocationAction(*target, from, to));
}

bool TurnRecorder::IsFlying(const TileObjectView& view) const
{
    return std::ranges::any_of(m_timeline.GetActions(),
        [&view](const auto& action) { return IsA<EnemyFlyAction>(action) && action->GetView() == &view && !action->IsCompleted(); });
}

void TurnRecorder::MoverMoved(TileObject& t, MoveType moveType)
{
    // A mover that died in this turn may still have its view, but no longer turns.
    if (TileObjectView* view = GridView::GetView(t); view && t.IsAlive())
        AddActionAt(GetMoveTime(), std::make_unique<RotatedAction>(*view, moveType));
}

void TurnRecorder::BubbleLaunched(TileObject& t, const ShotPath& path, ShotLaunchReason reason)
{
    TileObjectView* view = GridView::GetView(t);
    if (!view)
        return;
    const ZarnScoringConfig& scoring = m_gridView.GetGameData().scoringConfig;
    std::unique_ptr<BubbleShotAction> action;
    if (t.GetTileObjectType() == TileObjectType::BoosterShot6)
        action = std::make_unique<BubbleGumBubbleShotAction>(*view, path, scoring, reason);
    else
        action = std::make_unique<BubbleShotAction>(*view, path, scoring, reason);
    // A secondary shot flies beside its main shot, if that is in the timeline. All other shots
    // leave main empty.
    const BubbleShotAction* main
        = reason == ShotLaunchReason::BubbleShotBoosterSecondary ? FindShotAction(ShotLaunchReason::BubbleShotTriskaMain) : nullptr;
    // Without a main shot it waits its turn like any other, and what follows waits for it.
    if (!main)
        return AddShot(std::move(action));
    // Takes over flight time and start of the main shot, so both fly side by side. The offset
    // already includes the main shot, so only the small gap is added: 0.501 becomes 0.502, not
    // twice the length.
    action->SetFlightTime(main->GetFlightTime());
    AddActionAt(main->GetStartTime(), std::move(action));
    m_actionContext.currentTimeOffset += BETWEEN_SHOTS;
}

// Gives null if there is none. The timeline owns the action, so the pointer must not outlive it
// there.
const BubbleShotAction* TurnRecorder::FindShotAction(ShotLaunchReason reason) const
{
    // The last one counts.
    const BubbleShotAction* found = nullptr;
    for (const std::unique_ptr<GridObjectAction>& action : m_timeline.GetActions())
        if (const auto* shot = dynamic_cast<const BubbleShotAction*>(action.get()); shot && shot->GetReason() == reason)
            found = shot;
    return found;
}

void TurnRecorder::BoosterLaunched(const std::vector<TileObject*>& items, ShotLaunchReason reason)
{
    std::vector<TileObjectView*> views;
    // Items without a view are left out. The list may end up empty, and the shot still takes its
    // time.
    for (const TileObject* t : items)
        if (TileObjectView* view = GridView::GetView(*t))
            views.push_back(view);
    switch (reason) {
    case ShotLaunchReason::GrobShotBasic:
        return AddShot(std::make_unique<BasicFlyingGrobItemGroupShotAction>(
            views, m_gridView.GetCatapult() ? m_gridView.GetCatapult()->GetInChildren<GrobBoosterVisualization>() : nullptr));
    case ShotLaunchReason::GrobShotHesk:
        return AddShot(std::make_unique<HeskShotAction>(views));
    case ShotLaunchReason::GrobShotDunmo: {
        auto action = std::make_unique<DunmoShotAction>(views);
        // Moves the falling along with the shot. AddShot changes only the offset, and when nothing
        // bursts, cut-off tiles would otherwise fall while it is still under way. It must come
        // before the action is moved away.
        m_actionContext.disconnectDelay += action->GetDuration() + BETWEEN_SHOTS;
        return AddShot(std::move(action));
    }
    case ShotLaunchReason::GrobShotBrukk:
        return AddShot(std::make_unique<BrukkShotAction>());
    case ShotLaunchReason::GrobShotWistro:
        return AddShot(std::make_unique<WistroShotAction>(views));
    case ShotLaunchReason::GrobShotKaldo:
        return AddShot(std::make_unique<KaldoShotAction>());
    default:
        // Other reasons add no action and take no time.
        return;
    }
}

void TurnRecorder::BoosterPlaced(TileObject& t, ShotLaunchReason)
{
    // Counts as a shot, so everything after it waits until the booster is in place.
    if (TileObjectView* view = GridView::GetView(t))
        AddShot(std::make_unique<BoosterPlacedAction>(*view));
}

void TurnRecorder::ComboAchieved(const Combo& combo)
{
    const ActionTimeline::Actions& actions = m_timeline.GetActions();
    // Also guards the call of front() below, which needs at least one action.
    if (actions.empty() || m_isLevelComplete)
        return;
    // Starts with the last pop, but not before the first action could have run. If that lasts 0.6
    // seconds and pops begin at 0.6 and 0.9, the combo shows at 0.9.
    float startTime = actions.front()->GetDuration();
    for (const std::unique_ptr<GridObjectAction>& action : actions)
        if (IsA<BubblePopAction>(action))
            startTime = std::max(startTime, action->GetStartTime());
    AddActionAt(startTime, std::make_unique<ComboAction>(combo));
}

void TurnRecorder::Recolored(TileObject& t, TileObjectType toType)
{
    TileObjectView* view = GridView::GetView(t);
    if (!view)
        return;
    const float startTime = m_actionContext.currentTimeOffset + GetStep(t);
    // Tiles that lose their hold through the new color fall only after it is seen to change.
    m_actionContext.disconnectDelay = std::max(m_actionContext.disconnectDelay, startTime);
    // It was to burst, and changes its color instead.
    const auto pop = std::ranges::find_if(
        m_timeline.GetActions(), [view](const auto& action) { return IsA<BubblePopAction>(action) && action->GetView() == view; });
    // The iterator leads to the owning pointer and that to the action, hence two stars. It must
    // not be used after the removal.
    if (pop != m_timeline.GetActions().end())
        m_timeline.Remove(**pop);
    AddActionAt(startTime, std::make_unique<RecoloredAction>(view, toType));
}

// Moves the offset only forward: with 1.2 seconds elapsed, 0.5 becomes 1.2, while 1.5 stays. An
// action would otherwise get a start that has already passed.
void TurnRecorder::TurnStarted()
{
    // Portals may still open or close from before, and the turn begins now.
    m_actionContext.currentTimeOffset = std::max(m_actionContext.currentTimeOffset, m_timeline.GetElapsed());
}

void TurnRecorder::TurnEnded()
{
    // No row means no scrolling. If the last burst is at 0.9 and tiles fell, the grid scrolls at
    // 1.4; if a lock is gone only at 2, it waits until then.
    if (const std::optional<int> row = m_gridView.Climb())
        AddActionAt(std::max(m_actionContext.disconnectDelay + m_actionContext.scrollDelay, m_actionContext.lockOpeningDelay),
            std::make_unique<GridViewScrollAction>(*row));
    if (IsFailedShot())
        AddActionAt(m_actionContext.currentTimeOffset, std::make_unique<CharacterViewEventAction>(CharacterViewEvent::FailedShot));
    // Comes last, when the scroll and the failed shot are already in the timeline.
    m_gridView.OnTurnRecorded();
}

// The bubble that was shot always bursts. When nothing else happens, it was a bad shot.
bool TurnRecorder::IsFailedShot() const
{
    // Judges by the actions, not the rules, so a pop that Recolored took out no longer counts.
    const ActionTimeline::Actions& actions = m_timeline.GetActions();
    const auto isSuccess = [](const auto& action) {
        // Dunmo's coals save no shot.
        return IsA<GoalCollectedAction>(action) || IsA<DamagedAction>(action)
            || (IsA<FlyingGridObjectGroupAction>(action) && !IsA<DunmoShotAction>(action));
    };
    // A shot that bursts alone leaves one pop and has failed. One that takes two others with it
    // leaves three and has not. Without a shot in the timeline, a single pop means nothing.
    return std::ranges::count_if(actions, IsA<BubblePopAction>) == 1 && std::ranges::any_of(actions, IsA<BubbleShotAction>)
        && std::ranges::none_of(actions, isSuccess);
}

}
