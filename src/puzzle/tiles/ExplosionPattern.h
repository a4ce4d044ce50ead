#pragma once
#include "foundation/IntVec2.h"
#include "foundation/definitions/ExplosionPatternConfig.h"
#include <vector>

// The cells that an explosion of a certain style reaches, in the order in which it reaches them. They may lie outside of the grid, and
// a cell may occur twice. Around GridUtils::InvalidPos there are none.
namespace zarn::ExplosionPattern {

std::vector<IntVec2> GetPattern(IntVec2 center, ExplosionStyle style);
// For those who look at many patterns in a row.
void AppendPattern(IntVec2 center, ExplosionStyle style, std::vector<IntVec2>& cells);

}
