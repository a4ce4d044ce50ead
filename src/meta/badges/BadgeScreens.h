#pragma once
#include "engine/core/Callback.h"
#include "meta/badges/AchievementType.h"

// What badges show, through IServiceScreens.
namespace zarn {

// Celebrates a badge that is about to reach its next level, and closes by itself.
struct BadgeLevelUpScreen {
    AchievementType achievementType = AchievementType::None;
    // In the whole saga; it decides whether the badge counts as unlocked.
    int highestSagaLevelNumberReached = 0;
    // The experience has arrived, which may be after the screen has closed.
    engine::Callback<> onComplete = {};
};

}
