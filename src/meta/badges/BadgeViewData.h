#pragma once
#include "meta/badges/BadgeState.h"

namespace zarn {

// A badge as a screen shows it. The player may not have begun it.
struct BadgeViewData {
    std::shared_ptr<const Badge> badge = {};
    std::shared_ptr<const BadgeState> badgeState = {};
    bool unlocked = false;
};

}
