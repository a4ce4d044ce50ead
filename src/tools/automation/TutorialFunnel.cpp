#include "tools/automation/TutorialFunnel.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include <boost/algorithm/string/join.hpp>
#include <charconv>
#include <set>

using namespace engine;

namespace zarn {

namespace {

// The terms are accepted only where there is a backend. New players go from level to level without the map, and may have swapped or
// charged by themselves before a lesson says how.
const std::set<int> OPTIONAL_STEPS{2, 3, 4, 9, 11, 13, 16};

}

void TutorialFunnel::AddToFunnelSequence(const OrderedMap<std::string, std::string>& parameters)
{
    m_tutorialLevelSequence.push_back(
        parameters.at("tutorial_step_number") + "_" + parameters.at("tutorial_step_name") + "_" + parameters.at("tutorial_version"));
}

void TutorialFunnel::WriteTutorialSequenceLog() const
{
    if (!m_tutorialLevelSequence.empty())
        LogInfo(boost::algorithm::join(m_tutorialLevelSequence, "\n"));
}

bool TutorialFunnel::ValidateFunnel() const
{
    int expected = 1;
    for (const std::string& line : m_tutorialLevelSequence) {
        int step = 0;
        const char* end = line.data() + line.find('_');
        if (const auto [rest, error] = std::from_chars(line.data(), end, step); error != std::errc() || rest != end) {
            LogError("Invalid funnel line index");
            return false;
        }
        while (expected != step && OPTIONAL_STEPS.contains(expected))
            expected++;
        if (expected != step) {
            LogError(FormatText("Invalid funnel step: {0}, expected: {1}", line, expected));
            return false;
        }
        expected++;
    }
    return true;
}

}
