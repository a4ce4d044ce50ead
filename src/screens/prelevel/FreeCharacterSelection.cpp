/*
 * Gives each side one place for the active character and up to two suggestions beside it, all
 * rebuilt by RefreshButtons. A tap on a suggestion is handled by the base class, which moves the
 * mark and stores the choice without a rebuild. A tap on a filled place takes its character back,
 * and an empty place opens a popup to choose from. These last two ways end in ChooseCharacter,
 * which stores, rebuilds and reports.
 */
#include "screens/prelevel/FreeCharacterSelection.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/tutorials/TutorialManager.h"
#include "screens/prelevel/PreLevelCharSelectionButton.h"
#include "screens/team/PopupCharacterSelection.h"
#include "ui/popups/PopupManager.h"
#include "ui/scene/TransformExtensions.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<FreeCharacterSelection> TYPE;

void FreeCharacterSelection::Inject(Container& container)
{
    // The base class must get its own services too, since the templates and the database are
    // reached through it.
    CharacterSelection::Inject(container);
    container.Get(m_popupManager, m_featureConfig, m_tutorialManager);
}

// The automatic pick of the base class is not used: whether the level is the same as last time
// makes no difference, so that argument has no name.
void FreeCharacterSelection::CreateCharacterButtons(const LevelInfoConfig::LevelMetaData& level, bool)
{
    // Kept because a rebuild after a tap or a choice in the popup needs the level again.
    m_level = level;
    const bool isFirstTime = IsFirstTime();
    // While the lesson on free selection is still due, None goes in instead of the stored
    // character.
    for (Side* side : {&GetTirlos(), &GetGrobs()})
        RefreshButtons(*side, isFirstTime ? CharacterType::None : CharacterTypeMethods::GetCharacterType(GetActiveCharacter(*side)));
    for (const Place* place : {&m_tirloPlace, &m_grobPlace})
        place->switchIndicator->SetActive(true);
}

bool FreeCharacterSelection::IsFirstTime() const
{
    return m_featureConfig->FindUnlockLevelForFeature(UnlockableFeature::FreeCharacterSelection)
        && m_featureConfig->IsOpen(UnlockableFeature::FreeCharacterSelection) && m_tutorialManager->AreTutorialsEnabled()
        && !m_tutorialManager->IsFreeSelectionTutorialShown();
}

void FreeCharacterSelection::RefreshButtons(Side& side, CharacterType activeCharacter)
{
    constexpr float SECONDS = 0.15F;
    const bool isTirlo = side.position == CharacterPosition::Left;
    SceneObject& place = *(isTirlo ? m_tirloPlace : m_grobPlace).root;
    TransformExtensions::DestroyAllChildren(*side.buttonRoot);
    TransformExtensions::DestroyAllChildren(place);
    // The button it pointed at has just been destroyed.
    side.selected = nullptr;

    const CharacterType recommended = GetRecommended(m_level, side);
    const CharacterConfig* active = GetCharacterDatabase().FindByType(activeCharacter);
    // Without an active character the first available one is stored all the same, and marked if it
    // is among the suggestions, while the place itself is set up as empty.
    const CharacterType chosen = active ? activeCharacter : GetFirstAvailable(side);
    for (const CharacterType suggestion : GetSuggestions(side, activeCharacter))
        if (const CharacterConfig* config = GetCharacterDatabase().FindByType(suggestion))
            CreateButton(*config, side, suggestion == recommended, !active && suggestion == chosen, true);

    auto& button = GetTemplates().Create<PreLevelCharSelectionButton>(m_activeButton, place);
    if (active) {
        SetupButton(button, *active, activeCharacter == recommended, true);
        side.selected = &button;
    } else {
        button.SetupEmptyCharacter(isTirlo);
    }
    // If nobody is available, the database keeps what it had.
    if (chosen != CharacterType::None)
        SetActiveCharacter(side, CharacterTypeMethods::GetId(chosen));
    // The side is a member and can be held by reference, but the pointer is a local variable and
    // must be copied, as the tap comes after this method has returned.
    Listen(button.GetButton().GetClicked(), [this, &side, active] {
        if (active)
            ChooseCharacter(side, active->GetCharacter());
        else
            OpenCharacterSelection(side);
    });
    button.SetSelected(true, SECONDS);
}

std::vector<CharacterType> FreeCharacterSelection::GetSuggestions(const Side& side, CharacterType activeCharacter) const
{
    constexpr std::size_t COUNT = 2;
    const CharacterType recommended = GetRecommended(m_level, side);
    // A recommended character that is not active takes the last of the two places, even if the
    // level does not list it, which leaves one for the list. With A, B and C listed and C
    // recommended, an active A gives B and C, and an active C gives A and B.
    const bool isRecommendedLeft = recommended != CharacterType::None && recommended != activeCharacter;
    std::vector<CharacterType> suggestions;
    for (const CharacterType listed : GetListed(m_level, side))
        if (listed != activeCharacter && !(isRecommendedLeft && listed == recommended) && suggestions.size() < COUNT - (isRecommendedLeft ? 1 : 0))
            suggestions.push_back(listed);
    if (isRecommendedLeft)
        suggestions.push_back(recommended);
    return suggestions;
}

CharacterType FreeCharacterSelection::GetFirstAvailable(const Side& side) const
{
    // A copy, because the recommended character is put in front to be tried first. It may then
    // occur twice, which makes no difference to a search that stops at the first match.
    std::vector<CharacterType> candidates = GetListed(m_level, side);
    candidates.insert(candidates.begin(), GetRecommended(m_level, side));
    const auto isUnlocked = [this](CharacterType type) { return GetCharacterDatabase().IsCharacterUnlocked(CharacterTypeMethods::GetId(type)); };
    const auto available = std::ranges::find_if(candidates, isUnlocked);
    return available != candidates.end() ? *available : CharacterType::None;
}

// Unlike a tap in the base class, this does not check whether the choice is new, so taking the
// same character again still rebuilds the side and reports.
void FreeCharacterSelection::ChooseCharacter(Side& side, CharacterType character)
{
    SetActiveCharacter(side, CharacterTypeMethods::GetId(character));
    RefreshButtons(side, character);
    ReportChange();
}

void FreeCharacterSelection::OpenCharacterSelection(Side& side)
{
    PopupCharacterSelection::Properties properties{.onCharacterSelected = {*this, [this, &side](CharacterType type) { ChooseCharacter(side, type); }},
        .title = side.position == CharacterPosition::Left ? "popup.characterselection.selecttirlo" : "popup.characterselection.selectgrob"};
    // The popup gets all characters of the side; neither the level's list nor the locks are looked
    // at here.
    for (const CharacterConfig* config : GetCharacters(side))
        properties.characters.push_back(config->GetCharacter());
    m_popupManager->GetPopup<PopupCharacterSelection>().Open(std::move(properties));
}

}
