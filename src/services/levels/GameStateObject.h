#pragma once
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "foundation/definitions/CharacterType.h"
#include "foundation/definitions/PowerUp.h"
#include "puzzle/config/ObjectiveTypes.h"
#include "puzzle/level/Stars.h"
#include "services/levels/LevelPlace.h"
#include <optional>
#include <string>
#include <vector>

namespace zarn {

class CharacterConfig;
class LevelManager;
enum class AchievementType;
enum class UnlockableFeature;

// What the map tells a level, and what the level tells the map: which level is played by whom, and how it ended.
struct GameStateObject {
    struct LevelResults {
        std::vector<UnlockableFeature> featuresUnlockedAfterLevel = {};
        std::vector<AchievementType> badgeTypesUnlockedAfterLevel = {};
        std::vector<std::string> tutorialsCompleted = {};
        // Won for the first time.
        bool didLevelUp = false;
        int score = 0;
        int starRating = 0;
        int coinsGained = 0;
        int xpGained = 0;
        engine::UtcTime levelEndTime = {};
        // It had been won before this time.
        bool levelPlayedBefore = false;
    };

    // The shooter and the opponent, as strong as the player has made them. Either may be missing.
    const CharacterConfig* leftCharacter = nullptr;
    int leftCharacterLevel = 0;
    const CharacterConfig* rightCharacter = nullptr;
    int rightCharacterLevel = 0;

    // Chosen before the level; each is gone once it has taken effect.
    std::vector<PowerUp> selectedPrelevelPowerups = {};
    // For watching an advertisement.
    PowerUp adPowerUp = PowerUp::None;

    // Which scenery; -1 for none.
    int themeIndex = 0;
    std::string levelSequenceName = {};
    // From 1; 0 in levels of an event.
    int chapterNumber = 0;
    int levelNumberInChapter = 0;
    // In the whole saga, or in the event.
    int levelSequenceNumber = 0;
    LevelObjectiveType levelObjectiveType = LevelObjectiveType::None;
    // None until the level is loaded.
    std::optional<Stars> stars = {};
    int currentStarsOrTrophiesThisLevel = 0;
    // Of the level that ended last; none from when the next one is prepared.
    std::optional<LevelResults> results = {};
    engine::UtcTime levelStartTime = {};

    // Not one that a test scene shows.
    bool isRealGame = false;
    bool isSagaLevel = true;
    // Empty in levels of the saga.
    std::string eventId = {};
    // Takes the place of the player's win streak; 0 for none.
    int cheatWinStreakLevel = 0;
    // For tools that photograph levels: nothing covers a level when it begins, or when it ends.
    bool screenShotSequenceActive = false;
    bool skipLevelEndPopups = false;
    // The player cannot aim meanwhile.
    bool isDebugMenuOpen = false;

    // The level that is being played.
    engine::Ref<LevelManager> levelManager = {};

    // "3-12", as purchases in a level are written down; "0-0" in an event.
    std::string GetChapterAndLevel() const { return LevelPlace{chapterNumber, levelNumberInChapter}.ToString(); }
    bool IsPrelevelPowerUpSelected(PowerUp powerUp) const;
    void SetPrelevelPowerUpSelectedStatus(PowerUp powerUp, bool selected);
    // 0, with a warning, for one who does not play.
    int GetCharacterLevel(CharacterType type) const;
};

}
