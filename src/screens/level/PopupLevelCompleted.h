#pragma once
#include "puzzle/config/GoalConfig.h"
#include "ui/dialogs/PopupGenericChoice.h"

namespace zarn {

// The level is won: what it brought.
class PopupLevelCompleted : public PopupGenericChoice {
public:
    using PopupGenericChoice::Open;
    struct Properties {
        engine::Callback<> onContinue = {};
        int scoreGained = 0;
        int xpGained = 0;
        int coinsGained = 0;
        int starRating = 0;
        GoalConfig::Goal goalConfig = {};
        bool eocEventMode = false;
    };

    void Open(const Properties& properties);

private:
    BOOST_DESCRIBE_CLASS(PopupLevelCompleted, (PopupGenericChoice), (), (), ())
};

}
