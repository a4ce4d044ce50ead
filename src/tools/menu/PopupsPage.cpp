/*
 * Lists the popup manager's screens as buttons; a click closes the menu first and then opens the
 * screen. The caption loses "Popup", but the callback keeps the full name for the lookup.
 */
#include "tools/menu/PopupsPage.h"
#include "tools/menu/DebugUI.h"
#include "ui/popups/PopupManager.h"
#include <boost/algorithm/string/erase.hpp>

using namespace engine;

namespace zarn {

void PopupsPage::Draw(DebugControls& controls)
{
    for (const std::string& screen : m_services->Get<PopupManager>().GetScreens())
        controls.Row().SimpleButton(boost::algorithm::erase_all_copy(screen, "Popup"), [this, screen] { OpenScreen(screen); });
}

void PopupsPage::OpenScreen(const std::string& screen)
{
    m_menu->SetOpen(false);
    m_services->Get<PopupManager>().GetPopup(screen).DebugOpen();
}

}
