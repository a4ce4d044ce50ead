#pragma once
#include "engine/core/Routine.h"
#include "tools/menu/DebugPage.h"
#include <string>

namespace zarn {

// Shows whether the game reaches its servers, speaks any language, and begins as a new player.
class OrvelPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

    // Forgets all that this device knows of its players, and ends the game.
    void ResetAndStartAsNewPlayer();

private:
    void DrawLocale(DebugControls& controls);
    void DrawConnection(DebugControls& controls);
    void OpenOrvelUserPage() const;
    // Asks for a page of the web, time after time, as long as this page is seen.
    void CheckConnection();
    engine::Routine CheckInternetConnection();

    int m_selectedLocale = -1;
    engine::RoutineHandle m_checkingConnection;
    int m_webRequestCounter = 0;
    std::string m_actuallyConnected = "...";
    std::string m_errorMessage;
};

}
