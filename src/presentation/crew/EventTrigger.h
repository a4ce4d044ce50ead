#pragma once
#include "engine/draw/FigurePlayer.h"
#include "engine/scene/NamedCall.h"
#include "foundation/signals/CharacterViewEvent.h"

namespace engine {
class Random;
}

namespace zarn {

class IAudioWrapper;

enum class AnimationType {
    None = 0,
    OneShot = 1,
    // Goes on until something more important happens.
    Looping = 2,
    // One of several, by chance.
    Random = 4,
    LimitedLooping = 5,
};
BOOST_DESCRIBE_ENUM(AnimationType, None, OneShot, Looping, Random, LimitedLooping)

// What a character does when something happens: it plays a clip, makes a sound, or lets something else happen.
class EventTrigger {
public:
    using FinishedCall = std::function<void(const EventTrigger&)>;

    CharacterViewEvent GetViewEvent() const { return m_eventTrigger; }
    // For moments that the character's own clips name.
    engine::Name GetSkeletonEventName() const { return m_skeletonEventName; }
    AnimationType GetAnimationType() const { return m_animationType; }
    int GetPriority() const { return m_priority; }
    // Only a Random one has several.
    const std::vector<engine::ClipName>& GetAnimations() const { return m_animation; }

    void Setup(engine::FigurePlayer& figure, IAudioWrapper& audio, engine::Random& random);
    // The call comes when the clip has been played to its end; never for a looping one, or when another takes its place.
    void OnEventRaised(FinishedCall onFinished);
    // The figure has played a clip to its end.
    void AnimationStateOnComplete(engine::FigureEntry entry);

private:
    void PlayAnimation(std::size_t index);
    void PlayAudio(std::size_t index);

    CharacterViewEvent m_eventTrigger = CharacterViewEvent::None;
    engine::Name m_skeletonEventName;
    AnimationType m_animationType = AnimationType::OneShot;
    int m_priority = 0;
    int m_loopCount = 1;
    std::vector<engine::ClipName> m_animation;
    // Of a Random one, the sound of each clip.
    std::vector<std::string> m_audio;
    std::vector<engine::NamedCall> m_eventToInvoke;
    BOOST_DESCRIBE_CLASS(EventTrigger, (), (), (),
        (m_eventTrigger, m_skeletonEventName, m_animationType, m_priority, m_loopCount, m_animation, m_audio, m_eventToInvoke))

    engine::FigurePlayer* m_figure = nullptr;
    IAudioWrapper* m_audioWrapper = nullptr;
    engine::Random* m_random = nullptr;
    FinishedCall m_eventFinished;
    // The clip whose end ends the trigger; 0 for none.
    engine::FigureEntry m_trackEntry = 0;
};

}
