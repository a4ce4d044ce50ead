/*
 * Prepares a level before it starts: it shows the goal, title and difficulty, lets one of two
 * character selections build its buttons, and offers three power-ups. UpdateView does this in a
 * fixed order, since SetupPowerUps hooks into the selection that was chosen before it. Choices go
 * into the shared GameStateObject, partly here and partly through the buttons. When the opening is
 * over, OnExitOpening forces the free power-ups on; play and back then leave with the callbacks
 * from the properties.
 */
#include "screens/prelevel/PopupPreLevelInfo.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/tutorials/TutorialManager.h"
#include "screens/prelevel/CharacterSelection.h"
#include "screens/prelevel/GoalIcon.h"
#include "services/ILocalization.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/StarRatingWidget.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupPreLevelInfo> TYPE;

void PopupPreLevelInfo::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(
        m_chapterDatabase, m_characterDatabase, m_gameState, m_gameConfig, m_gameProgress, m_inventory, m_featureUnlockConfig, m_tutorialManager);
}

void PopupPreLevelInfo::DebugOpen()
{
    // On the start screen the levels may still be on their way.
    const LevelInfoConfig::LevelMetaData* level = m_chapterDatabase->GetLevel(1, 1);
    Open({.chapterNumber = 1, .levelNumber = 1, .level = level ? *level : LevelInfoConfig::LevelMetaData(), .starsAchieved = 2});
}

void PopupPreLevelInfo::UpdateView()
{
    ShowGoal();
    m_instructionText->SetText(m_localization->GetString("popup.prelevel.instruction"));
    m_starRating->UpdateState(m_props.starsAchieved, false);
    m_playIndicator->SetActive(m_props.showPlayIndicator);
    ShowTitle();
    ShowDifficulty(m_props.level.GetDifficulty());

    // Picks from an earlier level must not carry over. SetupPowerUps cannot see to that alone,
    // because it returns before it reaches the buttons when none are offered.
    m_gameState->selectedPrelevelPowerups.clear();
    const bool isFree = m_featureUnlockConfig->HasUnlockedFeature(UnlockableFeature::FreeCharacterSelection);
    // Exactly one selection is active, and it has to be chosen before the calls below go through
    // this reference.
    m_usedCharacterSelection = isFree ? m_freeCharacterSelection : m_restrictedCharacterSelection;
    m_freeCharacterSelection->GetObject().SetActive(isFree);
    m_restrictedCharacterSelection->GetObject().SetActive(!isFree);
    m_usedCharacterSelection->CreateCharacterButtons(m_props.level, m_props.sameLevelAsLastTime);
    SetupPowerUps();
    // Nobody has changed the selection yet, but SuperCharge needs its first usable state.
    OnCharacterChanged();
}

void PopupPreLevelInfo::ShowGoal()
{
    if (!m_props.goalText.empty())
        m_goalText->SetText(m_localization->GetString(m_props.goalText));
    m_goalIcon->Show(m_props.animatedCharacterIcon, m_props.goalImage);
}

void PopupPreLevelInfo::ShowTitle()
{
    m_starRating->GetObject().SetActive(m_props.sagaLevelMode);
    // Chapter and level number are turned into one saga number; outside the saga the mode's name
    // stands in and the stars are hidden.
    m_titleText->SetText(m_props.sagaLevelMode ? FormatText(m_localization->GetString("popup.levelintro.levelnum"),
                             m_chapterDatabase->GetSagaLevelNumber(m_props.chapterNumber, m_props.levelNumber))
                                               : m_localization->GetString("popup.eoc.modename"));
}

void PopupPreLevelInfo::ShowDifficulty(LevelDifficulty difficulty)
{
    for (const Ref<SceneObject>& element : m_hardLevelElements)
        element->SetActive(difficulty == LevelDifficulty::Hard);
    for (const Ref<SceneObject>& element : m_extremeLevelElements)
        element->SetActive(difficulty == LevelDifficulty::Extreme);
}

void PopupPreLevelInfo::SetupPowerUps()
{
    const bool areOffered = m_gameConfig->AtLeastOnePowerUpUnlocked(PowerUpType::PreLevel, m_gameProgress->GetHighestSagaLevelNumberReached());
    m_instructionText->GetObject().SetActive(!areOffered);
    m_boosterContainer->SetActive(areOffered);
    if (!areOffered)
        return;
    // The last argument places the tooltip relative to the middle: -1 for the first button, 0 for
    // the second, 1 for the third.
    m_preLevelPowerUpButtons[0]->Setup(PowerUp::SuperSwap, *m_powerupTooltip, -1);
    m_preLevelPowerUpButtons[1]->Setup(PowerUp::ExtraMoves, *m_powerupTooltip, 0);
    m_preLevelPowerUpButtons[2]->Setup(PowerUp::SuperCharge, *m_powerupTooltip, 1);
    m_usedCharacterSelection->SetOnSelectionChanged({*this, [this] { OnCharacterChanged(); }});
}

void PopupPreLevelInfo::OnCharacterChanged()
{
    const bool canSuperCharge = CanSuperCharge();
    // Only SuperCharge depends on who comes along; the other buttons stay usable whatever is
    // chosen.
    for (const Ref<PrelevelPowerUpButton>& button : m_preLevelPowerUpButtons)
        button->SetUsable(button->GetType() != PowerUp::SuperCharge || canSuperCharge);
}

// It makes characters stronger for one level, so it is of no use to those that are as strong as can be.
bool PopupPreLevelInfo::CanSuperCharge() const
{
    const std::vector<CharacterType> maxedOut = m_inventory->GetMaxedOutCharacters();
    // An id without a character type cannot grow. One character below the maximum is enough: with
    // the left one maxed out and the right one not, the result is true.
    const auto canGrow = [&](const std::string& id) {
        const CharacterType type = CharacterTypeMethods::GetCharacterType(id);
        return type != CharacterType::None && std::ranges::find(maxedOut, type) == maxedOut.end();
    };
    return canGrow(m_characterDatabase->GetActiveLeftCharacter()) || canGrow(m_characterDatabase->GetActiveRightCharacter());
}

void PopupPreLevelInfo::OnExitOpening()
{
    // The lesson comes first and the ad second. If both give the same power-up, its button is
    // forced twice and ends with the ad's tooltip and icon.
    const PowerUp lesson = m_tutorialManager->ShowPreLevelPopupIfNeeded();
    m_gameState->adPowerUp = m_props.adPowerUp;
    if (lesson != PowerUp::None)
        ForceSelect(lesson, FreePowerUpSource::Tutorial);
    if (m_props.adPowerUp != PowerUp::None)
        ForceSelect(m_props.adPowerUp, FreePowerUpSource::Ad);
}

void PopupPreLevelInfo::ForceSelect(PowerUp powerUp, FreePowerUpSource source)
{
    for (const Ref<PrelevelPowerUpButton>& button : m_preLevelPowerUpButtons)
        if (button->GetType() == powerUp)
            button->ForceSelectAsFreePowerUp(source);
}

void PopupPreLevelInfo::OnPlayTapped()
{
    // Taps while the popup is not fully open are dropped, so onPlayLevel is not handed over then.
    if (!IsOpened())
        return;
    Close(m_props.onPlayLevel);
    PlaySound("sfx/ui/ui_select");
}

void PopupPreLevelInfo::OnBackButtonPress()
{
    // Subscribed before the base handler runs, so that onCancel is in place if that one starts to
    // close the popup.
    if (IsOpened())
        SubscribeOnExitClosing(m_props.onCancel);
    Popup::OnBackButtonPress();
}

}
