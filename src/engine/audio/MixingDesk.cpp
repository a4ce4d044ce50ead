/*
 * Holds named numbers that glide towards targets. MoveTo sets the targets from weighted snapshots,
 * Step brings the values there over time, and GetMixed multiplies a value by the active presets.
 * Nothing here locks; Mixer steps and reads the desk in its Tick.
 */
#include "engine/audio/MixingDesk.h"
#include <algorithm>
#include <numeric>

namespace engine {

namespace {

float Find(const MixingDesk::Numbers& numbers, std::string_view name, float fallback)
{
    const auto found = numbers.find(name);
    return found == numbers.end() ? fallback : found->second;
}

}

MixingDesk::MixingDesk(Plan plan)
    : m_plan(std::move(plan))
{
    // With the target at the value, Step changes nothing before the first MoveTo.
    for (const auto& [name, value] : m_plan.parameters)
        m_parameters[name] = {.value = value, .target = value};
}

std::optional<float> MixingDesk::Get(std::string_view parameter) const
{
    const auto found = m_parameters.find(parameter);
    return found == m_parameters.end() ? std::nullopt : std::optional(found->second.value);
}

bool MixingDesk::Set(std::string_view parameter, float value)
{
    const auto found = m_parameters.find(parameter);
    if (found == m_parameters.end())
        return false;
    found->second.value = value;
    // MoveTo still updates its target meanwhile, but Step leaves the value alone.
    found->second.isSet = true;
    return true;
}

bool MixingDesk::Clear(std::string_view parameter)
{
    const auto found = m_parameters.find(parameter);
    if (found == m_parameters.end())
        return false;
    // The value goes back with the next steps: along with a move that is under way, otherwise in
    // one jump.
    found->second.isSet = false;
    return true;
}

void MixingDesk::MoveTo(const std::vector<std::string>& snapshots, const std::vector<float>& weights, float seconds)
{
    const float sum = std::accumulate(weights.begin(), weights.end(), 0.0F);
    if (sum <= 0)
        return;
    for (auto& [name, parameter] : m_parameters) {
        parameter.target = 0;
        // Weights need not add up to 1: 0.4 and 0.8 with weights 1 and 3 give 0.7. An unknown
        // snapshot throws.
        for (std::size_t i = 0; i < std::min(snapshots.size(), weights.size()); i++)
            parameter.target += Find(m_plan.snapshots.at(snapshots[i]), name, m_plan.parameters.at(name)) * weights[i] / sum;
    }
    m_secondsLeft = seconds;
}

bool MixingDesk::AddPreset(std::string_view name)
{
    if (!m_plan.presets.contains(name))
        return false;
    // Only presets of the plan get into the list, so the lookup in GetMixed cannot fail.
    if (!HasPreset(name))
        m_presets.emplace_back(name);
    return true;
}

bool MixingDesk::HasPreset(std::string_view name) const { return std::ranges::find(m_presets, name) != m_presets.end(); }
void MixingDesk::RemovePreset(std::string_view name) { std::erase(m_presets, name); }

float MixingDesk::GetMixed(std::string_view parameter) const
{
    // A name without a parameter counts as 1, and presets still apply to it.
    float value = Get(parameter).value_or(1);
    for (const std::string& preset : m_presets)
        value *= Find(m_plan.presets.at(preset), parameter, 1);
    return value;
}

void MixingDesk::Step(float seconds)
{
    // Taken before the time is reduced, which makes the move even: from 0 to 1 in one second,
    // steps of 0.25 go 1/4, 1/3, 1/2 and all of what is left, through 0.25, 0.5 and 0.75. With no
    // time left the target is reached at once.
    const float way = m_secondsLeft > seconds ? seconds / m_secondsLeft : 1;
    m_secondsLeft = std::max(0.0F, m_secondsLeft - seconds);
    for (auto& [name, parameter] : m_parameters)
        if (!parameter.isSet)
            parameter.value += (parameter.target - parameter.value) * way;
}

}
