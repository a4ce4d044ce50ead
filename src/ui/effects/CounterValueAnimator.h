#pragma once
#include "engine/scene/Component.h"
#include "foundation/Variables.h"

namespace zarn {

// Lets a number that is shown count towards its new value: in about a second, or two if it has far to go.
class CounterValueAnimator : public engine::Component {
public:
    // The count begins with the next frame.
    void SetTargetValue(int value) { m_actualAmount = value; }
    void SetValueImmediately(int value);
    // Where the running count ends, and what it should be.
    int GetVisualAmount() const { return m_visualAmount; }
    int GetActualAmount() const { return m_actualAmount; }

private:
    void Inject(engine::Container& container) override;
    void OnUpdate() override;
    void Count();

    // Whoever shows the number is bound to the same variable.
    VariableName m_targetVariable;
    // Larger steps take twice as long.
    int m_largeValueThreshold = 1500;
    BOOST_DESCRIBE_CLASS(CounterValueAnimator, (Component), (), (), (m_targetVariable, m_largeValueThreshold))

    int* m_shown = nullptr;
    int m_visualAmount = 0;
    int m_actualAmount = 0;
    // How far the count has come, and how fast it is; 0 when there is none.
    int m_progress = 0;
    float m_perSecond = 0;
};

}
