#pragma once
#include "engine/scene/Component.h"

namespace zarn {

class ValueToText;
class ValuesToText;

// The player's level, and how much experience the next one takes.
class MapPlayerStats : public engine::Component {
public:
    void UpdateStats(int playerLevel, int xpCurrent, int xpTarget);

private:
    engine::Ref<ValueToText> m_playerLevel;
    engine::Ref<ValuesToText> m_experience;
    BOOST_DESCRIBE_CLASS(MapPlayerStats, (Component), (), (), (m_playerLevel, m_experience))
};

}
