/*
 * Runs the curtain by one number, the opening of the iris, which goes from 1 to 0 to cover the
 * scene and back to 1 to show it. Both public fades go through Fade, which sets the first state
 * and lets a tween call Show for the rest. The tip is picked only on the way to blank, so the same
 * one stays until the scene is seen again. The object stays active between the two fades, and that
 * is what IsActive reports.
 */
#include "ui/transition/TransitionEffect.h"
#include "audio/IAudioWrapper.h"
#include "engine/core/RecordCode.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/ElementGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"
#include "ui/transition/Iris.h"

using namespace engine;

template struct engine::Record<zarn::TransitionScreenConfig>;

namespace zarn {

static const ComponentType<TransitionEffect> TYPE;

void TransitionEffect::Inject(Container& container) { container.Get(m_localization, m_audio); }

bool TransitionEffect::IsActive() const { return GetObject().IsActiveSelf(); }

Color TransitionEffect::GetColor() const { return m_color.WithAlpha(m_graphic->GetOpening()); }

void TransitionEffect::FadeFromSceneToBlank(Callback<> onDone)
{
    PickTip();
    Fade(1, 0, 0, "sfx/ui/ui_transition_open", std::move(onDone));
}

void TransitionEffect::FadeFromBlankToScene(Callback<> onDone)
{
    constexpr float READING_SECONDS = 1;
    // With the default fade time, this takes 1 second of waiting and 0.5 of opening.
    Fade(0, 1, READING_SECONDS, "sfx/ui/ui_transition_close", {*this, [this, onDone = std::move(onDone)] {
                                                                   // Comes before onDone, so that whoever is called
                                                                   // finds the transition no longer active.
                                                                   GetObject().SetActive(false);
                                                                   onDone();
                                                               }});
}

void TransitionEffect::PickTip()
{
    Random& random = GetRuntime().GetRandom();
    const TransitionScreenConfig::SpriteLocalizationKeyPair& tip = m_transitionScreenConfig->GetRandom(random);
    // A tip may have no picture of its own, and then gets one of the common ones.
    m_loadingTipImage->SetPicture(tip.sprite.IsEmpty() ? m_transitionScreenConfig->GetFallBackSprite(random) : tip.sprite);
    m_loadingTipText->SetText(m_localization->GetString(tip.localisationKey));
}

void TransitionEffect::Fade(float from, float to, float delay, const char* sound, Callback<> onDone)
{
    // Two fades at once would both set the opening.
    m_fading.Cancel();
    GetObject().SetActive(true);
    GetObject().SetAsLastSibling();
    // Set at once, because during the delay the tween may not have shown anything yet.
    Show(from);
    m_fading = Change(from, to,
        {.seconds = m_fadeTime,
            .delay = delay,
            .realTime = true,
            .onStart = [this, sound] { m_audio->PostEvent(sound); },
            .onDone = [onDone = std::move(onDone)] { onDone(); }},
        [this](float progress) { Show(progress); });
}

void TransitionEffect::Show(float progress)
{
    m_graphic->SetOpening(progress);
    // The tip fades against the opening: at 0.25 it is seen with an alpha of 0.75.
    m_loadingTip->SetAlpha(1 - progress);
}

}
