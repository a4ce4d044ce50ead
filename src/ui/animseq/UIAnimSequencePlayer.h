#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "engine/scene/NamedCall.h"
#include "ui/animseq/UIAnimSequence.h"
#include <map>

namespace engine {
class Element;
}

namespace zarn {

// Plays sequences on the elements below its object, one at a time and in real time.
class UIAnimSequencePlayer : public engine::Component {
public:
    using Sequence = std::shared_ptr<const UIAnimSequence>;

    // Reports the end once, in a later frame, even if the sequence does not fit this screen and nothing moves.
    void PlaySequence(Sequence sequence, engine::Callback<> onDone = {});
    // One of its own, for content to call. An unknown name plays nothing.
    void Play(const std::string& name);
    // Shows where things come from, until the sequence is played.
    void Prepare(Sequence sequence);
    // What plays comes to its end at once, and reports it.
    void Finish();

    bool IsAnimating() const { return m_isAnimating; }
    // Whether everything goes back to where it was when a sequence ends.
    void SetResetAfterPlay(bool reset) { m_resetAfterPlay = reset; }

private:
    // One action on its way, and what its target was like before.
    struct Part {
        const UIAnimSequence::SequenceAction* action = nullptr;
        engine::Ref<engine::Element> target{};
        engine::NamedCall call{};
        float start = 0;
        float duration = 0;
        engine::Vec2 position{};
        float rotation = 0;
        engine::Vec2 scale{};
        float alpha = 1;
        bool isActive = true;
    };

    void OnStarted() override;

    // False, with an error in the log, when a step finds no target.
    bool Gather(const UIAnimSequence& sequence);
    Part Describe(const UIAnimSequence::SequenceStep& step, const UIAnimSequence::SequenceAction& action, engine::Element& target) const;
    static void SetToStart(const Part& part);
    engine::Tween Animate(const Part& part);
    static void PutBack(const Part& part);
    void PutAllBack();
    void Complete();

    Sequence m_defaultAnimSequence;
    std::map<std::string, Sequence> m_animSequences;
    // Once, when it is first seen. Otherwise the default sequence is only prepared, if that is wanted.
    bool m_playOnCreate = true;
    bool m_setToInitialStateOnCreate = true;
    bool m_resetAfterPlay = true;
    BOOST_DESCRIBE_CLASS(UIAnimSequencePlayer, (Component), (), (),
        (m_defaultAnimSequence, m_animSequences, m_playOnCreate, m_setToInitialStateOnCreate, m_resetAfterPlay, Play, Finish))

    Sequence m_playing;
    std::vector<Part> m_parts;
    std::vector<engine::Tween> m_tweens;
    engine::Callback<> m_onDone;
    bool m_isAnimating = false;
};

}
