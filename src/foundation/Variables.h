#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Name.h"
#include <map>

namespace zarn {

struct VariableName : engine::Name {
    using Name::Name;
};

// Numbers that one part of the game counts and others show, such as the moves left. Whoever names the same variable gets
// the same number; a template binds a text or a bar to it by that name. It is a service of the scene, so every level starts
// afresh: with the numbers that content gives, and 0 for all others.
class Variables {
public:
    int& GetInt(VariableName name) { return m_ints[name]; }
    float& GetFloat(VariableName name) { return m_floats[name]; }

private:
    // Their places never change, so references may be kept.
    std::map<VariableName, int> m_ints;
    std::map<VariableName, float> m_floats;
    BOOST_DESCRIBE_CLASS(Variables, (), (), (), (m_ints, m_floats))
};

}
