#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/Service.h"
#include "foundation/definitions/CharacterType.h"
#include "meta/tutorials/ITutorialManager.h"
#include "services/config/TutorialConfig.h"
#include <string>
#include <vector>

namespace engine {
class Container;
}

namespace zarn {

class FeatureUnlockConfig;
class IUserPrefs;
class Mailbox;
class RemoteAppConfig;
struct GameStateObject;
struct RemoteAppConfigData;

// The two lessons about a character: how its power charges, and what to do with it then.
enum class CharacterTutorial { Charging = 1, Charged = 2 };

// Chooses the lessons of each level, and remembers what the player was taught. This one shows nothing: the lessons are screens, and
// level/lessons has the manager that opens them.
class TutorialManager : public engine::Service, public ITutorialManager {
public:
    TutorialManager(engine::Runtime& runtime, const RemoteAppConfigData& shipped);
    void Inject(engine::Container& services);
    void Initialize();
    void LoadConfig(const RemoteAppConfig& remoteAppConfig);

    const TutorialConfig& GetConfig() const { return m_config; }
    bool AreTutorialsEnabled() const;
    // Of the level that was prepared.
    std::vector<std::string> GetCurrentLevelTutorialIds();
    TutorialGift GetTutorialGift(std::string_view tutorialId) const override;

    // On the screen before a level. The power-up that the lesson gives away, if there is one.
    virtual PowerUp ShowPreLevelPopupIfNeeded() { return PowerUp::None; }
    // The lessons of a level, one after the other, before its first shot.
    virtual engine::Routine CoShowLevelTutorials() { return {}; }
    // The lesson about a character, which a charged booster brings up.
    virtual bool IsCharacterTutorialOpen() const { return false; }

    // The last step of the first levels that statistics have heard of.
    int GetFunnelTutorialStep() const;
    void SetFunnelTutorialStep(int step);
    bool GetStarPinataEarnedShown() const override;
    void SetStarPinataEarnedShown(bool isShown) override;
    bool IsFreeSelectionTutorialShown() const;
    void SetFreeSelectionTutorialShown(bool isShown);
    bool IsCharacterTutorialShown(CharacterType character, CharacterTutorial tutorial) const;
    void SetCharacterTutorialShown(CharacterType character, CharacterTutorial tutorial);

protected:
    // In the order in which they come. They stay the same while the level is played, whatever configuration arrives.
    std::vector<LevelTutorialConfig> GetCurrentLevelTutorials();
    bool LevelTutorialShown(const LevelTutorialConfig& tutorial) const;
    void OnTutorialSeen(const LevelTutorialConfig& tutorial);

    // The one that the player can pay with gems.
    bool CanShowPremiumPinataTutorial() const;
    void SetPremiumPinataTutorialShown();

    const FeatureUnlockConfig& GetFeatureUnlocks() const { return *m_featureUnlocks; }
    const GameStateObject& GetGameState() const { return *m_gameState; }

private:
    bool BelongsToLevel(const LevelTutorialConfig& tutorial) const;
    void MarkTutorialToNeverBeShownAgainUnderCondition(SkipTutorialInTheFutureCondition condition);
    void OnLevelCompleted();
    void AnnouncePremiumPinata();

    IUserPrefs* m_userPrefs = nullptr;
    const FeatureUnlockConfig* m_featureUnlocks = nullptr;
    const GameStateObject* m_gameState = nullptr;
    Mailbox* m_mailbox = nullptr;
    TutorialConfig m_config;
    int m_cachedLevel = 0;
    std::vector<LevelTutorialConfig> m_cachedTutorials;
};

}
