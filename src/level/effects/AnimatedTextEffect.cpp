/*
 * Brings a text in letter by letter, holds it and takes it out again. A clip moves the text as a
 * whole, while each letter has a phase between 0 and 1. CoPlayAnimation sets the order of events:
 * for each direction it begins CoInitializeCharAnims, which sets the letters going one after
 * another, and CoAnimateChars, which moves their phases and draws them through RefreshText. Both
 * work on m_characters, so SetCharacters must come before StartAnimation, as Initialize does it.
 */
#include "level/effects/AnimatedTextEffect.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include <numeric>

using namespace engine;

namespace zarn {

static const ComponentType<AnimatedTextEffect> TYPE;

namespace {

const ClipName SHOW("SHOW");
const ClipName HIDE("HIDE");

constexpr float SHORTEST_LETTER_TIME = 0.1F;

}

void AnimatedTextEffect::Initialize(std::string_view text)
{
    SetCharacters(text);
    StartAnimation();
}

void AnimatedTextEffect::SetCharacters(std::string_view text)
{
    m_textMesh->SetText(text);
    // The mesh counts, once it has the new text, so that an index here is the index SetLetterLook
    // takes.
    m_characters.assign(static_cast<std::size_t>(m_textMesh->GetLetterCount()), {});
}

void AnimatedTextEffect::StartAnimation()
{
    StopRoutines();
    m_animator->Stop();
    // A dialog can hide the whole HUD, and by the time it is back the praise has gone stale.
    if (GetObject().IsActive())
        BeginRoutine(CoPlayAnimation());
}

Routine AnimatedTextEffect::CoPlayAnimation()
{
    SceneObject& text = m_textMesh->GetObject();
    text.SetActive(false);
    if (m_initialDelay > 0)
        co_await Seconds(m_initialDelay);
    text.SetActive(true);
    m_textMesh->SetSize(m_timing.targetFontSize);
    RoutineHandle starting = BeginRoutine(CoInitializeCharAnims(AnimDirection::Forward));
    RoutineHandle moving = BeginRoutine(CoAnimateChars(AnimDirection::Forward));
    // The clip lasts one second, so the default 0.5 gives speed 2 and an entrance of half a
    // second.
    m_animator->SetSpeed(1 / m_timing.textTweenInTime);
    Routine showing = m_animator->CoPlay(SHOW);
    co_await showing;
    co_await Seconds(m_timing.textStayTime);
    // The way in must be stopped first: its loop would take a letter at phase 1 for arrived, set
    // its direction to None and so keep it from fading out.
    starting.Stop();
    moving.Stop();
    BeginRoutine(CoInitializeCharAnims(AnimDirection::Backward));
    BeginRoutine(CoAnimateChars(AnimDirection::Backward));
    m_animator->SetSpeed(1 / m_timing.textTweenOutTime);
    Routine hiding = m_animator->CoPlay(HIDE);
    co_await hiding;
    text.SetActive(false);
    StopRoutines();
}

Routine AnimatedTextEffect::CoInitializeCharAnims(AnimDirection direction)
{
    const bool isForward = direction == AnimDirection::Forward;
    // Five letters in 0.5 seconds start 0.1 apart, the last one at 0.4. An empty text divides by 1
    // instead of 0.
    const float interval
        = (isForward ? m_timing.textFadeInTime : m_timing.textFadeOutTime) / static_cast<float>(std::max<std::size_t>(m_characters.size(), 1));
    std::size_t started = 0;
    // However late a frame is, no letter is left out.
    for (float time = 0; started < m_characters.size(); time += GetClock().GetDelta()) {
        for (; started < m_characters.size() && time >= interval * static_cast<float>(started); started++)
            m_characters[started] = {.direction = direction, .relativePhase = isForward ? 0.0F : 1.0F};
        co_await NextFrame();
    }
}

Routine AnimatedTextEffect::CoAnimateChars(AnimDirection direction)
{
    const bool isForward = direction == AnimDirection::Forward;
    RefreshText();
    co_await NextFrame();
    // Phases alone are reset here; directions stay, because the first letters may have been
    // started already.
    for (TextCharacter& character : m_characters)
        character.relativePhase = isForward ? 0.0F : 1.0F;
    // The floor keeps a time of 0 from becoming a divisor below.
    const float fadeTime = std::max(SHORTEST_LETTER_TIME, isForward ? m_timing.letterFadeInTime : m_timing.letterFadeOutTime);
    std::vector<std::size_t> moving(m_characters.size());
    std::iota(moving.begin(), moving.end(), 0);
    while (!moving.empty()) {
        // One letter leaves in a frame; others that have arrived stand still.
        auto finished = moving.end();
        for (auto index = moving.begin(); index != moving.end(); index++) {
            TextCharacter& character = m_characters[*index];
            if (character.direction == AnimDirection::None)
                continue;
            // On the way out a letter must fall below 0, not just reach it, for RefreshText to
            // hide it whatever the curves say at 0.
            if (isForward ? character.relativePhase >= 1 : character.relativePhase < 0) {
                character.direction = AnimDirection::None;
                finished = index;
            } else {
                character.relativePhase += (isForward ? 1.0F : -1.0F) * GetClock().GetDelta() / fadeTime;
            }
        }
        if (finished != moving.end())
            moving.erase(finished);
        RefreshText();
        co_await NextFrame();
    }
}

void AnimatedTextEffect::RefreshText()
{
    if (!m_textMesh->GetObject().IsActiveSelf())
        return;
    for (std::size_t i = 0; i < m_characters.size(); i++) {
        const float phase = m_characters[i].relativePhase;
        LetterLook look;
        if (phase <= 1)
            look = {.scale = phase < 0 ? 0 : m_fontSizeCurve.At(phase), .alpha = phase < 0 ? 0 : std::min(1.0F, m_fontAlphaCurve.At(phase))};
        m_textMesh->SetLetterLook(static_cast<int>(i), look);
    }
}

}
