#pragma once
#include "engine/core/Signal.h"
#include "engine/core/SignalHub.h"
#include "foundation/GameRandom.h"
#include "puzzle/turn/HeadlessGridView.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include <vector>

namespace zarn {

class ShotPathResultCollection;

// A level on the game's own rules, with what a phone adds to them: the bubbles in the catapult, and how much of the board is in sight.
class HeadlessLevel {
public:
    // The data lasts as long as the level. The same seed brings the same bubbles.
    HeadlessLevel(const Level& level, const GameData& gameData, const LevelCharacters& characters, int seed);

    ZarnGameLogic& GetLogic() { return m_logic; }
    // Nothing is left but what was shot.
    bool IsEmpty() const;
    // The lowest row in sight.
    int GetBottomRow() const;
    // The two bubbles in the catapult, one for the last turn, or the Tirlo's shot when it is charged.
    std::vector<TileObjectType> GetShots();

    // The angle counts from straight up, in degrees. Good until the next one.
    const ShotPathResultCollection& Aim(TileObjectType shot, float angle);
    // Where it was aimed last.
    void Shoot(TileObjectType shot);
    // Calls the Grob, if he is charged and finds something to do.
    void CallGrob();

private:
    void FinishTurn();
    void LoadCatapult();
    void ShowBoard();

    GameRandom m_random;
    engine::SignalHub m_signals;
    HeadlessGridView m_view;
    ZarnGameLogic m_logic;
    engine::Vec2 m_catapult;
    std::vector<TileObjectType> m_bubbles;
    // Kaldo strengthens so many of the next bubbles.
    int m_boostedBubbles = 0;
    engine::Connection m_boosting;
};

}
