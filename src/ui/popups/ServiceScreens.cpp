/*
 * Looks up the opener by the type of the record inside the std::any, and ties the caller's
 * callback to the closing of the popup it returns.
 */
#include "ui/popups/ServiceScreens.h"
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include "engine/scene/Container.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

void ServiceScreens::Show(std::any screen, Callback<> onClosed)
{
    // Without a popup, be it an unknown record or a registered place, there is no closing to wait
    // for.
    if (Popup* popup = Open(screen))
        popup->SubscribeOnExitClosing(std::move(onClosed));
    else
        onClosed();
}

Popup* ServiceScreens::Open(const std::any& screen)
{
    const auto opener = m_openers.find(screen.type());
    if (opener != m_openers.end())
        return opener->second(m_services->Get<PopupManager>(), screen);
    LogWarning("there is no screen for a " + GetTypeName(screen.type()));
    return nullptr;
}

}
