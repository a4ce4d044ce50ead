#pragma once
#include "services/levels/LevelPlace.h"
#include "tools/menu/DebugPage.h"
#include <cstddef>
#include <optional>
#include <string>
#include <vector>

namespace zarn {

class CharacterConfig;
class IChapterDatabase;

// What can be changed on the map: the player's place in the saga, results, characters and offers. Some of it begins the game anew, so that
// everybody reads the changed data again.
class MapCheats : public DebugPage {
public:
    void Draw(DebugControls& controls) override;
    void Refresh() override;

    void GiveTokensToAllCharacters(int amount);
    // The player has won the saga up to this level, and learns on the map what it opens.
    void CheatSetPlayerLevelTo(int chapter, int level);
    // Wins all levels from the one to the other.
    void CheatScores(LevelPlace from, LevelPlace to, int score);

private:
    // The rows of one side: who plays there, and how strong.
    struct Side {
        const char* label;
        const std::vector<const CharacterConfig*>& characters;
        std::string active;
        void (MapCheats::*choose)(const std::string& charId);
    };

    void DrawPinataTimer(DebugControls& controls);
    void DrawTokens(DebugControls& controls);
    void DrawSagaProgression(DebugControls& controls);
    void DrawScores(DebugControls& controls);
    void DrawScoresEnd(DebugControls& controls, const char* label, LevelPlace& place, LevelPlace& other, bool isStart);
    void DrawActiveCharacters(DebugControls& controls);
    void DrawSide(DebugControls& controls, const Side& side);
    void ChooseLeft(const std::string& charId);
    void ChooseRight(const std::string& charId);

    void BoundSagaProgression(LevelPlace& place) const;
    // Without the usual transition.
    void GoToStartScreen();
    const IChapterDatabase& GetChapters() const;

    std::size_t m_currentCharacterForTokens = 0;
    LevelPlace m_current;
    std::size_t m_curScoreCheatAlternative = 0;
    LevelPlace m_from;
    // Until it is drawn, the player's place is not known.
    std::optional<LevelPlace> m_to;
};

}
