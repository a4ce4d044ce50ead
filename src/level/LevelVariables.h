#pragma once
#include "foundation/Variables.h"

namespace zarn::LevelVariables {

// The numbers of a level that its screen shows.
inline const VariableName MOVES_COUNT{"movesCount"};
inline const VariableName SCORE{"score"};
inline const VariableName HIGH_SCORE{"highScore"};
inline const VariableName PREV_ROUND_HEIGHT{"prevRoundHeight"};
inline const VariableName GOALS_COLLECTED{"goalsCollected"};
inline const VariableName GOALS_REQUIRED{"goalsRequired"};

}
