/*
 * Builds a scroll lock from its type, cell and goal, and writes the goal's name to the debug log.
 */
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"

namespace zarn {

ScrollLockTileObject::ScrollLockTileObject(Type type, IntVec2 pos, LockObjectiveType lockObjective)
    : TileObject(type, pos)
    , m_lockObjective(lockObjective)
{
    engine::LogDebug("Setting ScrollLockTileObject m_lockObjective as " + std::string(engine::GetEnumeratorName(lockObjective)));
}

}
