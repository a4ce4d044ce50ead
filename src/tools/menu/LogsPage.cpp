/*
 * Shows the collected errors and sends the log to Orvel on request, keeping the state of the
 * delivery as text for the next drawing.
 */
#include "tools/menu/LogsPage.h"
#include "services/LogCollector.h"
#include "services/Orvel.h"
#include "tools/menu/DebugControls.h"

using namespace engine;

namespace zarn {

namespace {

constexpr std::size_t LONGEST_LOG = 16000;

}

void LogsPage::Draw(DebugControls& controls)
{
    // May be null. The button is then disabled, because SendLogs fetches the collector without a
    // check.
    const LogCollector* log = m_services->Find<LogCollector>();
    controls.Row().Label("Log Delivery").Toggle("Short", m_logDeliveryShort, [this](bool isShort) { m_logDeliveryShort = isShort; });
    controls.Row().SimpleButton("Send logs", [this] { SendLogs(); }).Disable(!log);
    if (!m_logDeliveryStatus.empty())
        controls.Row().Label(m_logDeliveryStatus);
    const std::string errors = log ? log->GetErrorLog(LONGEST_LOG) : "";
    controls.Row().Label(errors.empty() ? "No exceptions logged" : errors);
}

void LogsPage::SendLogs()
{
    // Stands until one of the two callbacks replaces it with the log's id or the error.
    m_logDeliveryStatus = "sending...";
    m_services->Get<LogCollector>().PostToOrvel(m_services->Get<Orvel>(), !m_logDeliveryShort,
        {*this, [this](std::int64_t uploadId) { m_logDeliveryStatus = "Log ID: " + std::to_string(uploadId); }},
        {*this, [this](const std::string& message) { m_logDeliveryStatus = "Error: " + message; }});
}

}
