#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <string_view>
#include <vector>

namespace engine {
class Element;
class Templates;
class Text;
}

namespace zarn {

// One thing that a character is good at, in stars.
class CharacterStatElement : public engine::Component {
public:
    void Initialize(std::string_view text, int statCount);
    int GetStatCount() const { return m_statCount; }
    // What goes beyond the stars that there are is not seen.
    void SetStatCount(int statCount);
    // After a while one more star appears, and a sign that says so.
    void AnimateStatUpgrade() { BeginRoutine(CoUpgrade()); }

private:
    void Inject(engine::Container& container) override;
    engine::Routine CoUpgrade();

    engine::Ref<engine::Text> m_text;
    // Each stands in a place of its own.
    std::vector<engine::Ref<engine::SceneObject>> m_stars;
    engine::TemplateName m_plusOneMarker;
    float m_statAppearanceDelay = 0;
    float m_plusOneAppearanceDelay = 0;
    BOOST_DESCRIBE_CLASS(
        CharacterStatElement, (Component), (), (), (m_text, m_stars, m_plusOneMarker, m_statAppearanceDelay, m_plusOneAppearanceDelay))

    engine::Templates* m_templates = nullptr;
    int m_statCount = 0;
};

}
