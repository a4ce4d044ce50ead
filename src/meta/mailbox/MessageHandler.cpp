/*
 * Gives the handlers a shared way to show a screen: WaitPopup has RequireScreen check that it can
 * be opened, then returns the routine that shows it.
 */
#include "meta/mailbox/MessageHandler.h"
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include "engine/scene/Container.h"
#include "services/IServiceScreens.h"

namespace zarn {

IServiceScreens& MessageHandler::GetScreens() const { return m_services.Get<IServiceScreens>(); }

engine::Routine MessageHandler::WaitPopup(std::any screen) const
{
    // This is not a coroutine, so a missing screen throws at once, before the caller has anything
    // to await.
    RequireScreen(screen);
    return GetScreens().CoShow(std::move(screen));
}

void MessageHandler::RequireScreen(const std::any& screen) const
{
    if (!GetScreens().CanOpen(screen))
        throw MissingScreen("there is no screen for a " + engine::GetTypeName(screen.type()));
}

void MessageHandler::LogNotHandled(const Mailbox::Message& message)
{
    engine::LogWarning("Message was not handled, message:\n" + message.ToString());
}

}
