/*
 * Draws a unit direction and numbers directions by sign.
 */
#include "foundation/IntVec2.h"
#include "foundation/IGameRandom.h"

namespace zarn {

IntVec2 IntVec2::GetRandomDir(IGameRandom& random)
{
    constexpr IntVec2 WAYS[] = {Left, Right, Up, Down};
    return WAYS[random.Range(0, 4)];
}

int IntVec2::ToDir4Index() const
{
    // True for (0, 0) and for slanted ways like (2, 3).
    if ((x == 0) == (y == 0))
        return -1;
    if (y == 0)
        return x > 0 ? 0 : 2;
    return y > 0 ? 1 : 3;
}

}
