#pragma once
#include "engine/core/Easing.h"
#include "engine/ui/Text.h"

namespace engine {
class ClipPlayer;
}

namespace zarn {

// A short text that comes in letter by letter, stays, and goes out in the same way.
class AnimatedTextEffect : public engine::Component {
public:
    void Initialize(std::string_view text);
    void SetCharacters(std::string_view text);
    // From its beginning, whatever it was doing.
    virtual void StartAnimation();

protected:
    // In seconds: how long each phase takes, over which time its letters start, and how long one of them needs.
    struct Timing {
        float targetFontSize = 7;
        float textTweenInTime = 0.5F;
        float textStayTime = 0.8F;
        float textTweenOutTime = 1;
        float textFadeInTime = 0.5F;
        float letterFadeInTime = 0.2F;
        float textFadeOutTime = 0.25F;
        float letterFadeOutTime = 0.25F;
        BOOST_DESCRIBE_CLASS(Timing, (),
            (targetFontSize, textTweenInTime, textStayTime, textTweenOutTime, textFadeInTime, letterFadeInTime, textFadeOutTime, letterFadeOutTime),
            (), ())
    };

    engine::Text& GetTextMesh() const { return *m_textMesh; }
    void SetTiming(const Timing& timing) { m_timing = timing; }

private:
    enum class AnimDirection { None, Forward, Backward };
    struct TextCharacter {
        AnimDirection direction = AnimDirection::None;
        // From 0, not there yet, to 1.
        float relativePhase = 0;
    };

    engine::Routine CoPlayAnimation();
    engine::Routine CoInitializeCharAnims(AnimDirection direction);
    engine::Routine CoAnimateChars(AnimDirection direction);
    void RefreshText();

    // Of a letter over its phase.
    engine::Curve m_fontSizeCurve;
    engine::Curve m_fontAlphaCurve;
    // Has the clips "SHOW" and "HIDE", each a second long.
    engine::Ref<engine::ClipPlayer> m_animator;
    engine::Ref<engine::Text> m_textMesh;
    float m_initialDelay = 0;
    Timing m_timing;
    BOOST_DESCRIBE_CLASS(
        AnimatedTextEffect, (Component), (), (), (m_fontSizeCurve, m_fontAlphaCurve, m_animator, m_textMesh, m_initialDelay, m_timing))

    std::vector<TextCharacter> m_characters;
};

}
