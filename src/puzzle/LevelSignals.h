#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Signal.h"
#include <functional>

namespace zarn {

class LevelWinCondition;
class ShotPathResultCollection;
class TileObject;
struct BotSetup;
struct IntVec2;
struct LevelMeta;
struct PlayerShot;
enum class CharacterPosition;
enum class CharacterType;
enum class CharacterViewEvent;
enum class DisposeReasons;
enum class ExtraTurnSource;
enum class LevelTutorialType;
enum class PowerUp;
enum class StartCondition;
enum class TileObjectType;

// What the parts of the game tell each other without knowing each other. A component sends and hears them like this:
//
//     Dispatch<GameSignals::MovesLeftChanged>(turnsLeft);
//     Listen<GameSignals::MovesLeftChanged>([this](int turnsLeft) { ... });
//
// Listeners are called at once, in the middle of the sender's work. What a signal refers to stays the sender's: nobody keeps it.
//
// Here stands what happens in a level. Other rooms have signals of their own: services/ServiceSignals.h, gridview/GridViewSignals.h,
// ui/PopupSignals.h, audio/AudioSignals.h.
namespace GameSignals {

using engine::Signal;
using engine::Vec2;

// A level has been loaded and begins.
struct NewLevelStarted : Signal<const LevelMeta&> { };
// The curtain has opened, and the level's introduction starts.
struct TransitionToGameFinished : Signal<> { };
// The introduction is over, and play starts.
struct GameStarted : Signal<StartCondition> { };
struct LevelTutorialActivated : Signal<LevelTutorialType> { };
// How many turns are left now.
struct MovesLeftChanged : Signal<int> { };
// So many turns were added.
struct ExtraTurnsAdded : Signal<int, ExtraTurnSource> { };
// The goal is near, for the first time in this level.
struct CloseToLevelEndReached : Signal<> { };
// The celebration of a won level starts.
struct GameVictoryAnimation : Signal<> { };
// The lost level's farewell starts.
struct GameLostAnimation : Signal<> { };
// The level is won, and its celebration begins. GameStateObject has the results, and what they brought is booked; neither the server nor a
// screen has heard of it yet.
struct LevelCompleted : Signal<LevelWinCondition&> { };
// The level was lost or given up.
struct LevelFailed : Signal<LevelWinCondition&> { };

// From now on the player can aim.
struct GridInputAllowed : Signal<> { };
struct GridInputDenied : Signal<> { };
// The player let go where nothing can be shot: the place aimed at.
struct ImpossibleShotAttempted : Signal<Vec2> { };
// The player shot, along these paths.
struct BubbleLaunched : Signal<const ShotPathResultCollection&> { };
// The bubble leaves the catapult.
struct LaunchingBubble : Signal<> { };
struct PlayerShotResultCalculated : Signal<const PlayerShot&> { };
// What was shot has arrived on screen.
struct PlayerShotFinished : Signal<> { };
// The player has not touched anything for a while.
struct PlayerIdling : Signal<> { };
// The bubbles on the catapult change places.
struct SwappingBubbles : Signal<> { };
// The input may go on after something was done to the grid by hand.
struct TriggerContinueEvent : Signal<> { };

// A tile has left the grid for good.
struct TileObjectDisposed : Signal<TileObjectType, DisposeReasons> { };
// A tile that counts for the level's goal has left the grid.
struct SimpleGoalTileDisposed : Signal<TileObject&> { };
struct GoalObjectCollected : Signal<> { };
// The height of a line that the player has passed.
struct MilestoneExceeded : Signal<int> { };
// What such a line was worth.
struct ExperienceGained : Signal<int> { };

// Something that every character reacts to.
struct CharacterAction : Signal<CharacterViewEvent> { };
// Something that only one of them reacts to: 0 on the left, 1 on the right.
struct TargetedCharacterAction : Signal<CharacterViewEvent, int> { };
// A character's movement has reached the point where its shot leaves.
struct CharacterTriggered : Signal<> { };
// The shooter's booster was fired.
struct BoosterChargeSpent : Signal<> { };
// What stays in the shooter's booster after a shot, in percent.
struct TirloChargeSurplus : Signal<int> { };
// The same for the opponent.
struct GrobChargeSurplus : Signal<int> { };
// The player has bought a full charge.
struct InstantBoosterCharge : Signal<CharacterPosition> { };
// Both boosters were filled before the first turn.
struct CharacterSuperChargeActivated : Signal<> { };
// The opponent stands ready to be called.
struct GrobChargingSequenceReady : Signal<> { };
struct GrobBoosterButtonPressed : Signal<> { };
// The opponent was called, but finds nothing to hit.
struct GrobBoosterActivationDenied : Signal<> { };
struct GrobBoosterFired : Signal<> { };
// The player is to pick a character, which the callback takes.
struct GrobBoosterSelectionRequested : Signal<std::function<void(CharacterType)>> { };
struct VorrikGrobBoosterActivated : Signal<> { };
// So many of the next bubbles become stronger.
struct BoostBubblesInCarousel : Signal<int> { };
// By how much the fuel shown for these bubbles changes.
struct ChangeKaldoGrobFuelAmount : Signal<int> { };

// A power-up has taken effect, and is to be paid for.
struct PowerUpConsumed : Signal<PowerUp> { };
struct PowerUpCanceled : Signal<> { };
struct PowerUpCompleted : Signal<> { };
// The hammer waits for its target.
struct HammerBoosterActivated : Signal<> { };
// The hammer falls on this place of the grid.
struct HammerBoosterTriggered : Signal<Vec2> { };
// The characters watch the hammer fall.
struct HammerCharacterEffect : Signal<> { };
// The hammer's blow is over, and the tiles may break.
struct HammerCompleted : Signal<> { };
struct RainbowBoosterActivated : Signal<> { };
// The rainbow bubble lies on the catapult.
struct RainbowBoosterLoaded : Signal<> { };
// The player has shot the one that the power-up brought.
struct RainbowBoosterTriggered : Signal<> { };
// Any rainbow bubble has matched, and again with whatever else bursts before the next shot.
struct RainbowBoosterCompleted : Signal<> { };
struct AdditionalSlotPowerUpActivated : Signal<> { };
// The catapult holds one more bubble.
struct AdditionalSlotPowerActive : Signal<> { };

struct ShowGrobBoosterTutorialArrow : Signal<> { };
// To this cell.
struct MoveTutorialGridArrow : Signal<IntVec2> { };
struct ShowTutorialGridArrow : Signal<> { };
struct HideTutorialGridArrow : Signal<> { };

// How strongly the level's camera shakes.
struct CameraShake : Signal<float> { };

struct CheatWinLevel : Signal<> { };
struct CheatLoseLevel : Signal<> { };
struct CheatFullBoosterCharge : Signal<CharacterPosition> { };
// The automatic player starts, or stops.
struct BotActive : Signal<const BotSetup&> { };

}

}
