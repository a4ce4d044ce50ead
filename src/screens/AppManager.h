#pragma once
#include "engine/scene/Component.h"
#include <chrono>

namespace zarn {

class NetworkManager;
class PopupManager;
class Scenes;

// Begins the game anew when the player returns after a long time, so that it has today's news.
class AppManager : public engine::Component {
public:
    void OnAppPause(bool pause, std::chrono::milliseconds inactivityPeriod);
    // Leaves everything and goes through the start screen again.
    void Reload();

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    engine::Routine CoReload();

    bool m_autoRestartEnabled = true;
    int m_restartMinutes = 30;
    BOOST_DESCRIBE_CLASS(AppManager, (Component), (), (), (m_autoRestartEnabled, m_restartMinutes, Reload))

    NetworkManager* m_networkManager = nullptr;
    PopupManager* m_popupManager = nullptr;
    Scenes* m_scenes = nullptr;
};

}
