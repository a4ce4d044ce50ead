/*
 * Turns the tier of a shot into an animated word: the tier picks the localized text, the timing,
 * the colours and the particle object. Initialize stores the tier and the localization before it
 * starts the animation, and StartAnimation reads both afresh, so starting again repeats the last
 * praise. Tiers count from 1, the tables from 0.
 */
#include "level/effects/GoodShotFeedback.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<GoodShotFeedback> TYPE;

namespace {

struct TierTiming {
    float targetFontSize;
    float textTweenInTime;
    float textStayTime;
    float textFadeInTime;
    float letterFadeInTime;
};

// The first row belongs to tier 1. Fading and tweening out have no columns, as RefreshAnimPrefs
// derives them.
constexpr TierTiming TIERS[]{
    {6, 0.3F, 0.4F, 0.3F, 0.1F},
    {7, 0.4F, 0.5F, 0.4F, 0.2F},
    {7, 0.5F, 0.8F, 0.5F, 0.2F},
    {8, 0.9F, 0.9F, 0.6F, 0.2F},
    {8, 1.2F, 1, 0.6F, 0.2F},
};

}

void GoodShotFeedback::Initialize(ComboTextEffectTier textEffectTier, const ILocalization& localization)
{
    m_comboTextEffectTier = textEffectTier;
    m_localization = &localization;
    StartAnimation();
}

void GoodShotFeedback::StartAnimation()
{
    // Comes first, so that the base class starts with the text and timing of this tier.
    InitializeTier();
    AnimatedTextEffect::StartAnimation();
}

void GoodShotFeedback::InitializeTier()
{
    const int tier = static_cast<int>(m_comboTextEffectTier);
    const std::string key = "ingame.goodshot.tier" + std::to_string(tier);
    // Without a localization the key itself becomes the word, such as "ingame.goodshot.tier3".
    SetCharacters(m_localization ? m_localization->GetString(key) : key);
    RefreshAnimPrefs();
    // A tier without a material keeps the colour and edge of the word before.
    if (tier >= 1 && tier <= static_cast<int>(m_fontTierMaterials.size())) {
        const FontMaterial& material = m_fontTierMaterials[static_cast<std::size_t>(tier - 1)];
        GetTextMesh().SetColor(material.color);
        GetTextMesh().SetEdge(material.edge);
    }
    SetParticleTier(tier);
}

void GoodShotFeedback::RefreshAnimPrefs()
{
    const int tier = static_cast<int>(m_comboTextEffectTier);
    // Any tier outside 1 to 5 leaves the timing as it was.
    if (tier < 1 || tier > static_cast<int>(std::size(TIERS)))
        return;
    const TierTiming& t = TIERS[tier - 1];
    // Tier 3 tweens in for 0.5 and out for 1.0, and its text fades in for 0.5 and out for 0.25.
    SetTiming({.targetFontSize = t.targetFontSize,
        .textTweenInTime = t.textTweenInTime,
        .textStayTime = t.textStayTime,
        .textTweenOutTime = 2 * t.textTweenInTime,
        .textFadeInTime = t.textFadeInTime,
        .letterFadeInTime = t.letterFadeInTime,
        .textFadeOutTime = t.textFadeInTime / 2,
        .letterFadeOutTime = t.textFadeInTime / 2});
}

void GoodShotFeedback::SetParticleTier(int tier)
{
    // A tier that has no entry here, such as 0, leaves all of them off.
    for (std::size_t i = 0; i < m_particleEffectTiers.size(); i++) {
        // Off first, so that the same praise twice flies twice.
        m_particleEffectTiers[i]->SetActive(false);
        m_particleEffectTiers[i]->SetActive(static_cast<int>(i) + 1 == tier);
    }
}

}
