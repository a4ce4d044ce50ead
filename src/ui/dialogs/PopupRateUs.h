#pragma once
#include "ui/popups/Popup.h"

namespace zarn {

struct RateUsProperties {
    // Comes once: true when the player wants to rate the game, false when the dialog has closed without that.
    engine::Callback<bool> rateAction{};
};

// Asks the player to rate the game in the store.
class PopupRateUs : public PopupWith<RateUsProperties> {
    void OnExitClosing() override;
    void RateNow();
    BOOST_DESCRIBE_CLASS(PopupRateUs, (Popup), (), (), (RateNow))
};

}
