#pragma once
#include "engine/scene/Component.h"
#include "foundation/Variables.h"

namespace engine {
class ClipPlayer;
class Text;
}

namespace zarn {

class IAudioWrapper;

// The number of turns left, on the catapult. It grows restless when there are few.
class MovesCounter : public engine::Component {
public:
    // Whether it follows the turns. Otherwise it keeps the number that it shows, while something else is told about them.
    bool GetAutoUpdate() const { return m_autoUpdate; }
    void SetAutoUpdate(bool autoUpdate) { m_autoUpdate = autoUpdate; }
    // Added to the turns for the eye, while one of them does not count yet.
    int GetValueShownOnUIOffset() const { return m_valueShownOnUIOffset; }
    void SetValueShownOnUIOffset(int offset) { m_valueShownOnUIOffset = offset; }

    void UpdateValue() { SetCount(*m_value + m_valueShownOnUIOffset); }
    void SetCount(int count);
    void AddCount(int countToAdd) { SetCount(m_prevValue + countToAdd); }
    void HideCount();

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;

    VariableName m_variable;
    engine::Ref<engine::Text> m_text;
    // Has a looping clip "LOW".
    engine::Ref<engine::ClipPlayer> m_animation;
    BOOST_DESCRIBE_CLASS(MovesCounter, (Component), (), (), (m_variable, m_text, m_animation))

    IAudioWrapper* m_audio = nullptr;
    const int* m_value = nullptr;
    engine::Color m_origColor;
    engine::Vec2 m_origScale;
    int m_prevValue = -1;
    int m_valueShownOnUIOffset = 0;
    bool m_autoUpdate = true;
};

}
