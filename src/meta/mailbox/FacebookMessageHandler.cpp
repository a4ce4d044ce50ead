/*
 * Answers a message by showing the Facebook connect popup, whatever its content.
 */
#include "meta/mailbox/FacebookMessageHandler.h"
#include "meta/mailbox/MessageScreens.h"

namespace zarn {

engine::Routine FacebookMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message>) { return WaitPopup(FacebookConnectScreen()); }

}
