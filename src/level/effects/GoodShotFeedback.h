#pragma once
#include "level/effects/AnimatedTextEffect.h"
#include "puzzle/config/ZarnScoringConfig.h"

namespace zarn {

class ILocalization;

// Praises a good shot. The better the shot, the larger and longer the word, and the more flies about it.
class GoodShotFeedback : public AnimatedTextEffect {
public:
    void Initialize(ComboTextEffectTier textEffectTier, const ILocalization& localization);
    void StartAnimation() override;

private:
    struct FontMaterial {
        engine::Color color{};
        engine::TextEdge edge{};
        BOOST_DESCRIBE_CLASS(FontMaterial, (), (color, edge), (), ())
    };

    void InitializeTier();
    void RefreshAnimPrefs();
    void SetParticleTier(int tier);

    // Both in the order of the tiers.
    std::vector<engine::Ref<engine::SceneObject>> m_particleEffectTiers;
    std::vector<FontMaterial> m_fontTierMaterials;
    BOOST_DESCRIBE_CLASS(GoodShotFeedback, (AnimatedTextEffect), (), (), (m_particleEffectTiers, m_fontTierMaterials))

    ComboTextEffectTier m_comboTextEffectTier = ComboTextEffectTier::None;
    const ILocalization* m_localization = nullptr;
};

}
