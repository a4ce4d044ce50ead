#pragma once
#include "tools/menu/DebugPage.h"
#include <string>

namespace zarn {

// Shows what went wrong in this run, and sends the log to those who can mend it.
class LogsPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

private:
    void SendLogs();

    // Only what matters, not whole files.
    bool m_logDeliveryShort = false;
    std::string m_logDeliveryStatus;
};

}
