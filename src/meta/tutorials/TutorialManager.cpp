/*
 * Picks the lessons that belong to the current saga level and records in the user preferences what
 * the player has been taught. Inject has to run before lessons are chosen or preferences are read,
 * because both go through the pointers it sets. Signals then drive the state: a remote
 * configuration replaces the rules, a bubble swap or a completed level marks lessons as done, and
 * a new player state may put a message into the mailbox. The lessons of a level are worked out
 * once and cached under its number.
 */
#include "meta/tutorials/TutorialManager.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "foundation/definitions/PowerUp.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/mailbox/Mailbox.h"
#include "meta/tutorials/TutorialTypeMethods.h"
#include "puzzle/LevelSignals.h"
#include "services/ServiceSignals.h"
#include "services/config/RemoteAppConfig.h"
#include "services/levels/GameStateObject.h"
#include "services/player/IUserPrefs.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

// Stored values are found again only under the same text, so changing a key makes its old value
// count as never saved.
constexpr const char* FUNNEL_STEP_KEY = "funnel_tutorial_step";
constexpr const char* STAR_PINATA_KEY = "FtueStarPinataEarnedShown";
constexpr const char* PREMIUM_PINATA_KEY = "premium_pinata_tutorial_shown_1";
// Players who were taught about the first piñata.
constexpr const char* PINATA_KEY = "pinata_tutorial_shown_2";
constexpr const char* FREE_SELECTION_KEY = "free_character_selection_tutorial_shown";

// A set of CharacterTutorials.
std::string GetCharacterKey(CharacterType character) { return "character_tutorial_shown_" + CharacterTypeMethods::GetId(character); }
// The key contains the id from the configuration, so a lesson that gets a new tutorialID has no
// mark under its new key.
std::string GetLevelKey(const LevelTutorialConfig& tutorial) { return "level_tutorial_shown_" + tutorial.tutorialID; }

// Players of earlier versions have these.
const char* GetOlderKey(LevelTutorialType type)
{
    switch (type) {
    case LevelTutorialType::AimingTutorial:
        return "aiming_tutorial_shown";
    case LevelTutorialType::MatchingTutorial:
        return "matching_tutorial_shown";
    case LevelTutorialType::SwapTutorial:
        return "swapping_tutorial_shown";
    default:
        // Types without an older key give null, which LevelTutorialShown has to test before it
        // reads the preferences.
        return nullptr;
    }
}

}

TutorialManager::TutorialManager(Runtime& runtime, const RemoteAppConfigData& shipped)
    : Service(runtime)
    , m_config(shipped.tutorialConfig)
{
}

void TutorialManager::Inject(Container& services) { services.Get(m_userPrefs, m_featureUnlocks, m_gameState, m_mailbox); }

void TutorialManager::Initialize()
{
    Listen<GameSignals::RemoteConfigsLoaded>([this](const RemoteAppConfig& config) { LoadConfig(config); });
    Listen<GameSignals::SwappingBubbles>(
        [this] { MarkTutorialToNeverBeShownAgainUnderCondition(SkipTutorialInTheFutureCondition::WhenBubbleSwapped); });
    Listen<GameSignals::LevelCompleted>([this] { OnLevelCompleted(); });
    Listen<GameSignals::NewPlayerStateReceived>([this] { AnnouncePremiumPinata(); });
}

void TutorialManager::LoadConfig(const RemoteAppConfig& remoteAppConfig)
{
    if (!remoteAppConfig.GetTutorialConfigInstance().HasConfigData())
        return;
    LogInfo("Updating TutorialConfig");
    // The cached lessons are deliberately not cleared here: the cached level keeps the lessons it
    // has, and the new rules apply once a different saga level is asked for.
    m_config = remoteAppConfig.GetTutorialConfigInstance();
}

// While this is false, OnTutorialSeen and the marking by condition write nothing, so a screenshot
// sequence does not use up lessons.
bool TutorialManager::AreTutorialsEnabled() const { return m_config.GetData().tutorialsEnabled && !m_gameState->screenShotSequenceActive; }

