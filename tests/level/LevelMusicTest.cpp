#include "audio/music/TavrelForZarn.h"
#include "engine/core/Log.h"
#include "screens/gifts/PopupPinata.h"
#include "tests/level/LevelSceneTest.h"

using namespace engine;

namespace zarn {
namespace {

// In a chapter that is played by night.
class LevelMusicTest : public LevelSceneTest {
protected:
    LevelMusicTest()
        : LevelSceneTest(41)
    {
    }
};

TEST_F(LevelMusicTest, BelongsToTheSceneryAndToThePinata)
{
    const LogCapture log;
    StepUntil([&] { return log.Has(LogLevel::Debug, "tlv_night_layer_melo_pt0"); });
    EXPECT_FALSE(log.Has(LogLevel::Debug, "tlv_day"));

    const TavrelForZarn& music = *stage.GetTree().GetRoot().GetInChildren<TavrelForZarn>();
    const std::string inLevel = music.GetLayerAdaptation();
    Popup& pinata = services.Get<PopupManager>().GetPopup<PopupPinata>();
    pinata.DebugOpen();
    StepUntil([&] { return pinata.IsOpened(); });
    EXPECT_EQ(music.GetLayerAdaptation(), "pinata");
    pinata.Close();
    StepUntil([&] { return music.GetLayerAdaptation() == inLevel; });
}

}
}
