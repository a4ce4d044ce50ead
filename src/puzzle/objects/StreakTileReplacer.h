#pragma once

namespace zarn {

class Playfield;

// The reward of a win streak: before the level begins, some plain bubbles in the lowest rows become ones that explode when matched.
namespace StreakTileReplacer {

// Takes a bubble of each color before a second one of any.
void ReplaceTiles(Playfield& playfield, int count);

}

}