std::vector<LevelTutorialConfig> TutorialManager::GetCurrentLevelTutorials()
{
    // Leaves the cache untouched, so returning to the same saga level finds its lessons still
    // there.
    if (!m_gameState->isSagaLevel)
        return {};
    // The cache depends on the level number alone. Going from level 7 to 8 empties and refills it;
    // further calls in level 8 return the stored list.
    if (m_cachedLevel != m_gameState->levelSequenceNumber) {
        m_cachedLevel = m_gameState->levelSequenceNumber;
        m_cachedTutorials.clear();
        std::ranges::copy_if(m_config.GetData().levelTutorials, std::back_inserter(m_cachedTutorials),
            [this](const LevelTutorialConfig& tutorial) { return BelongsToLevel(tutorial); });
    }
    return m_cachedTutorials;
}

// Decides by one of three rules: a fixed level number, the goal of the level, or a feature that
// was unlocked one level earlier.
bool TutorialManager::BelongsToLevel(const LevelTutorialConfig& tutorial) const
{
    const int level = m_gameState->levelSequenceNumber;
    if (!tutorial.IsAutoLevel())
        return tutorial.sagaLevel == level;
    // A lesson tied to no feature follows the goal: EnemiesTutorial belongs to a level whose
    // objective is DefeatEnemies. The check with IsGoalTypeTutorial is needed because an objective
    // without a lesson maps to Undefined, which a lesson of type Undefined would otherwise match.
    if (!TutorialTypeMethods::IsUnlockableFeature(tutorial.type))
        return TutorialTypeMethods::IsGoalTypeTutorial(tutorial.type)
            && tutorial.type == TutorialTypeMethods::GetEquivalentTutorialType(m_gameState->levelObjectiveType);
    // The player has the feature since the level before.
    const std::vector<UnlockableFeature> unlocked = m_featureUnlocks->GetFeatureUnlocksForSagaLevel(level - 1);
    // In level 12 the list holds what level 11 unlocks, so a lesson comes up here when its feature
    // is among them.
    return std::ranges::count(unlocked, TutorialTypeMethods::GetEquivalentUnlockableFeature(tutorial.type)) > 0;
}

std::vector<std::string> TutorialManager::GetCurrentLevelTutorialIds()
{
    std::vector<std::string> ids;
    for (const LevelTutorialConfig& tutorial : GetCurrentLevelTutorials())
        ids.push_back(tutorial.tutorialID);
    return ids;
}

TutorialGift TutorialManager::GetTutorialGift(std::string_view tutorialId) const
{
    const std::vector<LevelTutorialConfig>& all = m_config.GetData().levelTutorials;
    // Searches the whole configuration rather than the current level, so the answer does not
    // depend on which level is prepared.
    const auto tutorial = std::ranges::find(all, tutorialId, &LevelTutorialConfig::tutorialID);
    if (tutorial == all.end())
        return {};
    return {.powerUp = TutorialTypeMethods::GetEquivalentPowerUp(tutorial->type), .amount = tutorial->giftAmount};
}

bool TutorialManager::LevelTutorialShown(const LevelTutorialConfig& tutorial) const
{
    // Such a lesson counts as not shown even if a mark was stored for it earlier, for instance
    // under a previous configuration.
    if (tutorial.skipTutorialInTheFutureCondition == SkipTutorialInTheFutureCondition::Never)
        return false;
    const char* olderKey = GetOlderKey(tutorial.type);
    // A mark under either key is enough. The older key stands for the type and not for one lesson,
    // so a player with aiming_tutorial_shown at 1 has seen every AimingTutorial, whatever its id.
    return m_userPrefs->GetInt(GetLevelKey(tutorial)) == 1 || (olderKey && m_userPrefs->GetInt(olderKey) == 1);
}

void TutorialManager::OnTutorialSeen(const LevelTutorialConfig& tutorial)
{
    // The condition is a set of flags. A lesson that has WhenLevelFinished but not WhenSeen stays
    // unmarked here and waits for OnLevelCompleted.
    if (AreTutorialsEnabled() && HasAny(tutorial.skipTutorialInTheFutureCondition, SkipTutorialInTheFutureCondition::WhenSeen))
        m_userPrefs->SetInt(GetLevelKey(tutorial), 1);
}

