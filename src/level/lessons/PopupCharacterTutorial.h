/*
 * Declares the window that teaches a character's power. SetProperties must come before opening,
 * because the character and the stage select the lesson when the view is updated. What that update
 * finds is kept in fields for the later steps: whether to close again, and which input to resume.
 */
#pragma once
#include "foundation/definitions/CharacterType.h"
#include "meta/tutorials/TutorialManager.h"
#include "screens/tutorials/PopupGenericTutorial.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class AnalyticsEvents;
class GridInput;
class TutorialViewConfig;

// Tells what a character does, while its power charges for the first time and when it is charged. The level waits meanwhile.
class PopupCharacterTutorial : public PopupGenericTutorial {
public:
    // The default stage is Charging, so DebugOpen, which names just a character, shows that
    // lesson.
    struct Properties {
        CharacterType character = CharacterType::None;
        CharacterTutorial tutorial = CharacterTutorial::Charging;
    };

    void SetProperties(const Properties& properties) { m_props = properties; }
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void OnEnterOpened() override;
    void OnDisabled() override;
    void OnTutorialShown() override;
    bool IsCharged() const { return m_props.tutorial == CharacterTutorial::Charged; }

    engine::Ref<engine::Image> m_image;
    engine::Ref<engine::Text> m_text;
    BOOST_DESCRIBE_CLASS(PopupCharacterTutorial, (PopupGenericTutorial), (), (), (m_image, m_text))

    AnalyticsEvents* m_analytics = nullptr;
    const GameStateObject* m_gameState = nullptr;
    const TutorialViewConfig* m_config = nullptr;
    Properties m_props;
    // Set by UpdateView and read when the popup has opened.
    bool m_hasLesson = false;
    // Set only once the input is paused, so that OnDisabled resumes nothing else.
    engine::Ref<GridInput> m_pausedInput;
};

}
