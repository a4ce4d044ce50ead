/*
 * Creates a message handler by looking its id up in a fixed table of ids and creation functions. A
 * new kind of message needs a row here, and its id in MailboxConsumer::Initialize to be registered
 * there.
 */
#include "meta/mailbox/MessageHandlerFactory.h"
#include "meta/events/EventMessageHandlers.h"
#include "meta/gacha/PinataMessageHandler.h"
#include "meta/mailbox/BadgeUnlockedMessageHandler.h"
#include "meta/mailbox/FacebookMessageHandler.h"
#include "meta/mailbox/FeatureMessageHandler.h"
#include "meta/mailbox/RatingMessageHandler.h"
#include "meta/mailbox/TutorialMessageHandlers.h"
#include "meta/offers/OfferMessageHandler.h"
#include <stdexcept>

namespace zarn {

namespace {

// Gives the different constructors one function type, so that they fit in the table. A handler
// must be constructible from the container alone.
template <class Handler> std::unique_ptr<MessageHandler> Make(engine::Container& services) { return std::make_unique<Handler>(services); }

struct HandlerRow {
    std::string_view id;
    std::unique_ptr<MessageHandler> (*make)(engine::Container& services);
};

constexpr HandlerRow HANDLERS[] = {
    {Mailbox::ID_SPECIAL_OFFER, Make<OfferMessageHandler>},
    {Mailbox::ID_FEATURE, Make<FeatureMessageHandler>},
    {Mailbox::ID_LEVEL_TUTORIAL_COMPLETE, Make<LevelTutorialCompleteMessageHandler>},
    {Mailbox::ID_BADGE_UNLOCK, Make<BadgeUnlockedMessageHandler>},
    {Mailbox::ID_FACEBOOK_CONNECT_SUGGESTION, Make<FacebookMessageHandler>},
    {Mailbox::ID_END_OF_CONTENT, Make<EOCMessageHandler>},
    {Mailbox::ID_WIN_STREAK, Make<WinStreakMessageHandler>},
    {Mailbox::ID_STAR_TOURNAMENT, Make<StarTournamentMessageHandler>},
    {Mailbox::ID_TUTORIAL, Make<TutorialMessageHandler>},
    {Mailbox::ID_PINATA, Make<PinataMessageHandler>},
    {Mailbox::ID_RATING_PROMPT, Make<RatingMessageHandler>},
};

}

std::unique_ptr<MessageHandler> MessageHandlerFactoryImplementation::Create(std::string_view id)
{
    // Compares the texts, not the pointers, so an id built at run time is found too.
    for (const HandlerRow& row : HANDLERS)
        if (row.id == id)
            return row.make(m_services);
    // MailboxConsumer::Initialize does not catch this, so an id without a row keeps it from
    // finishing.
    throw std::invalid_argument("no handler for the message '" + std::string(id) + "'");
}

}
