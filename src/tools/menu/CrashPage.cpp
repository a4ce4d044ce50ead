/*
 * Triggers failures and log messages on demand, each by its own button. The abort ends the process
 * at once without unwinding the stack, whereas the exception leaves the button's action and
 * travels up through whoever called it.
 */
#include "tools/menu/CrashPage.h"
#include "engine/core/Log.h"
#include "tools/CrashReporter.h"
#include "tools/menu/DebugControls.h"
#include <cstdlib>
#include <stdexcept>

using namespace engine;

namespace zarn {

void CrashPage::Draw(DebugControls& controls)
{
    controls.Row()
        .SimpleButton("Hard crash game", [] { std::abort(); })
        .SimpleButton("Throw Exception", [] { throw std::runtime_error("I just crashed the game ':)'"); })
        .SimpleButton("Send test event", [this] { m_services->Get<CrashReporter>().TrackEvent("Test event"); });
    controls.Row()
        .SimpleButton("Log error", [] { LogError("You just made an error"); })
        .SimpleButton("Log warning", [] { LogWarning("I'm warning you"); })
        .SimpleButton("Log debug", [] { LogInfo("This is debug message"); });
}

}
