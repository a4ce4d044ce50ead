#pragma once
#include "engine/scene/Component.h"
#include "foundation/Variables.h"

namespace zarn {

// Fills the Image beside it as far as a variable has come.
class ValueToImageFill : public engine::Component {
    void Inject(engine::Container& container) override;
    void OnLateUpdate() override;

    // One of the two; the whole number counts if both are given.
    VariableName m_variable;
    int m_maxValue = 100;
    VariableName m_floatVariable;
    float m_maxFloatValue = 1;
    BOOST_DESCRIBE_CLASS(ValueToImageFill, (Component), (), (), (m_variable, m_maxValue, m_floatVariable, m_maxFloatValue))

    const int* m_source = nullptr;
    const float* m_floatSource = nullptr;
};

}
