#pragma once
#include "engine/core/OrderedMap.h"
#include <string>
#include <vector>

namespace zarn {

// How far a new player was reported to have come, step by step. Every player takes the same way through the first levels, so a step that
// is missing or comes out of order shows a fault.
class TutorialFunnel {
public:
    // What statistics were told of the step.
    void AddToFunnelSequence(const engine::OrderedMap<std::string, std::string>& parameters);
    void WriteTutorialSequenceLog() const;
    // The log says what is wrong. The way may end after any step.
    bool ValidateFunnel() const;

private:
    // Each is the step's number, its name and the version of the lessons, joined by "_".
    std::vector<std::string> m_tutorialLevelSequence;
};

}
