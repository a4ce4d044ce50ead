/*
 * Gives each page its container and the menu on the same object.
 */
#include "tools/menu/DebugPage.h"
#include "tools/menu/DebugUI.h"

namespace zarn {

void DebugPage::Inject(engine::Container& container)
{
    m_services = &container;
    m_menu = GetObject().Get<DebugUI>();
}

}
