#pragma once
#include "engine/core/Geometry.h"
#include "meta/badges/AchievementType.h"
#include "meta/mailbox/MessageHandler.h"

namespace engine {
class SceneObject;
}

namespace zarn {

// Announces a badge that has opened; the content is its name. With the very first one, Kavu explains what badges are, and it flies to the
// player's profile.
class BadgeUnlockedMessageHandler : public MessageHandler {
public:
    using MessageHandler::MessageHandler;
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override;

private:
    engine::Routine WaitForFeatureUnlockPopup(AchievementType achievementType);
    engine::Routine WaitForKavusMessage(AchievementType achievementType);
    static engine::Routine AnimateBadgeItem(engine::Ref<engine::SceneObject> item, engine::Vec2 target);
    bool IsFirstBadge() const;
};

}
