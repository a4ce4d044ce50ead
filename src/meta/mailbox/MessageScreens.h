#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Geometry.h"
#include "foundation/definitions/UnlockableFeature.h"
#include "meta/badges/BadgeViewData.h"
#include "meta/mailbox/Mailbox.h"
#include "meta/tutorials/ITutorialManager.h"

namespace engine {
class SceneObject;
}

// What the messages of the mailbox show, through IServiceScreens.
namespace zarn {

// Announces a feature or, if it names one, a badge.
struct UnlockFeatureScreen {
    UnlockableFeature feature = UnlockableFeature::Undefined;
    AchievementType achievementType = AchievementType::None;
};

// Teaches how to move between the chapters.
struct ChapterNaviTutorialScreen { };

// The piñatas in the map's menu.
struct PinataOffersScreen { };

// Hands over power-ups. It counts as open until they have flown to their place.
struct PowerUpGiftScreen {
    TutorialGift gift = {};
    // As soon as they belong to the player.
    engine::Callback<> onClaimed = {};
};

// Explains the star piñata before the first one is opened.
struct StarPinataInfoScreen { };

// Suggests to connect the social network.
struct FacebookConnectScreen { };

// Kavu explains badges. As the screen goes, it leaves its badge behind and hands it over, with the place of the player's profile.
struct BadgeUnlockTutorialScreen {
    BadgeViewData badgeViewData = {};
    engine::Callback<engine::SceneObject&, engine::Vec2> onBadgeItemDetached = {};
};

// Leads the player to Kavu's page, and says how friends grow. The message leaves the mailbox at the end.
struct CharacterUpgradeTutorialScreen {
    std::shared_ptr<const Mailbox::Message> message = {};
};

// Asks for a rating. The answer comes once: true when the player wants to rate the game, false when the screen is closed.
struct RateUsScreen {
    engine::Callback<bool> rateAction = {};
};

// The game's page in the store, outside of the game.
struct StorePageScreen {
    std::string address = {};
};

}
