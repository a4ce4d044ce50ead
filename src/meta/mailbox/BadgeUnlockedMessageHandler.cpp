/*
 * Shows a popup for an unlocked badge and, if it is the first one, a tutorial after it.
 * HandleMessage parses the content, decides whether the tutorial is due and awaits the popups in
 * turn. The tutorial's callback starts the flight of the badge item on the runtime's routines, so
 * it runs apart from the message.
 */
#include "meta/mailbox/BadgeUnlockedMessageHandler.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTree.h"
#include "meta/badges/BadgeManager.h"
#include "meta/mailbox/MessageScreens.h"
#include "services/player/GameProgress.h"
#include <algorithm>
#include <cmath>

using namespace engine;

namespace zarn {

Routine BadgeUnlockedMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    const std::optional<AchievementType> type = ParseContent<AchievementType>(*message);
    if (!type)
        co_return;
    const bool isFirst = IsFirstBadge();
    // Checked before the announcement: if the tutorial screen were found missing only afterwards,
    // the message would stay in the mailbox and the announcement would be shown again next time.
    if (isFirst)
        RequireScreen(BadgeUnlockTutorialScreen());
    Routine announcement = WaitForFeatureUnlockPopup(*type);
    co_await announcement;
    if (!isFirst)
        co_return;
    Routine explanation = WaitForKavusMessage(*type);
    co_await explanation;
}

bool BadgeUnlockedMessageHandler::IsFirstBadge() const
{
    // The comparison is strict: at 6, a badge with unlockLevel 5 counts and one with 6 does not.
    // With two or more, the explanation is no longer due.
    const int nextLevel = m_services.Get<GameProgress>().GetHighestSagaLevelNumberReached();
    return std::ranges::count_if(m_services.Get<BadgeManager>().GetConfig().GetAllBadges(), [&](const Badge* badge) {
        return badge->unlockLevel < nextLevel;
    }) == 1;
}

Routine BadgeUnlockedMessageHandler::WaitForFeatureUnlockPopup(AchievementType achievementType)
{
    return WaitPopup(UnlockFeatureScreen{.achievementType = achievementType});
}

Routine BadgeUnlockedMessageHandler::WaitForKavusMessage(AchievementType achievementType)
{
    const auto& badges = m_services.Get<BadgeManager>();
    Routine explanation = WaitPopup(
        BadgeUnlockTutorialScreen{.badgeViewData = {badges.GetConfig().FindBadge(achievementType), badges.GetBadgeState(achievementType), true},
            // The next message does not wait for the flight.
            .onBadgeItemDetached
            = {*this, [](SceneObject& item, Vec2 target) { item.GetTree().GetRuntime().GetRoutines().Begin(AnimateBadgeItem(&item, target)); }}});
    co_await explanation;
    co_await NextFrame();
}

// First it swings back a little, then it is drawn to the target faster and faster, and vanishes there after about a second.
Routine BadgeUnlockedMessageHandler::AnimateBadgeItem(Ref<SceneObject> item, Vec2 target)
{
    const Vec2 way = target - item->GetWorldPosition();
    const Vec2 scale = item->GetScale();
    // With these factors, the share of the way covered after t seconds is about 2t² - t: -0.125 at
    // 0.25 s, when the item has grown to about 1.19 times its scale, and 1 at 1 s.
    const Vec2 acceleration = way * 4;
    Vec2 velocity = way * -1;
    // If the item starts at the target, the dot product is zero and the loop does not run, so
    // nothing is divided by a zero length.
    Vec2 distance = way;
    // A long frame may carry it past the target.
    for (float timeLeft = 2; item && timeLeft > 0 && Dot(distance, way) > 0 && distance.GetSquaredLength() > 0.1F;) {
        const float delta = item->GetTree().GetRuntime().GetClock().GetDelta();
        velocity = velocity + acceleration * delta;
        item->SetWorldPosition(item->GetWorldPosition() + velocity * delta);
        distance = target - item->GetWorldPosition();
        item->SetScale(scale * std::pow(distance.GetLength() / way.GetLength(), 1.5F));
        timeLeft -= delta;
        co_await NextFrame();
    }
    if (item)
        item->Destroy();
}

}