void TutorialManager::MarkTutorialToNeverBeShownAgainUnderCondition(SkipTutorialInTheFutureCondition condition)
{
    if (!AreTutorialsEnabled())
        return;
    // Touches the lessons of the current level only, so a swap in level 3 marks nothing that
    // belongs to level 4. When condition carries several flags, one that matches is enough.
    // Lessons already shown are skipped to spare a needless write.
    for (const LevelTutorialConfig& tutorial : GetCurrentLevelTutorials())
        if (!LevelTutorialShown(tutorial) && HasAny(tutorial.skipTutorialInTheFutureCondition, condition))
            m_userPrefs->SetInt(GetLevelKey(tutorial), 1);
}

void TutorialManager::OnLevelCompleted()
{
    using enum SkipTutorialInTheFutureCondition;
    // Results may be absent, so they are tested before the rating is read; without them the level
    // counts as finished but not perfect.
    const bool isPerfect = m_gameState->results && m_gameState->results->starRating == 3;
    // Three stars pass both flags, so lessons waiting for either one are marked. With two stars,
    // those that wait only for WhenLevelFinishedWithThreeStars stay open.
    MarkTutorialToNeverBeShownAgainUnderCondition(isPerfect ? WhenLevelFinished | WhenLevelFinishedWithThreeStars : WhenLevelFinished);
}

bool TutorialManager::CanShowPremiumPinataTutorial() const
{
    // All three must hold: this lesson has not been given, the player knows the first piñata, and
    // the premium one is unlocked. Once SetPremiumPinataTutorialShown has stored 1,
    // AnnouncePremiumPinata adds no more messages.
    return m_userPrefs->GetInt(PREMIUM_PINATA_KEY) != 1 && m_userPrefs->GetInt(PINATA_KEY) == 1
        && m_featureUnlocks->HasUnlockedFeature(UnlockableFeature::Pinata_Premium);
}

void TutorialManager::SetPremiumPinataTutorialShown() { m_userPrefs->SetInt(PREMIUM_PINATA_KEY, 1); }

// The message leads to the piñatas, where the lesson waits.
void TutorialManager::AnnouncePremiumPinata()
{
    // Checked again at each NewPlayerStateReceived, so the message is requested anew for as long
    // as the lesson is outstanding.
    if (CanShowPremiumPinataTutorial())
        m_mailbox->AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_FEATURE, "Pinata_Premium", 1, MessageImportance::Mandatory);
}

int TutorialManager::GetFunnelTutorialStep() const { return m_userPrefs->GetInt(FUNNEL_STEP_KEY); }
void TutorialManager::SetFunnelTutorialStep(int step) { m_userPrefs->SetInt(FUNNEL_STEP_KEY, step); }

bool TutorialManager::GetStarPinataEarnedShown() const { return m_userPrefs->GetInt(STAR_PINATA_KEY) == 1; }
// The bool is stored as 1 or 0, which fits the comparison with 1 in the getter.
void TutorialManager::SetStarPinataEarnedShown(bool isShown) { m_userPrefs->SetInt(STAR_PINATA_KEY, isShown); }

bool TutorialManager::IsFreeSelectionTutorialShown() const { return m_userPrefs->GetInt(FREE_SELECTION_KEY) == 1; }
void TutorialManager::SetFreeSelectionTutorialShown(bool isShown) { m_userPrefs->SetInt(FREE_SELECTION_KEY, isShown); }

bool TutorialManager::IsCharacterTutorialShown(CharacterType character, CharacterTutorial tutorial) const
{
    // Both lessons of a character share one integer, with a bit for each. If 2 is stored, Charged
    // has been shown, while Charging gives 2 & 1 = 0 and has not.
    return (m_userPrefs->GetInt(GetCharacterKey(character)) & static_cast<int>(tutorial)) != 0;
}

void TutorialManager::SetCharacterTutorialShown(CharacterType character, CharacterTutorial tutorial)
{
    const std::string key = GetCharacterKey(character);
    // Reads the old value first to keep the bit of the other lesson: 1 | 2 gives 3. Storing the
    // new bit alone would forget what was taught before.
    m_userPrefs->SetInt(key, m_userPrefs->GetInt(key) | static_cast<int>(tutorial));
}

}
