#include "meta/tutorials/TutorialManager.h"
#include "engine/scene/Container.h"
#include "services/config/RemoteAppConfig.h"
#include "services/player/IUserPrefs.h"

namespace zarn {

namespace {

constexpr const char* FUNNEL_STEP_KEY = "funnel_tutorial_step";
constexpr const char* STAR_PINATA_KEY = "FtueStarPinataEarnedShown";
constexpr const char* FREE_SELECTION_KEY = "free_character_selection_tutorial_shown";

// A set of CharacterTutorials.
std::string GetCharacterKey(CharacterType character) { return "character_tutorial_shown_" + CharacterTypeMethods::GetId(character); }

}

void TutorialManager::Inject(engine::Container& services) { services.Get(m_userPrefs, m_remoteAppConfig); }

int TutorialManager::GetTutorialVersion() const { return m_remoteAppConfig->GetTutorialConfigInstance().GetData().tutorialVersion; }

int TutorialManager::GetFunnelTutorialStep() const { return m_userPrefs->GetInt(FUNNEL_STEP_KEY); }
void TutorialManager::SetFunnelTutorialStep(int step) { m_userPrefs->SetInt(FUNNEL_STEP_KEY, step); }

bool TutorialManager::GetStarPinataEarnedShown() const { return m_userPrefs->GetInt(STAR_PINATA_KEY) == 1; }
void TutorialManager::SetStarPinataEarnedShown(bool isShown) { m_userPrefs->SetInt(STAR_PINATA_KEY, isShown); }

bool TutorialManager::IsFreeSelectionTutorialShown() const { return m_userPrefs->GetInt(FREE_SELECTION_KEY) == 1; }
void TutorialManager::SetFreeSelectionTutorialShown(bool isShown) { m_userPrefs->SetInt(FREE_SELECTION_KEY, isShown); }

bool TutorialManager::IsCharacterTutorialShown(CharacterType character, CharacterTutorial tutorial) const
{
    return (m_userPrefs->GetInt(GetCharacterKey(character)) & static_cast<int>(tutorial)) != 0;
}

void TutorialManager::SetCharacterTutorialShown(CharacterType character, CharacterTutorial tutorial)
{
    const std::string key = GetCharacterKey(character);
    m_userPrefs->SetInt(key, m_userPrefs->GetInt(key) | static_cast<int>(tutorial));
}

}
