#pragma once
#include "engine/scene/Component.h"
#include "foundation/Variables.h"

namespace zarn {

class ILocalization;

// Shows a number in the Text beside it, and follows a variable if it is bound to one.
class ValueToText : public engine::Component {
public:
    int GetValue() const { return m_value; }
    void SetValue(int value);
    // As in "{0}/100"; empty for the bare number.
    void SetFormat(std::string format);

    // The text has been written anew.
    engine::Signal<> Changed;

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override { Show(); }
    void OnLateUpdate() override;
    void Show();

    VariableName m_variable;
    std::string m_formatString;
    int m_value = 0;
    BOOST_DESCRIBE_CLASS(ValueToText, (Component), (), (), (m_variable, m_formatString, m_value))

    const ILocalization* m_localization = nullptr;
    const int* m_source = nullptr;
};

}
