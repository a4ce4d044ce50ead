/*
 * Puts the characters on the catapult's two spots and turns aiming and shooting into catapult
 * clips and TargetedCharacterAction signals, which the characters tell apart by index: 0 on the
 * left, 1 on the right. Aiming is set by the caller through SetAiming, while a launch arrives as a
 * signal and ends the aiming by itself. An idle timer runs in OnUpdate as long as idling is
 * allowed.
 */
#include "presentation/crew/CatapultView.h"
#include "audio/IAudioWrapper.h"
#include "engine/draw/Figure.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "foundation/AssetUtility.h"
#include "meta/characters/CharacterConfig.h"
#include "presentation/crew/CharacterView.h"
#include "presentation/crew/GrobBoosterVisualization.h"
#include "presentation/crew/MovesCounter.h"
#include "puzzle/LevelSignals.h"
#include "services/levels/GameStateObject.h"

using namespace engine;

namespace zarn {

static const ComponentType<CatapultView> TYPE;

namespace {

constexpr float CHARACTER_IDLE_COOLDOWN = 8;
constexpr float SECONDS_TO_LEAVE = 0.25F;
const ClipName IDLE("IDLE");
const ClipName PULL("PULL");
const ClipName SHOOT("SHOOT");

}

void CatapultView::Inject(Container& container)
{
    container.Get(m_templates, m_audio);
    m_gameStateObject = container.Find<GameStateObject>();
}

void CatapultView::OnCreated()
{
    Listen<GameSignals::CharacterSuperChargeActivated>([this] { AddSuperChargeGlowToCharacters(); });
    Listen<GameSignals::LaunchingBubble>([this] { OnLaunchingBubble(); });
}

void CatapultView::LoadCharacters(const CharacterConfig* left, const CharacterConfig* right)
{
    // Both pointers are overwritten right after this, with null for a missing side, so neither is
    // left pointing at a destroyed object.
    for (const CharacterView* leaving : {m_leftCharacter, m_rightCharacter})
        if (leaving)
            leaving->GetObject().Destroy();
    m_leftCharacter = left ? CreateCharacter(*left, *m_charSpotLeft, 0) : nullptr;
    m_rightCharacter = right ? CreateCharacter(*right, *m_charSpotRight, 1) : nullptr;
    if (!m_rightCharacter)
        return;
    m_rightCharacter->SetFlipped(true);
    if (auto* visualization = m_rightCharacter->GetObject().GetInChildren<GrobBoosterVisualization>())
        visualization->Setup(right->GetBoosterConfig());
}

CharacterView* CatapultView::CreateCharacter(const CharacterConfig& config, SceneObject& spot, int index)
{
    auto& character = m_templates->Create<CharacterView>(AssetUtility::GetTemplate(config.GetIngameTemplatePath()), spot);
    character.SetCharacterIndex(index);
    if (m_gameStateObject)
        character.SetLevelNumber(index == 0 ? m_gameStateObject->leftCharacterLevel : m_gameStateObject->rightCharacterLevel);
    return &character;
}

SceneObject& CatapultView::GetPlatform() const { return m_platform->GetObject(); }

void CatapultView::SetPlatformPicture(ImageName picture) { m_platform->SetPicture(picture); }

void CatapultView::OnUpdate()
{
    // A frame in which idling is forbidden sets the timer back to zero, so the full 8 seconds must
    // pass anew.
    m_idleTimer = m_allowIdleAnimation ? m_idleTimer + GetClock().GetDelta() : 0;
    if (m_idleTimer <= CHARACTER_IDLE_COOLDOWN)
        return;
    m_idleTimer = 0;
    // With nobody on the right, side 0 is chosen without asking for a chance.
    const int side = m_rightCharacter && GetRuntime().GetRandom().Chance(0.5F) ? 1 : 0;
    Dispatch<GameSignals::TargetedCharacterAction>(CharacterViewEvent::PlayerIdling, side);
}

void CatapultView::SetAiming(bool aiming)
{
    // Repeated calls with the same value end here; otherwise PULL would restart and AimStarted go
    // out again each time.
    if (aiming == m_isAiming)
        return;
    m_isAiming = aiming;
    if (aiming)
        m_catapult->Play(PULL);
    else
        m_catapult->Loop(IDLE);
    Dispatch<GameSignals::TargetedCharacterAction>(aiming ? CharacterViewEvent::AimStarted : CharacterViewEvent::AimEnded, 0);
}

void CatapultView::OnLaunchingBubble()
{
    // Resets the flag directly, because SetAiming(false) would loop IDLE and send AimEnded. The
    // characters drop their Aiming flag on BubbleShot instead, and a later SetAiming(false) does
    // nothing.
    m_isAiming = false;
    m_catapult->Play(SHOOT);
    m_catapult->ThenLoop(IDLE);
    Dispatch<GameSignals::TargetedCharacterAction>(CharacterViewEvent::BubbleShot, 0);
}

void CatapultView::AddSuperChargeGlowToCharacters()
{
    m_templates->Create(m_characterSuperChargeEffect, *m_charSpotLeft);
    if (m_rightCharacter)
        m_templates->Create(m_characterSuperChargeEffect, *m_charSpotRight);
    m_audio->PostEvent("sfx/boosters/charactersupercharge_activated");
}

void CatapultView::LeavePlatform()
{
    m_movesCounter->GetObject().SetActive(false);
    for (Figure* figure : GetObject().GetAllInChildren<Figure>())
        FadeTo(*figure, 0, {.seconds = SECONDS_TO_LEAVE});
    // The objects stay active until the fade is over, since switching them off earlier would cut
    // it short.
    After(SECONDS_TO_LEAVE, [this] {
        for (SceneObject* leaving : {m_charSpotLeft.Get(), m_charSpotRight.Get(), &m_catapult->GetObject()})
            leaving->SetActive(false);
    });
}

bool CatapultView::OverlapsWithActivationColliders(Vec2 point) const
{
    // Bringing the point into the spot's space, rather than the rectangles into the world, lets
    // them follow the spot wherever it is placed.
    const Vec2 place = m_charSpotRight->GetWorld().GetInverse() * point;
    return m_charColliderRight.Contains(place) || m_charColliderRight2.Contains(place);
}

}
