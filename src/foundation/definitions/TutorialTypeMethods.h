#pragma once

namespace zarn {

enum class LevelTutorialType;
enum class PowerUp;

// What the lessons are about.
namespace TutorialTypeMethods {

// The power-up that the lesson teaches; None for any other lesson.
PowerUp GetEquivalentPowerUp(LevelTutorialType type);

}

}
