/*
 * Turns two kinds of mailbox message into a popup or a tooltip, checking first that the player
 * still has the free piñata or enough stars, since a message may outlive its occasion.
 */
#include "meta/gacha/PinataMessageHandler.h"
#include "engine/scene/Container.h"
#include "meta/gacha/GachaManager.h"
#include "services/IServiceScreens.h"
#include "services/NetworkManager.h"
#include "services/player/GameProgress.h"

using namespace engine;

namespace zarn {

Routine PinataMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    if (message->content == "free_pinata")
        return CoTellOfFreePinata();
    if (message->content == "star_pinata")
        return CoOpenStarPinata();
    // Other contents give an empty routine, so there is nothing to wait for.
    return {};
}

Routine PinataMessageHandler::CoTellOfFreePinata()
{
    if (!m_services.Get<GachaManager>().HasFreeGacha())
        co_return;
    // Without a network the tooltip is shown and the routine ends at once; otherwise it lasts as
    // long as the popup.
    if (!m_services.Get<NetworkManager>().IsOnline()) {
        GetScreens().Show(PinataTooltipScreen());
        co_return;
    }
    Routine info = WaitPopup(FreePinataInfoScreen());
    co_await info;
}

Routine PinataMessageHandler::CoOpenStarPinata()
{
    auto& gachaManager = m_services.Get<GachaManager>();
    auto& progress = m_services.Get<GameProgress>();
    if (!progress.GetCurrentStarPinataState().HasEnoughStarsForClaiming(progress.GetTotalStarsCollected()))
        co_return;
    // The stars are spent when the gifts are drawn, so a game that ends in between neither takes them nor gives twice.
    const PinataScreen screen{gachaManager.GetConfig().GetData().starPinata, {*this, [&gachaManager] { gachaManager.ClaimStarPinata(); }}};
    // Waiting keeps this routine going until the popup's own routine is done.
    Routine pinata = WaitPopup(screen);
    co_await pinata;
}

}
