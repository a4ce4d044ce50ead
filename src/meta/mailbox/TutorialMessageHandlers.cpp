/*
 * Turns tutorial messages from the mailbox into popups and hands back a routine that lasts as long
 * as the explanation does. One handler offers the gift that belongs to a finished level tutorial,
 * the other picks an explanation by the message's content. An empty routine means that there is
 * nothing to show.
 */
#include "meta/mailbox/TutorialMessageHandlers.h"
#include "engine/scene/Container.h"
#include "meta/mailbox/MessageScreens.h"

using namespace engine;

namespace zarn {

Routine LevelTutorialCompleteMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    const TutorialGift gift = m_services.Get<ITutorialManager>().GetTutorialGift(message->content.value_or(std::string()));
    if (gift.powerUp == PowerUp::None || gift.amount <= 0)
        return {};
    // Whoever quits while they still fly does not get them twice.
    return WaitPopup(PowerUpGiftScreen{.gift = gift, .onClaimed = {*this, [this, message] { m_services.Get<Mailbox>().MarkMessageRead(*message); }}});
}

Routine TutorialMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    if (message->content == "star_pinata")
        return CoExplainStarPinata();
    if (message->content == CHARACTER_UPGRADE)
        return CoExplainCharacters(std::move(message));
    LogNotHandled(*message);
    return {};
}

Routine TutorialMessageHandler::CoExplainStarPinata()
{
    auto& tutorials = m_services.Get<ITutorialManager>();
    if (tutorials.GetStarPinataEarnedShown())
        co_return;
    // The flag is set after the popup has ended, so an explanation that is cut short comes again.
    Routine explanation = WaitPopup(StarPinataInfoScreen());
    co_await explanation;
    tutorials.SetStarPinataEarnedShown(true);
}

Routine TutorialMessageHandler::CoExplainCharacters(std::shared_ptr<const Mailbox::Message> message)
{
    Routine lesson = WaitPopup(CharacterUpgradeTutorialScreen{.message = message});
    co_await lesson;
    // The parameter keeps the message alive in this coroutine, so the plain pointer stays valid
    // while it waits. Closing the popup is not enough: the routine ends when the message is
    // disposed.
    const Mailbox::Message* waiting = message.get();
    co_await Until([waiting] { return waiting->IsDisposed(); });
}

}
