/*
 * Fills a row of buttons for each of the two sides and keeps the CharacterDatabase in step with
 * what is picked. CreateCharacterButtons first settles the active character of both sides, then
 * builds the buttons, which are marked by comparing them with that choice. A tap moves the mark,
 * stores the new character and tells the listener. The small helpers at the end pick a side's half
 * of the level data and of the database, so the other methods need not tell left from right.
 */
#include "screens/prelevel/CharacterSelection.h"
#include "audio/IAudioWrapper.h"
#include "engine/core/Log.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/prelevel/PreLevelCharSelectionButton.h"
#include "services/ILocalization.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<CharacterSelection> TYPE;

void CharacterSelection::Inject(Container& container) { container.Get(m_templates, m_characterDatabase, m_localization, m_audio); }

void CharacterSelection::CreateCharacterButtons(const LevelInfoConfig::LevelMetaData& level, bool sameLevelAsLastTime)
{
    for (Side* side : {&m_tirlos, &m_grobs})
        AutoPickCharacter(level, sameLevelAsLastTime, *side);
    for (Side* side : {&m_tirlos, &m_grobs})
        CreateButtons(*side, level);
}

void CharacterSelection::CreateButtons(Side& side, const LevelInfoConfig::LevelMetaData& level)
{
    const std::string active = GetActiveCharacter(side);
    const CharacterType recommended = GetRecommended(level, side);
    for (const CharacterConfig* config : GetCharactersToShow(level, side))
        CreateButton(*config, side, config->GetCharacter() == recommended, config->GetCharacterID() == active, false);
}

std::vector<const CharacterConfig*> CharacterSelection::GetCharactersToShow(const LevelInfoConfig::LevelMetaData& level, const Side& side) const
{
    constexpr std::size_t DEFAULT_CHARACTER_COUNT = 3;
    const std::vector<const CharacterConfig*>& all = GetCharacters(side);
    // The cheat overrules the level's own list.
    if (m_characterDatabase->GetCheatAllowAnyCharacter())
        return all;
    const std::vector<CharacterType>& listed = GetListed(level, side);
    // A level that lists nobody offers the first three of the side. The minimum keeps the end of
    // the range inside a shorter vector.
    if (listed.empty())
        return {all.begin(), all.begin() + static_cast<std::ptrdiff_t>(std::min(all.size(), DEFAULT_CHARACTER_COUNT))};
    std::vector<const CharacterConfig*> shown;
    for (const CharacterType type : listed) {
        // A type that the database does not know is logged and left out, so callers may use each
        // pointer without a check.
        if (const CharacterConfig* config = m_characterDatabase->FindByType(type))
            shown.push_back(config);
        else
            LogError("Level " + level.levelName + " offers a character that does not exist: " + std::to_string(static_cast<int>(type)));
    }
    return shown;
}

// Tries in turn: the active character if it is shown and the level is the same as last time, the
// recommended one if it is unlocked, the active one if it is shown, and then the first shown one
// that is unlocked. So on a new level an unlocked recommendation replaces the player's earlier
// choice, while a locked one leaves that choice alone if the level shows it.
void CharacterSelection::AutoPickCharacter(const LevelInfoConfig::LevelMetaData& level, bool sameLevelAsLastTime, const Side& side)
{
    const std::vector<const CharacterConfig*> shown = GetCharactersToShow(level, side);
    const bool isActiveShown = std::ranges::find(shown, GetActiveCharacter(side), &CharacterConfig::GetCharacterID) != shown.end();
    if (isActiveShown && sameLevelAsLastTime)
        return;
    const std::string recommended = CharacterTypeMethods::GetId(GetRecommended(level, side));
    if (!recommended.empty() && m_characterDatabase->IsCharacterUnlocked(recommended))
        return SetActiveCharacter(side, recommended);
    if (isActiveShown)
        return;
    const auto isUnlocked = [this](const CharacterConfig* config) { return m_characterDatabase->IsCharacterUnlocked(config->GetCharacterID()); };
    const auto available = std::ranges::find_if(shown, isUnlocked);
    SetActiveCharacter(side, available != shown.end() ? (*available)->GetCharacterID() : "");
}

void CharacterSelection::SetupButton(PreLevelCharSelectionButton& button, const CharacterConfig& config, bool recommended, bool showLevel) const
{
    button.Setup(config, *m_characterDatabase, recommended, showLevel, *m_localization);
}

PreLevelCharSelectionButton& CharacterSelection::CreateButton(
    const CharacterConfig& config, Side& side, bool recommended, bool active, bool showLevel)
{
    auto& button = m_templates->Create<PreLevelCharSelectionButton>(m_button, *side.buttonRoot);
    // The handler holds the side, the button and the config by reference, so all three must still
    // exist whenever it runs; a local copy of the config would not do.
    Listen(button.GetButton().GetClicked(), [this, &side, &button, &config] { OnCharacterSelected(side, button, config); });
    SetupButton(button, config, recommended, showLevel);
    button.SetSelected(active, 0);
    if (active)
        side.selected = &button;
    return button;
}

void CharacterSelection::OnCharacterSelected(Side& side, PreLevelCharSelectionButton& button, const CharacterConfig& config)
{
    constexpr float SECONDS = 0.15F;
    // Another tap on the marked button ends here, without a sound or a report.
    if (side.selected.Get() == &button)
        return;
    // There is no mark yet if none of the buttons matched the active character.
    if (side.selected)
        side.selected->SetSelected(false, 0);
    side.selected = &button;
    button.SetSelected(true, SECONDS);
    // Stored before the callback runs, so that a listener who asks the database finds the new
    // character.
    SetActiveCharacter(side, config.GetCharacterID());
    m_audio->PostEvent("sfx/ui/ui_select");
    m_onSelectionChanged();
}

// Here and in the helpers below, Left means the tirlos and any other position the grobs. A Side
// therefore needs its position from the start: one left at None would be taken for the grobs.
const std::vector<CharacterType>& CharacterSelection::GetListed(const LevelInfoConfig::LevelMetaData& level, const Side& side)
{
    return side.position == CharacterPosition::Left ? level.tirlos : level.grobs;
}

CharacterType CharacterSelection::GetRecommended(const LevelInfoConfig::LevelMetaData& level, const Side& side)
{
    return side.position == CharacterPosition::Left ? level.recommendedTirlo : level.recommendedGrob;
}

const std::vector<const CharacterConfig*>& CharacterSelection::GetCharacters(const Side& side) const
{
    return side.position == CharacterPosition::Left ? m_characterDatabase->GetTirloCharacters() : m_characterDatabase->GetGrobCharacters();
}

std::string CharacterSelection::GetActiveCharacter(const Side& side) const
{
    return side.position == CharacterPosition::Left ? m_characterDatabase->GetActiveLeftCharacter() : m_characterDatabase->GetActiveRightCharacter();
}

void CharacterSelection::SetActiveCharacter(const Side& side, const std::string& id)
{
    if (side.position == CharacterPosition::Left)
        m_characterDatabase->SetActiveLeftCharacter(id);
    else
        m_characterDatabase->SetActiveRightCharacter(id);
}

}
