/*
 * Turns a message that names a feature into what the player sees: a popup, a tutorial, the premium
 * piñata offers or nothing. HandleMessage only picks the routine; its caller awaits it and then
 * treats the message as read.
 */
#include "meta/mailbox/FeatureMessageHandler.h"
#include "engine/scene/Container.h"
#include "meta/mailbox/MessageScreens.h"
#include "services/IServiceScreens.h"

using namespace engine;

namespace zarn {

Routine FeatureMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    const std::optional<UnlockableFeature> feature = ParseContent<UnlockableFeature>(*message);
    // ParseContent has logged it already; ending normally lets the consumer drop the message
    // instead of meeting it again.
    if (!feature)
        return {};
    switch (*feature) {
    case UnlockableFeature::Pinata_Premium:
        return CoLeadToPremiumPinata(std::move(message));
    case UnlockableFeature::ChapterMenu:
        return WaitPopup(ChapterNaviTutorialScreen());
    // These speak for themselves.
    case UnlockableFeature::FreeCharacterSelection:
    case UnlockableFeature::Event_StarTournament:
    case UnlockableFeature::Win_Streak:
    case UnlockableFeature::RetryWithAdPowerUp:
    case UnlockableFeature::InstantCharge:
        return {};
    default:
        return WaitForFeatureUnlockPopup(*feature);
    }
}

Routine FeatureMessageHandler::WaitForFeatureUnlockPopup(UnlockableFeature feature) { return WaitPopup(UnlockFeatureScreen{.feature = feature}); }

Routine FeatureMessageHandler::CoLeadToPremiumPinata(std::shared_ptr<const Mailbox::Message> message)
{
    // If this screen is missing, the exception leaves before the message is marked read, so it
    // stays. After a normal end the consumer marks it read a second time, which finds nothing to
    // remove.
    Routine announcement = WaitForFeatureUnlockPopup(UnlockableFeature::Pinata_Premium);
    co_await announcement;
    // The player may stay there as long as they like, or leave the game from there.
    m_services.Get<Mailbox>().MarkMessageRead(*message);
    GetScreens().Show(PinataOffersScreen());
    co_await NextFrame();
}

}
