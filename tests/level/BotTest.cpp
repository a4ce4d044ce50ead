#include "level/bot/Bot.h"
#include "engine/core/Log.h"
#include "level/carousel/CarouselLogic.h"
#include "puzzle/LevelSignals.h"
#include "tests/level/LevelSceneTest.h"
#include "tools/menu/BotPage.h"
#include "tools/menu/DebugUI.h"

using namespace engine;

namespace zarn {
namespace {

class BotTest : public LevelSceneTest {
protected:
    template <class Signal, class... Arguments> void Dispatch(Arguments&&... arguments)
    {
        stage.GetRuntime().GetSignals().Get<Signal>().Dispatch(std::forward<Arguments>(arguments)...);
    }
    void StartBot(BotSetup setup = {})
    {
        setup.mode = BotMode::BiggestGroup;
        setup.moveLimit = 30;
        Dispatch<GameSignals::BotActive>(setup);
    }
    CarouselLogic& GetQueue() { return FindLevel()->GetGridInput().GetCarouselLogic(); }

    Bot& bot = services.Get<Bot>();
};

}

TEST_F(BotTest, StaysWithinTheSaga)
{
    StartBot({.startLevel = -9, .endLevel = 200});
    EXPECT_EQ(bot.GetSetup().startLevel, 1);
    EXPECT_EQ(bot.GetSetup().endLevel, services.Get<IChapterDatabase>().GetEndOfContentLevel());
}

TEST_F(BotTest, AThirdBubbleBelongsToSuperSwap)
{
    const auto countErrors = [this] {
        StartBot();
        bot.SetUpNewShot();
        return bot.GetCurrentLevelLog().errors.size();
    };
    GetQueue().PushShot(GetQueue().GetActiveShotType());
    EXPECT_EQ(countErrors(), 1U);
    Dispatch<GameSignals::AdditionalSlotPowerActive>();
    EXPECT_EQ(countErrors(), 0U);
}

TEST_F(BotTest, KeepsTheErrorsOfALostLevel)
{
    StartBot();
    GetQueue().PushShot(GetQueue().GetActiveShotType());
    bot.SetUpNewShot();
    Dispatch<GameSignals::CheatLoseLevel>();
    StepUntil([this] { return bot.GetLogCount() > 0; });
    const LogCapture log;
    bot.WriteFinalLogs();
    for (const char* line : {"Error Details: Third shot available", "Finished level without errors: False", "exit_screen: failed"})
        EXPECT_TRUE(log.Has(LogLevel::Info, line)) << line;
}

TEST_F(BotTest, BeginsALevelFromTheMap)
{
    services.Get<Scenes>().GoToMap();
    StepUntil([this] { return !FindLevel() && services.Get<Scenes>().IsSceneLoaded(Scenes::MAP); });
    services.Get<DebugUI>().GetObject().Get<BotPage>()->StartBot(BotMode::BiggestGroup);
    StepUntil([this] { return FindLevel() && FindLevel()->GetGridInput().IsReadyForInput(); });
    EXPECT_EQ(bot.GetCurrentLevelLog().data.at("Level number"), "1");
}

}
