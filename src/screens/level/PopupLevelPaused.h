#pragma once
#include "ui/dialogs/PopupGenericChoice.h"

namespace zarn {

// Tells the player what leaving the level costs, before it is too late.
class PopupLevelPaused : public PopupGenericChoice {
public:
    using PopupGenericChoice::Open;
    struct Properties {
        // Its points bring trophies.
        bool isEOCLevel = false;
        // Before the level.
        int currentWinStreakTier = 0;
    };

    // One of the two is called, when it has closed.
    void Open(const Properties& properties, engine::Callback<> onQuit, engine::Callback<> onContinue);

private:
    BOOST_DESCRIBE_CLASS(PopupLevelPaused, (PopupGenericChoice), (), (), ())
};

}
