#pragma once
#include "tools/menu/DebugPage.h"
#include <memory>

namespace zarn {

class BadgeState;

// Shows what the services count: attempts at the level, offers, experience and badges. The last two can be helped along.
class StatsPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

private:
    void DrawPlaytest(DebugControls& controls);
    void DrawOffers(DebugControls& controls);
    void DrawPlayerProfile(DebugControls& controls);
    void DrawBadges(DebugControls& controls);
    void DrawBadge(DebugControls& controls, const std::shared_ptr<BadgeState>& state);
    void LevelUpBadge(BadgeState& state);
};

}
