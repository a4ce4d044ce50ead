#pragma once
#include <memory>

namespace zarn {

class QuestBase;

// Tells of a completed quest, above everything and without taking the player's taps. If another one is being told of, it waits.
struct QuestCompleteScreen {
    std::shared_ptr<const QuestBase> quest = {};
    // In seconds; then it closes by itself.
    float timeLimit = 4;
};

}
