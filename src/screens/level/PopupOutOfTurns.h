#pragma once
#include "foundation/signals/ExtraTurnSource.h"
#include "puzzle/config/GoalConfig.h"
#include "ui/dialogs/PopupGenericChoice.h"

namespace zarn {

// No turns are left and the goal is not reached: the player takes more of them, or gives up.
class PopupOutOfTurns : public PopupGenericChoice {
public:
    using PopupGenericChoice::Open;
    struct Properties {
        bool willPassLevel = false;
        bool isEOCLevel = false;
        // Before the level.
        int currentWinStreakTier = 0;
        int goalTarget = 0;
        int goalAchieved = 0;
        bool giveExtraTurnsForFree = false;
        // One of the two is called.
        engine::Callback<int, ExtraTurnSource> onRestartWithMoreTurns = {};
        engine::Callback<> onFinishLevel = {};
        LevelObjectiveType levelObjectiveType = LevelObjectiveType::None;
        GoalConfig::Goal goalConfig = {};
    };

    void Open(const Properties& properties);

private:
    BOOST_DESCRIBE_CLASS(PopupOutOfTurns, (PopupGenericChoice), (), (), ())
};

}
