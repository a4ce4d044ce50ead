#pragma once
#include "tools/menu/DebugPage.h"

namespace zarn {

class LevelManager;
enum class PowerUp;

// What can be done to the level that is played.
class LevelCheats : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

    void CheatAddScore(int scoreChange);
    // At least three turns always stay.
    void CheatConsumeTurns(int count);
    // Takes away the ten lowest rows on the screen, and everything below them.
    void CheatClearCurrentScreen();
    void CheatFullBoosterCharge();

private:
    void OnCreated() override;

    void DrawLevelJumps(DebugControls& controls);
    void DrawPowerUps(DebugControls& controls);
    void CheatAddPowerUp(PowerUp powerUp);
    void SetAimingAssistance(bool isEnabled);
    void TestTutorial();
    engine::Routine CoChargeLeftOnceMore();
    // None, with a warning, while no level is played.
    LevelManager* FindLevel() const;

    bool m_isAimingAssisted = true;
};

}
