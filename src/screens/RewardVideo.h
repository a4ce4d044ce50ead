#pragma once
#include "engine/core/Callback.h"
#include <string>

namespace zarn {

class IAds;
class ILocalization;
class PopupManager;

// Advertisements that pay with something in the game.
struct RewardVideo {
    IAds& ads;
    PopupManager& popupManager;
    const ILocalization& localization;

    // When the player does not see all of it, or there is none, a message says so.
    void Show(const std::string& placement, engine::Callback<> onComplete) const;
};

}
