/*
 * Answers the level's signals and direct calls with effects: hammer, rainbow mode, extra turns,
 * the charging banner, bubble gum, winning and losing. A hammer is taken by
 * StartHammerActivationSequence, flies to its target in HammerTriggered and hits; after its clip
 * HammerFinished sends PowerUpCompleted, which this class hears itself and answers by sending the
 * hammer away. HammerTriggered relies on the grid offset stored at the start. m_hammerMaskActive
 * is shared by hammer and rainbow and drives the fade in OnUpdate; m_isStriking keeps the hammer
 * from being sent away until its blow is over.
 */
#include "level/effects/GameViewEffects.h"
#include "audio/IAudioWrapper.h"
#include "audio/music/TavrelForZarn.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/ElementGroup.h"
#include "engine/ui/Text.h"
#include "gridview/GridView.h"
#include "gridview/GridViewSignals.h"
#include "gridview/TileObjectView.h"
#include "gridview/decorators/BubbleGumDecorator.h"
#include "gridview/decorators/GrobBoosterDecorator.h"
#include "level/effects/CharacterChargingSequence.h"
#include "level/effects/GameViewEffectFactory.h"
#include "level/effects/WinningSequenceEffect.h"
#include "presentation/crew/MovesCounter.h"
#include "puzzle/LevelSignals.h"

using namespace engine;

