#pragma once
#include "meta/badges/BadgeConfig.h"
#include "meta/events/Nicknames.h"
#include "meta/gacha/GachaConfig.h"
#include "meta/offers/OfferConfig.h"
#include "meta/quests/DailyQuestGenerationConfig.h"
#include "meta/shop/ShopConfig.h"
#include "services/config/GameConfig.h"
#include "services/config/TutorialConfig.h"
#include <memory>
#include <string>
#include <string_view>

namespace zarn {

// The configuration as one document: that of the backend, and that which comes with the game. A section that is missing or that makes no
// sense is none.
struct RemoteAppConfigData {
    std::shared_ptr<const GameConfigData> gameConfig = {};
    std::shared_ptr<const TutorialData> tutorialConfig = {};
    std::shared_ptr<const NicknamesData> nicknames = {};
    std::shared_ptr<const PlayerProfileData> playerProfileConfig = {};
    std::shared_ptr<const RewardConfigData> rewardConfig = {};
    std::shared_ptr<const GachaConfigData> gachaConfig = {};
    std::shared_ptr<const ShopConfigData> shopConfig = {};
    std::shared_ptr<const OfferConfigData> targetedOfferConfig = {};
    std::shared_ptr<const QuestData> dailyQuestConfig = {};
    std::shared_ptr<const BadgeConfigData> badgeConfig = {};

    // Each section stands in a file of its own. Throws when one is missing or bad.
    static RemoteAppConfigData Load(const std::string& folder);
    // Reads what the backend serves, on top of the rules that came with the game. Throws when the text is no document at all.
    static RemoteAppConfigData Parse(std::string_view json, const GameConfigData& shippedGameConfig);
};

}
