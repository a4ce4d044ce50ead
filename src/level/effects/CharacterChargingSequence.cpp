/*
 * Plays the banner for a charged booster and tells the caller when play can go on. Play fills in
 * name, style and text at once and returns the routine of CoPlay, which darkens the background,
 * lifts the character, waits, undoes both and then makes the call. The banner can outlast that
 * call, so a second Play may begin while the first is still waiting; m_playCount tells the two
 * apart.
 */
#include "level/effects/CharacterChargingSequence.h"
#include "audio/IAudioWrapper.h"
#include "engine/draw/Figure.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "meta/characters/CharacterConfig.h"
#include "presentation/crew/CatapultView.h"
#include "puzzle/LevelSignals.h"
#include "services/ILocalization.h"
#include "services/levels/GameStateObject.h"

using namespace engine;

namespace zarn {

static const ComponentType<CharacterChargingSequence> TYPE;

namespace {

constexpr int LEFT = 0;
const ClipName SHOW("SHOW");

}

void CharacterChargingSequence::Inject(Container& container)
{
    container.Get(m_audio, m_localization, m_gameStateObject);
    m_catapultView = container.Find<CatapultView>();
}

Routine CharacterChargingSequence::Play(int characterSide, Callback<> onCompleted)
{
    // A side without a character keeps the name and style the banner had before.
    if (const CharacterConfig* character = characterSide == LEFT ? m_gameStateObject->leftCharacter : m_gameStateObject->rightCharacter) {
        SetCharacterText(m_localization->GetString(character->GetDisplayNameKey()));
        InitializeStyleForCharacter(character->GetCharacter());
    }
    m_chargedText->SetText(m_localization->GetString("gameplay.booster.charged"));
    GetObject().SetActive(true);
    return CoPlay(characterSide, std::move(onCompleted));
}

void CharacterChargingSequence::InitializeStyleForCharacter(CharacterType type)
{
    for (const auto& [character, visuals] : m_characterChargeVisuals)
        if (visuals.specialVisuals)
            visuals.specialVisuals->SetActive(character == type);
    if (const auto found = m_characterChargeVisuals.find(type); found != m_characterChargeVisuals.end()) {
        // The fallback goes on first, so a color or edge that the character leaves unset comes
        // from there and not from the previous character.
        Wear(m_fallBackVisuals);
        Wear(found->second);
    }
}

void CharacterChargingSequence::Wear(const CharacterChargeVisuals& visuals)
{
    if (visuals.color)
        m_characterText->SetColor(*visuals.color);
    if (visuals.edge)
        m_characterText->SetEdge(*visuals.edge);
}

Routine CharacterChargingSequence::CoPlay(int side, Callback<> onCompleted)
{
    const auto index = static_cast<std::size_t>(side);
    // Say the left side is play 1 and the right one begins during its last second as play 2: play
    // 1 then finds 2 in m_playCount and leaves the object for play 2 to hide.
    const int number = ++m_playCount;
    m_backgroundOverlay->SetActive(true);
    m_plusMoveElement->SetActive(side == LEFT);
    SetCharacterLayer(side, m_characterLayerWhenActivating);
    m_animation->Play(SHOW);
    m_audio->PostEvent("sfx/boosters/booster_charged");
    co_await NextFrame();

    // Without text the object hides after this one frame and the wait is skipped, so the call
    // comes a frame later.
    const bool showsText = !m_isTextDisabled.at(index);
    GetObject().SetActive(showsText);
    if (!m_isAnimationDisabled.at(index))
        Dispatch<GameSignals::TargetedCharacterAction>(CharacterViewEvent::BoosterCharged, side);
    if (showsText)
        co_await Seconds(m_delayBeforeCharacterCharges);
    co_await NextFrame();

    m_backgroundOverlay->SetActive(false);
    SetCharacterLayer(side, 0);
    onCompleted();
    if (side == LEFT)
        co_await Seconds(m_plusMoveDelayBeforeDisablingAfterComplete);

    // The player has gone on, and the next one may be charged already.
    if (number == m_playCount)
        GetObject().SetActive(false);
}

void CharacterChargingSequence::SetCharacterLayer(int side, int layer)
{
    if (!m_catapultView)
        return;
    SceneObject& spot = side == LEFT ? m_catapultView->GetLeftCharacterRoot() : m_catapultView->GetRightCharacterRoot();
    if (auto* character = spot.GetInChildren<Figure>())
        character->SetLayer(layer);
}

}
