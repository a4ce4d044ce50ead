#pragma once
#include "engine/scene/Component.h"
#include "foundation/Variables.h"

namespace zarn {

class ILocalization;

// Shows two numbers in the Text beside it, such as what the player has and what is needed.
class ValuesToText : public engine::Component {
public:
    int GetValue1() const { return m_value1; }
    void SetValue1(int value);
    int GetValue2() const { return m_value2; }
    void SetValue2(int value);
    const std::string& GetFormatString() const { return m_formatString; }
    void SetFormatString(std::string format);

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override { Show(); }
    void OnLateUpdate() override;
    void Show();

    // Followed, if they are given.
    VariableName m_variable1;
    VariableName m_variable2;
    std::string m_formatString = "{0}/{1}";
    int m_value1 = 0;
    int m_value2 = 0;
    BOOST_DESCRIBE_CLASS(ValuesToText, (Component), (), (), (m_variable1, m_variable2, m_formatString, m_value1, m_value2))

    const ILocalization* m_localization = nullptr;
    const int* m_source1 = &m_value1;
    const int* m_source2 = &m_value2;
};

}
