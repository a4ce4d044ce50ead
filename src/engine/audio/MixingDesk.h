#pragma once
#include "engine/core/Describe.h"
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The numbers by which whole kinds of sound become louder and quieter. Snapshots are mixes with names, between which the desk moves.
// A number that was set by itself leaves the snapshots until it is cleared.
class MixingDesk {
public:
    using Numbers = std::map<std::string, float, std::less<>>;

    struct Plan {
        std::string name = "Master";
        // All that can be set, as they are in the beginning, and where a snapshot says nothing.
        Numbers parameters;
        std::map<std::string, Numbers, std::less<>> snapshots;
        // What each preset makes of the numbers as long as it is there: they are multiplied.
        std::map<std::string, Numbers, std::less<>> presets;
        BOOST_DESCRIBE_CLASS(Plan, (), (name, parameters, snapshots, presets), (), ())
    };

    explicit MixingDesk(Plan plan);

    const std::string& GetName() const { return m_plan.name; }

    std::optional<float> Get(std::string_view parameter) const;
    // These are false when there is no such parameter.
    bool Set(std::string_view parameter, float value);
    bool Clear(std::string_view parameter);

    bool HasSnapshot(std::string_view name) const { return m_plan.snapshots.contains(name); }
    // Moves to a mixture of snapshots, all of which exist.
    void MoveTo(const std::vector<std::string>& snapshots, const std::vector<float>& weights, float seconds);

    // The same preset counts once. False when there is none of that name.
    bool AddPreset(std::string_view name);
    bool HasPreset(std::string_view name) const;
    void RemovePreset(std::string_view name);

    // A parameter's value with all presets.
    float GetMixed(std::string_view parameter) const;

    void Step(float seconds);

private:
    struct Parameter {
        float value = 0;
        // Where the snapshots bring it.
        float target = 0;
        bool isSet = false;
    };

    Plan m_plan;
    std::map<std::string, Parameter, std::less<>> m_parameters;
    std::vector<std::string> m_presets;
    float m_secondsLeft = 0;
};

}
