/*
 * Hands the level to one text, and the current and the needed experience, in this order, to
 * another.
 */
#include "screens/map/MapPlayerStats.h"
#include "engine/scene/ComponentType.h"
#include "ui/widgets/ValueToText.h"
#include "ui/widgets/ValuesToText.h"

namespace zarn {

static const engine::ComponentType<MapPlayerStats> TYPE;

void MapPlayerStats::UpdateStats(int playerLevel, int xpCurrent, int xpTarget)
{
    m_playerLevel->SetValue(playerLevel);
    m_experience->SetValue1(xpCurrent);
    m_experience->SetValue2(xpTarget);
}

}
