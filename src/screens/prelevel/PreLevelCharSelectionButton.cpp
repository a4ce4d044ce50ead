/*
 * Dresses one button of the character choice, either for a given character or as an empty place
 * for a side. Setup reads the character's state from the database: an unlocked one can be tapped,
 * a locked one is dimmed and shows its tokens against the price. Growing, framing and the level
 * label come from SelectionButton, while hiding is changed here to be immediate.
 */
#include "screens/prelevel/PreLevelCharSelectionButton.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/team/CharacterUpgradeProgressBar.h"
#include "services/ILocalization.h"
#include "ui/widgets/ValueToText.h"

using namespace engine;

namespace zarn {

static const ComponentType<PreLevelCharSelectionButton> TYPE;

void PreLevelCharSelectionButton::Setup(
    const CharacterConfig& config, const CharacterDatabase& database, bool recommended, bool showLevel, const ILocalization& localization)
{
    const std::string id = config.GetCharacterID();
    const bool isUnlocked = database.IsCharacterUnlocked(id);
    SetIcon(config.GetCollectionImage());
    GetButton().SetInteractable(isUnlocked);
    m_recommendedLabel->SetActive(recommended);
    if (recommended)
        m_recommendedText->SetText(localization.GetString("popup.prelevel.recommended"));
    // A level of 0 hides the label, which is how a false showLevel takes effect.
    SetLevel(showLevel ? database.GetCharacterLevel(id) : 0);
    // These are two separate questions, so a character that belongs to neither side gets no
    // background.
    ShowBackground(CharacterTypeMethods::IsTirlo(config.GetCharacter()), CharacterTypeMethods::IsGrob(config.GetCharacter()));
    m_progressBar->GetObject().SetActive(!isUnlocked);
    if (isUnlocked)
        return;
    m_progressBar->SetValues(database.GetTokens(id), config.GetUnlockPrice());
    for (Image* image : {&GetIconImage(), m_tirlosBg.Get(), m_grobsBg.Get(), m_shine.Get()})
        image->SetColor(m_inactiveColor);
}

void PreLevelCharSelectionButton::SetupEmptyCharacter(bool isTirlo)
{
    GetIconImage().GetObject().SetActive(false);
    ShowBackground(isTirlo, !isTirlo);
    m_tirloSelect->SetActive(isTirlo);
    m_grobSelect->SetActive(!isTirlo);
    m_recommendedLabel->SetActive(false);
    SetLevel(0);
    m_progressBar->GetObject().SetActive(false);
}

void PreLevelCharSelectionButton::ShowBackground(bool isTirlo, bool isGrob)
{
    m_tirlosBg->GetObject().SetActive(isTirlo);
    m_grobsBg->GetObject().SetActive(isGrob);
}

void PreLevelCharSelectionButton::Hide(SceneObject& target, Vec2 scale, float duration, Tween& tween)
{
    // Switched off first, so it vanishes at once; the base then still resets the scale and shrinks
    // it unseen. This holds for the selection indicator too, as the base sends both through here.
    target.SetActive(false);
    SelectionButton::Hide(target, scale, duration, tween);
}

}
