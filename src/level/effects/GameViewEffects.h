#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "gridview/IGridEffects.h"

namespace engine {
class ClipPlayer;
class ElementGroup;
class Particles;
class Templates;
class Text;
}

namespace zarn {

class CharacterChargingSequence;
class GameViewEffectFactory;
class GridView;
class GrobBoosterDecorator;
class IAudioWrapper;
class TileObject;
enum class ExtraTurnSource;

// Shows what power-ups do, and how a level ends: the hammer and its blow, the rainbow bubble, extra turns, a refused shot, gum on tiles,
// and the celebration or the farewell. Others begin the larger ones; the rest answers signals.
class GameViewEffects : public engine::Component, public IGridEffects {
public:
    // The grid grows dim, and the hammer comes in and waits for its target. The offset leads from the grid's places to the world.
    void StartHammerActivationSequence(engine::Vec2 gridViewOffset);
    // From the blow's beginning until the hammer is lifted again.
    bool IsHammerStriking() const { return m_isStriking; }
    // The same for the rainbow bubble, which is loaded a moment later.
    void StartRainbowActivationSequence();
    // Only the dim grid, for a bubble that is loaded already.
    void ActivateRainbowModeAndMasks();
    void ReStartRainbowActivationSequence() { ActivateRainbowModeAndMasks(); }
    void EndPowerupActivationSequence();

    // The tutorial's arrow goes to a place in the world.
    void MovePointerArrow(engine::Vec2 viewPos);

    // 0 is the character on the left, 1 the one on the right.
    void StartCharacterChargingSequence(int characterIndex);
    // The last one begun has ended.
    bool GetCharacterChargingCompleted() const { return m_characterChargingCompleted; }
    void SetCharacterChargingCompleted(bool completed) { m_characterChargingCompleted = completed; }

    // For a bubble that Kaldo has made stronger. Whoever gets it puts its object where the bubble is. None if there is nothing to show.
    GrobBoosterDecorator* CreateKaldoBoosterEffect();

    void ExtraTurnsAnimation(int amount, engine::Callback<> onDone) override;

    // Called once, at the end or when the player has seen enough.
    void StartWinningSequence(engine::Callback<> onFinished);
    void StartLosingSequence();
    // Light and confetti behind the won level.
    void ShowWinEffects() { m_winEffects->SetActive(true); }

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;

    void HammerTriggered(engine::Vec2 pos);
    void HammerHit();
    void HammerCameraShake();
    void HammerFinished();
    void OnCharacterCharged(int characterIndex);
    void OnGrobBoosterButtonPressed();
    void OnExtraTurnsAdded(int amount);
    void OnImpossibleShotAttempted(engine::Vec2 pointingPos);
    void CoverInBubbleGum(const TileObject& tile);
    void MoveHammer(engine::Vec2 position, std::function<void()> onDone);

    engine::Ref<engine::SceneObject> m_winEffects;
    engine::Ref<CharacterChargingSequence> m_chargingSequence;
    engine::Ref<engine::SceneObject> m_hammerMask;
    // The mask's own darkness.
    engine::Ref<engine::ElementGroup> m_hammerBg;
    engine::Ref<engine::SceneObject> m_hammerContainer;
    engine::Ref<engine::ClipPlayer> m_hammerAnimation;
    engine::Ref<engine::SceneObject> m_rainbowMode;
    engine::Ref<engine::Particles> m_rainbowChargingEffect;
    engine::Ref<engine::SceneObject> m_tutorialArrow;
    engine::Ref<engine::SceneObject> m_notAllowedShotContainer;
    engine::Ref<engine::ClipPlayer> m_notAllowedShotAnimation;
    engine::Ref<engine::SceneObject> m_extraTurnsAnimation;
    engine::Ref<engine::Text> m_extraTurnsAmountText;
    // One for each turn.
    std::vector<engine::Ref<engine::SceneObject>> m_extraTurnsBubbles;

    // Of every way of the hammer, in seconds.
    float m_hammerPositioningLength = 0.35F;
    float m_hammerAnimationLength = 0.55F;
    engine::Vec2 m_hammerInitialPosition;
    engine::Vec2 m_hammerEndPosition;
    float m_cameraShakeMagnitude = 0.25F;
    // From the beginning of the strike to the blow.
    float m_cameraShakeTiming = 0.2F;
    engine::TemplateName m_hammerImpact;
    engine::TemplateName m_kaldoBubbleBoosterTemplate;
    engine::TemplateName m_pirraBubbleGum;
    BOOST_DESCRIBE_CLASS(GameViewEffects, (Component), (), (),
        (m_winEffects, m_chargingSequence, m_hammerMask, m_hammerBg, m_hammerContainer, m_hammerAnimation, m_rainbowMode, m_rainbowChargingEffect,
            m_tutorialArrow, m_notAllowedShotContainer, m_notAllowedShotAnimation, m_extraTurnsAnimation, m_extraTurnsAmountText, m_extraTurnsBubbles,
            m_hammerPositioningLength, m_hammerAnimationLength, m_hammerInitialPosition, m_hammerEndPosition, m_cameraShakeMagnitude,
            m_cameraShakeTiming, m_hammerImpact, m_kaldoBubbleBoosterTemplate, m_pirraBubbleGum))

    engine::Container* m_container = nullptr;
    engine::Templates* m_templates = nullptr;
    IAudioWrapper* m_audio = nullptr;
    bool m_characterChargingCompleted = false;
    // The grid grows dim while it is set, and bright again afterwards.
    bool m_hammerMaskActive = false;
    // The rules wait for the blow, so nothing stops the hammer on its way to it.
    bool m_isStriking = false;
    engine::Vec2 m_gridViewOffset;
    engine::Vec2 m_hammerParticleEffectPosition;
    engine::Tween m_hammerMove;
};

}
