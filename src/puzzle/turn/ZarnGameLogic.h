#pragma once
#include "foundation/definitions/CharacterLevel.h"
#include "foundation/definitions/CharacterType.h"
#include "puzzle/boosters/ChargingBoosterConfig.h"
#include "puzzle/turn/GameLogic.h"

namespace zarn {

class LevelObjective;
class ScrollLockProgress;
struct GameData;

// Who plays along in a level, and how strong they are in it.
struct LevelCharacters {
    struct Character {
        CharacterType type = CharacterType::None;
        ChargingBoosterConfig boosterConfig = {};
    };

    // The one who shoots.
    Character left = {};
    Character right = {};
    // As the player owns him: his bubbles may come up without him.
    CharacterLevel tolk = {};
};

// The game's own rules on top of the turns: its goals, locks, characters and aim.
class ZarnGameLogic : public GameLogic {
public:
    enum class GameMode { CollectGoals = 0, Infinite = 1 };

    // The data lasts as long as the level.
    ZarnGameLogic(const Level& level, const GameData& gameData, const LevelCharacters& characters, const Surroundings& surroundings,
        GameMode mode = GameMode::CollectGoals);
    ~ZarnGameLogic() override;

    // The rules are the same in each.
    GameMode GetMode() const { return m_mode; }
    // Things to pop, to free or to open; none in a level that asks for points.
    int GetMinGoalsRequiredToPass() const { return m_minGoalsRequiredToPass; }
    const LevelCharacters& GetCharacters() const { return m_characters; }
    // Begins both charges anew, from what the characters can do now.
    void SetCharacters(const LevelCharacters& characters);
    // Vorrik lends other Grobs' boosters. The old one is gone with its charge.
    void SetGrobBooster(CharacterType grob, const ChargingBoosterConfig& config);

protected:
    void ConvertGoalSpawners() override;
    void SetupBoosters() override;
    void SetupScrollLocks() override;
    std::unique_ptr<LevelWinCondition> SetupLevelWinCondition() override;

private:
    std::unique_ptr<LevelObjective> MakeObjective();

    const GameData& m_gameData;
    LevelCharacters m_characters;
    GameMode m_mode;
    int m_minGoalsRequiredToPass = 0;
    std::vector<std::unique_ptr<ScrollLockProgress>> m_scrollLockProgress;
};

}
