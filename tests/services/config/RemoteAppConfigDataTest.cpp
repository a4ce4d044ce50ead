/*
 * Checks that a section with unusable values is refused as a whole, with a warning, while a good
 * section in the same text is still taken.
 */
#include "services/config/RemoteAppConfigData.h"
#include "engine/core/Log.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(RemoteAppConfigData, RefusesASectionThatTheGameCouldNotLiveWith)
{
    const RemoteAppConfigData shipped = RemoteAppConfigData::Load(CONTENT_FOLDER + "/balance");
    // Each text spoils one section, for instance with a refill time of 0 or 2000000000 seconds, a
    // maxLevel of 3 with a single level listed, or an amount of -1.
    for (const std::string section : {
             R"("gameConfig": {"lives": {"refillTimeSeconds": 0}})",
             R"("gameConfig": {"lives": {"refillTimeSeconds": 2000000000}})",
             R"("gameConfig": {"lives": {"refillableMaxCount": 0}})",
             R"("gameConfig": {"data": {"extraTurnsTurnCount": 0}})",
             R"("gameConfig": {"winStreakRewards": [2, 3]})",
             R"("gachaConfig": {"starPinataInterval": 0})",
             R"("gachaConfig": {"freeGachaRegenerateTime": 30})",
             R"("gachaConfig": {"pinataMenuOffers": [{"cost": 5}]})",
             R"("playerProfileConfig": {"maxLevel": 3, "levels": [{"xpRequired": 100}]})",
             R"("playerProfileConfig": {"levels": [{"rewards": [{"type": "PowerUp", "id": "sledgehammer", "amount": 1}]}]})",
             R"("shopConfig": {"products": [{"bundleItems": [{"type": "HardCurrency", "amount": -1}]}]})",
         }) {
        // A new capture in each round, so that the warning about an earlier section cannot pass
        // for this one.
        const engine::LogCapture log;
        const RemoteAppConfigData read = RemoteAppConfigData::Parse("{" + section + R"(, "rewardConfig": {}})", *shipped.gameConfig);
        EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "A section is refused")) << section;
        // One check serves all the texts: whichever section was spoilt must be left out, and the
        // other three were not in the text.
        EXPECT_FALSE(read.gameConfig || read.gachaConfig || read.playerProfileConfig || read.shopConfig) << section;
        EXPECT_TRUE(read.rewardConfig) << "the others are taken";
    }
}

}
