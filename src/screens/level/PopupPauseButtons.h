#pragma once
#include "ui/dialogs/PopupGenericChoice.h"

namespace zarn {

// The level waits: the player goes on or leaves it.
class PopupPauseButtons : public PopupGenericChoice {
public:
    using PopupGenericChoice::Open;
    struct Properties {
        // One of the two is called.
        engine::Callback<> onQuit = {};
        engine::Callback<> onContinue = {};
    };

    void Open(const Properties& properties);

private:
    BOOST_DESCRIBE_CLASS(PopupPauseButtons, (PopupGenericChoice), (), (), ())
};

}
