/*
 * Follows music and sounds through the debug log, where their names appear, and through the
 * music's layer adaptation. The first test goes from the level to the pinata popup and back; the
 * second fires one shot with six turns left and looks for the sounds along its way.
 */
#include "audio/music/TavrelForZarn.h"
#include "engine/core/Log.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/gifts/PopupPinata.h"
#include "tests/level/LevelSceneTest.h"

using namespace engine;

namespace zarn {
namespace {

// In a chapter that is played by night.
class LevelSoundTest : public LevelSceneTest {
protected:
    LevelSoundTest()
        : LevelSceneTest(41)
    {
    }
};

TEST_F(LevelSoundTest, MusicBelongsToTheSceneryAndToThePinata)
{
    const LogCapture log;
    StepUntil([&] { return log.Has(LogLevel::Debug, "tlv_night_layer_melo_pt0"); });
    EXPECT_FALSE(log.Has(LogLevel::Debug, "tlv_day"));

    const TavrelForZarn& music = *stage.GetTree().GetRoot().GetInChildren<TavrelForZarn>();
    // Remembered before the popup opens, so that the same value can be awaited after it closes.
    const std::string inLevel = music.GetLayerAdaptation();
    Popup& pinata = services.Get<PopupManager>().GetPopup<PopupPinata>();
    pinata.DebugOpen();
    StepUntil([&] { return pinata.IsOpened(); });
    EXPECT_EQ(music.GetLayerAdaptation(), "pinata");
    pinata.Close();
    StepUntil([&] { return music.GetLayerAdaptation() == inLevel; });
}

TEST_F(LevelSoundTest, AShotIsHeardOnItsWay)
{
    GridInput& input = FindLevel()->GetGridInput();
    LevelWinCondition& winCondition = FindLevel()->GetLogic().GetWinCondition();
    // With 20 turns left this adds -14, so six remain whatever the level grants, and the shot
    // leaves five.
    winCondition.AddExtraTurns(6 - winCondition.GetRemainingTurnCount());
    FindLevel()->UpdateMovesCount();
    stage.Step(Stage::FRAME);
    const LogCapture log;
    // Low against the wall.
    ASSERT_TRUE(input.Shoot(input.GetObject().GetWorldPosition() + Vec2{3, 1.5F}));
    StepUntil([&] { return input.IsReadyForInput() && winCondition.GetTurnsUsed() > 0; });
    for (const char* sound : {"catapult_shoot", "bubble_bounce", "bubble_pop", "low_moves"})
        EXPECT_TRUE(log.Has(LogLevel::Debug, sound)) << sound;
}

}
}
