/*
 * Maps lesson types to power-ups, features and level goals, and derives most yes-or-no answers
 * from those maps. The functions keep no state and build on one another: a type leads to a
 * power-up, and the power-up to a feature. A new lesson about a power-up therefore needs its case
 * in GetEquivalentPowerUp, and a new lesson about a goal needs its row in GOALS.
 */
#include "meta/tutorials/TutorialTypeMethods.h"
#include "foundation/definitions/PowerUp.h"
#include "foundation/signals/LevelTutorialType.h"
#include "puzzle/config/ObjectiveTypes.h"
#include <algorithm>

namespace zarn::TutorialTypeMethods {

namespace {

// The numeric values of LevelTutorialType carry meaning: 19 is windowless and 20 has a window. A
// new type must get a number on the right side of this border.
constexpr int FIRST_WINDOWED = 20;

struct Goal {
    LevelObjectiveType objective;
    LevelTutorialType lesson;
};

// Read in both directions, from objective to lesson and to test whether a lesson is about a goal.
// Two objectives share RescueTutorial, so a lesson does not always lead back to a single
// objective.
constexpr Goal GOALS[] = {
    {LevelObjectiveType::ScoreLimit, LevelTutorialType::ScoreTutorial},
    {LevelObjectiveType::RescueTirlets, LevelTutorialType::RescueTutorial},
    {LevelObjectiveType::RescueGroblets, LevelTutorialType::RescueTutorial},
    {LevelObjectiveType::DefeatEnemies, LevelTutorialType::EnemiesTutorial},
    {LevelObjectiveType::PopAllBubbles, LevelTutorialType::PopAllBubblesTutorial},
    {LevelObjectiveType::OpenAllLocks, LevelTutorialType::OpenLocksTutorial},
    {LevelObjectiveType::CollectAllCollectibles, LevelTutorialType::CollectCollectiblesTutorial},
};

}

bool IsWindowlessType(LevelTutorialType type) { return static_cast<int>(type) < FIRST_WINDOWED; }
bool IsWindowedType(LevelTutorialType type) { return !IsWindowlessType(type); }
bool IsSimpleWindowedType(LevelTutorialType type) { return IsWindowedType(type) && !IsMultiStepTutorial(type); }
bool IsMultiStepTutorial(LevelTutorialType type) { return type == LevelTutorialType::InstantChargeTutorial; }

PowerUp GetEquivalentPowerUp(LevelTutorialType type)
{
    switch (type) {
    case LevelTutorialType::HammerTutorial:
        return PowerUp::Hammer;
    case LevelTutorialType::RainbowBubbleTutorial:
        return PowerUp::Rainbow;
    case LevelTutorialType::SuperSwapInLevelTutorial:
    case LevelTutorialType::SuperSwapPreLevelTutorial:
        return PowerUp::SuperSwap;
    case LevelTutorialType::ExtraMovesPowerupTutorial:
        return PowerUp::ExtraMoves;
    case LevelTutorialType::SuperChargeTutorial:
        return PowerUp::SuperCharge;
    default:
        return PowerUp::None;
    }
}

bool IsPowerUpTutorial(LevelTutorialType type) { return GetEquivalentPowerUp(type) != PowerUp::None; }
bool IsPreLevelTutorial(LevelTutorialType type) { return PowerUpMethods::CanBeUsedAsPrelevelBooster(GetEquivalentPowerUp(type)); }

UnlockableFeature GetEquivalentUnlockableFeature(LevelTutorialType type)
{
    // This lesson has a feature but no power-up, so the route through GetEquivalentPowerUp would
    // only yield None for it. It has to be handled first.
    if (type == LevelTutorialType::InstantChargeTutorial)
        return UnlockableFeature::InstantCharge;
    return PowerUpMethods::GetEquivalentUnlockableFeature(GetEquivalentPowerUp(type));
}

bool IsUnlockableFeature(LevelTutorialType type) { return GetEquivalentUnlockableFeature(type) != UnlockableFeature::Undefined; }

LevelTutorialType GetEquivalentTutorialType(LevelObjectiveType objective)
{
    const Goal* goal = std::ranges::find(GOALS, objective, &Goal::objective);
    // For an objective without a row, goal points past the end of the table and must not be
    // dereferenced.
    return goal == std::end(GOALS) ? LevelTutorialType::Undefined : goal->lesson;
}

bool IsGoalTypeTutorial(LevelTutorialType type) { return std::ranges::count(GOALS, type, &Goal::lesson) > 0; }
// These are the two kinds for which TutorialManager::BelongsToLevel can work out a level without a
// fixed number.
bool SupportsAutoLevelSelection(LevelTutorialType type) { return IsUnlockableFeature(type) || IsGoalTypeTutorial(type); }

}
