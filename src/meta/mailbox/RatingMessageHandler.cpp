/*
 * Handles the request for a rating according to the platform given at construction. On Android and
 * in the default case a popup asks the player, and its callback passes the answer to RatingPrompt;
 * on iOS there is no popup to wait for.
 */
#include "meta/mailbox/RatingMessageHandler.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "meta/mailbox/MessageScreens.h"
#include "services/IServiceScreens.h"
#include "services/config/GameConfig.h"
#include "services/player/RatingPrompt.h"

using namespace engine;

namespace zarn {

RatingMessageHandler::RatingMessageHandler(Container& services, Platform platform)
    : MessageHandler(services)
    , m_platform(platform)
{
}

Routine RatingMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message>)
{
    switch (m_platform) {
    case Platform::Ios:
        IosPromptV1();
        return {};
    case Platform::Android:
        return AndroidPrompt();
    default:
        return EditorPrompt();
    }
}

void RatingMessageHandler::IosPromptV1()
{
    LogInfo("[RatingPrompt] Opening iOS Rating Prompt");
    m_services.Get<RatingPrompt>().SetRatingPromptShown(true);
}

Routine RatingMessageHandler::AndroidPrompt()
{
    LogInfo("[RatingPrompt] Opening Android Rating Prompt");
    return ShowRateUsPopup([this](bool wantsToRate) {
        // Closing the popup passes false, so here the value tells whether the player agreed, not
        // whether the popup appeared.
        m_services.Get<RatingPrompt>().SetRatingPromptShown(wantsToRate);
        if (wantsToRate)
            GetScreens().Show(StorePageScreen{.address = m_services.Get<GameConfig>().GetUrl()});
    });
}

Routine RatingMessageHandler::EditorPrompt()
{
    LogInfo("[RatingPrompt] Opening Editor Rating Prompt");
    return ShowRateUsPopup([this](bool wantsToRate) { m_services.Get<RatingPrompt>().SetRatingPromptShown(wantsToRate); });
}

Routine RatingMessageHandler::ShowRateUsPopup(std::function<void(bool)> callback)
{
    // Without a screen, WaitPopup throws before the callback can run, so RatingPrompt is left as
    // it was and the message waits.
    return WaitPopup(RateUsScreen{.rateAction = {*this, std::move(callback)}});
}

}
