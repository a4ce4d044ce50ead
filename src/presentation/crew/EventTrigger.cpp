/*
 * Carries out one configured reaction: chooses an index, plays the clip and the sound at that
 * index, then runs the named calls. Setup must come first, as it supplies the pointers used here.
 * The figure's entry number links the start of a clip to its reported end, which sets off the
 * finish call.
 */
#include "presentation/crew/EventTrigger.h"
#include "audio/IAudioWrapper.h"
#include "engine/core/Random.h"

using namespace engine;

namespace zarn {

void EventTrigger::Setup(FigurePlayer& figure, IAudioWrapper& audio, Random& random)
{
    m_figure = &figure;
    m_audioWrapper = &audio;
    m_random = &random;
}

void EventTrigger::OnEventRaised(FinishedCall onFinished)
{
    m_eventFinished = std::move(onFinished);
    const bool isRandom = m_animationType == AnimationType::Random;
    const std::size_t index = isRandom ? static_cast<std::size_t>(m_random->Range(0, static_cast<int>(m_animation.size()))) : 0;
    PlayAnimation(index);
    PlayAudio(index);
    for (const NamedCall& call : m_eventToInvoke)
        call();
}

void EventTrigger::PlayAnimation(std::size_t index)
{
    m_trackEntry = 0;
    if (m_animationType == AnimationType::None || index >= m_animation.size())
        return;
    const ClipName clip = m_animation[index];
    if (m_animationType == AnimationType::Looping) {
        m_figure->Loop(clip);
        return;
    }
    m_trackEntry = m_figure->Play(clip);
    // The entry of the last repetition is kept: a loop count of 3 plays once, queues two more and
    // finishes only after the third.
    if (m_animationType == AnimationType::LimitedLooping)
        for (int i = 1; i < m_loopCount; i++)
            m_trackEntry = m_figure->ThenPlay(clip);
}

void EventTrigger::PlayAudio(std::size_t index)
{
    if (index < m_audio.size() && !m_audio[index].empty())
        m_audioWrapper->PostEvent(m_audio[index]);
}

void EventTrigger::AnimationStateOnComplete(FigureEntry entry)
{
    if (entry != m_trackEntry || !m_eventFinished)
        return;
    m_trackEntry = 0;
    // The member is emptied before the call, so it comes only once and may itself raise this
    // trigger again.
    std::exchange(m_eventFinished, {})(*this);
}

}
