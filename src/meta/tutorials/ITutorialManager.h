#pragma once
#include "foundation/definitions/PowerUp.h"
#include <string_view>

namespace zarn {

// Power-ups that the player gets after having learned to use them.
struct TutorialGift {
    PowerUp powerUp = PowerUp::None;
    int amount = 0;
};

// What the economy asks the tutorials.
class ITutorialManager {
public:
    virtual ~ITutorialManager() = default;

    // None, and an amount of 0, for a tutorial without a gift.
    virtual TutorialGift GetTutorialGift(std::string_view tutorialId) const = 0;
    // Whether the player knows what the star piñata is.
    virtual bool GetStarPinataEarnedShown() const = 0;
    virtual void SetStarPinataEarnedShown(bool isShown) = 0;
};

}
