#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Routine.h"
#include <any>
#include <string>

namespace zarn {

// Through this, services let the player see something without knowing any screen:
//
//     m_screens->Show(MessageScreen{.title = title, .message = message}, {*this, [this] { ... }});
//
//     Routine offer = m_screens->CoShow(OfferScreen{...});
//     co_await offer;
//
// What is to be seen is a small record of a type of its own, named after the screen. It stands beside the service that shows it, and can
// hold callbacks for the player's answers. A row in the screen's theme says which one opens for it, as in src/screens/shop/ShopScreens.cpp.
class IServiceScreens {
public:
    virtual ~IServiceScreens() = default;

    // The callback comes once, when the screen has closed; at once if there is no screen for it.
    virtual void Show(std::any screen, engine::Callback<> onClosed = {}) = 0;
    // Whether there is a screen for such a record.
    virtual bool CanOpen(const std::any& screen) const = 0;

    // Shows it, and ends when it has closed.
    engine::Routine CoShow(std::any screen);
};

// Something to read, with one button to go on.
struct MessageScreen {
    std::string title = {};
    std::string message = {};
    // "OK" if there is none.
    std::string buttonLabel = {};
};

// This version of the game cannot be played any more. The player cannot leave it, only go to the store.
struct ForcedUpdateScreen {
    // The page for this game if there is none.
    std::string storeAddress = {};
};

// Asks whether the rest of the game may be downloaded now, and shows how it arrives.
struct DownloadAssetsScreen {
    engine::Callback<> onAccept = {};
    engine::Callback<> onDownloaded = {};
};

}
