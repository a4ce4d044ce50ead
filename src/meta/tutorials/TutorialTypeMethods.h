#pragma once

namespace zarn {

enum class LevelObjectiveType;
enum class LevelTutorialType;
enum class PowerUp;
enum class UnlockableFeature;

// What the lessons are about, and how they are shown.
namespace TutorialTypeMethods {

// Over the open level, without words.
bool IsWindowlessType(LevelTutorialType type);
bool IsWindowedType(LevelTutorialType type);
// A window, and nothing after it.
bool IsSimpleWindowedType(LevelTutorialType type);
bool IsMultiStepTutorial(LevelTutorialType type);

// The power-up that the lesson teaches; None for any other lesson.
PowerUp GetEquivalentPowerUp(LevelTutorialType type);
bool IsPowerUpTutorial(LevelTutorialType type);
// Comes on the screen before the level.
bool IsPreLevelTutorial(LevelTutorialType type);

// The feature that the lesson is about; Undefined for any other lesson.
UnlockableFeature GetEquivalentUnlockableFeature(LevelTutorialType type);
bool IsUnlockableFeature(LevelTutorialType type);
// The lesson about a level's goal. Undefined when there is none.
LevelTutorialType GetEquivalentTutorialType(LevelObjectiveType objective);
bool IsGoalTypeTutorial(LevelTutorialType type);
// What it is about says in which level it comes.
bool SupportsAutoLevelSelection(LevelTutorialType type);

}

}
