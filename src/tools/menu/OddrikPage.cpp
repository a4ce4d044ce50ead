/*
 * Starts and stops the automated player and lets one of its configurations be chosen; the choice
 * is only an index, handed over when the button toggles the automation.
 */
#include "tools/menu/OddrikPage.h"
#include "tools/automation/OddrikAutomationController.h"
#include "tools/menu/DebugControls.h"

using namespace engine;

namespace zarn {

void OddrikPage::Draw(DebugControls& controls)
{
    constexpr int COLUMNS = 2;
    auto& automation = m_services->Get<OddrikAutomationController>();
    const bool isActive = automation.IsOddrikActive();
    controls.Row()
        .SimpleButton(isActive ? "Stop Oddrik" : "Start Oddrik", [this, &automation] { automation.ToggleActive(m_oddrikSelection); })
        .Color(isActive ? Color{1, 0, 0, 1} : Color{0, 1, 0, 1});
    controls.Row().Label("Playstyle");
    for (int style = 0; const OddrikAutomationController::Config& config : automation.GetConfigs()) {
        // With two columns, a new row begins before styles 0, 2, 4 and so on.
        if (style % COLUMNS == 0)
            controls.TableRow();
        // Changes only the index, so a running automation is not told until the next toggle.
        controls.SimpleButton(config.name, [this, style] { m_oddrikSelection = style; }).Select(style == m_oddrikSelection);
        style++;
    }
}

}