namespace zarn {

static const ComponentType<GameViewEffects> TYPE;

namespace {

const ClipName HAMMER_IDLE("Hammer_Idle");
const ClipName HAMMER_HIT("Hammer_Hit");
const ClipName SHOW("SHOW");

constexpr float MASK_ALPHA = 0.4F;
constexpr float RAINBOW_CHARGING_SECONDS = 0.8F;
constexpr float EXTRA_TURNS_SECONDS = 3;

}

void GameViewEffects::Inject(Container& container)
{
    m_container = &container;
    container.Get(m_templates, m_audio);
}

void GameViewEffects::OnCreated()
{
    m_winEffects->SetActive(false);
    m_hammerMask->SetActive(false);
    m_rainbowMode->SetActive(false);

    Listen<GameSignals::PowerUpCanceled>([this] { EndPowerupActivationSequence(); });
    Listen<GameSignals::PowerUpCompleted>([this] { EndPowerupActivationSequence(); });
    Listen<GameSignals::HammerBoosterTriggered>([this](Vec2 pos) { HammerTriggered(pos); });
    Listen<GameSignals::SpawnBubbleGum>([this](const TileObject& tile) { CoverInBubbleGum(tile); });
    Listen<GameSignals::ShowTutorialGridArrow>([this] { m_tutorialArrow->SetActive(true); });
    Listen<GameSignals::AdditionalSlotPowerUpActivated>([this] { Dispatch<GameSignals::AdditionalSlotPowerActive>(); });
    Listen<GameSignals::HideTutorialGridArrow>([this] { m_tutorialArrow->SetActive(false); });
    Listen<GameSignals::GrobBoosterButtonPressed>([this] { OnGrobBoosterButtonPressed(); });
    Listen<GameSignals::ExtraTurnsAdded>([this](int amount, ExtraTurnSource) { OnExtraTurnsAdded(amount); });
    Listen<GameSignals::ImpossibleShotAttempted>([this](Vec2 pointingPos) { OnImpossibleShotAttempted(pointingPos); });
}

void GameViewEffects::OnUpdate()
{
    const float seconds = GetClock().GetDelta();
    // The mask darkens by 1 a second and so reaches 0.4 in 0.4 seconds; it clears twice as fast,
    // in 0.2. The clamp lets this run in every frame without a check for the end.
    const float alpha = m_hammerBg->GetAlpha() + (m_hammerMaskActive ? seconds : -2 * seconds);
    m_hammerBg->SetAlpha(std::clamp(alpha, 0.0F, MASK_ALPHA));
}

void GameViewEffects::MoveHammer(Vec2 position, std::function<void()> onDone)
{
    // It may still be on its way to somewhere else.
    m_hammerMove.Cancel();
    m_hammerMove
        = MoveInWorldTo(*m_hammerContainer, position, {.seconds = m_hammerPositioningLength, .easing = Easing::OutSine, .onDone = std::move(onDone)});
    // In a wide window the player sees where it comes from and goes to.
    const float size = position == m_hammerEndPosition ? 0 : 1;
    // Comparing exactly works because EndPowerupActivationSequence passes m_hammerEndPosition
    // itself; any other target gives full size.
    ScaleTo(*m_hammerContainer, size, {.seconds = m_hammerPositioningLength, .easing = Easing::OutSine});
}

void GameViewEffects::StartHammerActivationSequence(Vec2 gridViewOffset)
{
    m_hammerMaskActive = true;
    m_gridViewOffset = gridViewOffset;
    m_hammerMask->SetActive(true);
    m_hammerContainer->SetActive(true);
    m_hammerAnimation->Play(HAMMER_IDLE);
    MoveHammer(m_hammerInitialPosition, {});
}

void GameViewEffects::HammerTriggered(Vec2 pos)
{
    // Set before the flight, so that a power-up signal on the way can't send the hammer off.
    m_isStriking = true;
    // pos is relative to the grid view, while the moves and the impact need world positions.
    m_hammerParticleEffectPosition = pos + m_gridViewOffset;
    MoveHammer(m_hammerParticleEffectPosition, [this] { HammerHit(); });
}

void GameViewEffects::HammerHit()
{
    m_hammerAnimation->Play(HAMMER_HIT);
    // Both times run from the start of the hit. HammerCompleted goes out with the shake and
    // PowerUpCompleted at the end, so m_cameraShakeTiming has to be the shorter if they are to
    // come in that order.
    After(m_hammerAnimationLength, [this] { HammerFinished(); });
    After(m_cameraShakeTiming, [this] { HammerCameraShake(); });
    m_audio->PostEvent("sfx/boosters/booster_hammer_hit");
}

void GameViewEffects::HammerCameraShake()
{
    Dispatch<GameSignals::CameraShake>(m_cameraShakeMagnitude);
    Dispatch<GameSignals::HammerCompleted>();
    SceneObject& impact = m_templates->Create(m_hammerImpact, GetObject());
    impact.SetWorldPosition(m_hammerParticleEffectPosition);
    // The impact lives as long as its longest particles: with 0.5 and 1.2 seconds it goes after
    // 1.2, and without any it goes after 0.
    float seconds = 0;
    for (const Particles* particles : impact.GetAllInChildren<Particles>())
        seconds = std::max(seconds, particles->GetDuration());
    After(seconds, [object = Ref<SceneObject>(&impact)] {
        if (object)
            object->Destroy();
    });
}

// It flies away by itself, and keeps nobody from taking the next one.
void GameViewEffects::HammerFinished()
{
    // This must come before the signal, since EndPowerupActivationSequence leaves a striking
    // hammer where it is and it would not fly away.
    m_isStriking = false;
    Dispatch<GameSignals::PowerUpCompleted>();
}

void GameViewEffects::EndPowerupActivationSequence()
{
    m_rainbowMode->SetActive(false);
    m_hammerMaskActive = false;
    // A rainbow ends here too, with no hammer out; then there is nothing to move.
    if (m_hammerContainer->IsActiveSelf() && !m_isStriking)
        MoveHammer(m_hammerEndPosition, [this] { m_hammerContainer->SetActive(false); });
}

void GameViewEffects::OnGrobBoosterButtonPressed()
{
    if (m_rainbowMode->IsActiveSelf())
        return;
    m_hammerMaskActive = false;
    m_hammerContainer->SetActive(false);
}

void GameViewEffects::ActivateRainbowModeAndMasks()
{
    // The rainbow borrows the hammer's mask, so the same flag darkens the screen and
    // EndPowerupActivationSequence clears it for both.
    m_hammerMaskActive = true;
    m_hammerMask->SetActive(true);
    m_rainbowMode->SetActive(true);
}

void GameViewEffects::StartRainbowActivationSequence()
{
    ActivateRainbowModeAndMasks();
    m_rainbowChargingEffect->GetObject().SetActive(true);
    m_rainbowChargingEffect->Play();
    After(RAINBOW_CHARGING_SECONDS, [this] { Dispatch<GameSignals::RainbowBoosterLoaded>(); });
}

void GameViewEffects::MovePointerArrow(Vec2 viewPos) { MoveInWorldTo(*m_tutorialArrow, viewPos, {.seconds = 0.5F, .easing = Easing::OutSine}); }

void GameViewEffects::StartCharacterChargingSequence(int characterIndex)
{
    m_characterChargingCompleted = false;
    BeginRoutine(m_chargingSequence->Play(characterIndex, {*this, [this, characterIndex] { OnCharacterCharged(characterIndex); }}));
}

void GameViewEffects::OnCharacterCharged(int characterIndex)
{
    m_characterChargingCompleted = true;
    // The turn that the shooter's booster brings counts for the eye from now on.
    const SceneObject* catapult = m_container->Get<GridView>().GetCatapult();
    // The counter is looked up for index 0, the left side; for the right one, or with no catapult,
    // nothing changes.
    if (MovesCounter* moves = catapult && characterIndex == 0 ? catapult->GetInChildren<MovesCounter>() : nullptr)
        moves->SetValueShownOnUIOffset(0);
}

GrobBoosterDecorator* GameViewEffects::CreateKaldoBoosterEffect()
{
    return m_templates->Create(m_kaldoBubbleBoosterTemplate, GetObject()).Get<GrobBoosterDecorator>();
}

void GameViewEffects::ExtraTurnsAnimation(int amount, Callback<> onDone)
{
    // With an amount of 3, bubbles 0 to 2 show and the rest hide; an amount beyond the list shows
    // them all, and the text still has the full number.
    for (std::size_t i = 0; i < m_extraTurnsBubbles.size(); i++)
        m_extraTurnsBubbles[i]->SetActive(static_cast<int>(i) < amount);
    m_extraTurnsAmountText->SetText("+" + std::to_string(amount));
    m_extraTurnsAnimation->SetActive(true);
    m_extraTurnsAnimation->Get<ClipPlayer>("").Play(SHOW);
    m_audio->PostEvent("sfx/ui/ui_pregamebooster_extraturns");
    After(EXTRA_TURNS_SECONDS, [this, onDone = std::move(onDone)] {
        m_extraTurnsAnimation->SetActive(false);
        onDone();
    });
}

void GameViewEffects::OnExtraTurnsAdded(int amount)
{
    // The old number stays until the player has seen what comes to it.
    const SceneObject* catapult = m_container->Get<GridView>().GetCatapult();
    const Ref<MovesCounter> moves = catapult ? catapult->GetInChildren<MovesCounter>() : nullptr;
    if (moves)
        moves->SetAutoUpdate(false);
    // The counter is checked again because three seconds pass, in which it may go.
    ExtraTurnsAnimation(amount, {*this, [moves] {
                                     if (moves)
                                         moves->SetAutoUpdate(true);
                                 }});
}

void GameViewEffects::OnImpossibleShotAttempted(Vec2 pointingPos)
{
    m_notAllowedShotContainer->SetWorldPosition(pointingPos);
    m_notAllowedShotAnimation->Play(SHOW);
}

// The decorator is made under the tile's view, which is where the next call finds it. A tile
// without a view is left alone.
void GameViewEffects::CoverInBubbleGum(const TileObject& tile)
{
    // Several explosions may reach it, but it is covered once.
    if (TileObjectView* view = GridView::GetView(tile); view && !view->GetObject().GetInChildren<BubbleGumDecorator>())
        m_templates->Create<BubbleGumDecorator>(m_pirraBubbleGum, view->GetObject()).AdaptToTileObject(*view);
}

void GameViewEffects::StartLosingSequence()
{
    Dispatch<GameSignals::GameLostAnimation>();
    m_audio->PostEvent("sfx/ui/ui_levelfailed");
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelCompletedStartLosingSequence);
}

void GameViewEffects::StartWinningSequence(Callback<> onFinished)
{
    // One callback serves both ends, so the caller goes on whether the effect finishes or is
    // canceled. Create throws when no template has a WinningSequenceEffect.
    m_container->Get<GameViewEffectFactory>().Create<WinningSequenceEffect>().Begin(onFinished, onFinished);
}

}
