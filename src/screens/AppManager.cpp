/*
 * Sends the player back to the start scene after a long absence. The pause signal leads to
 * OnAppPause, and Reload logs out at once and leaves the rest to a routine, which closes the
 * popups before it changes the scene.
 */
#include "screens/AppManager.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "screens/Scenes.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<AppManager> TYPE;

void AppManager::Inject(Container& container) { container.Get(m_networkManager, m_popupManager, m_scenes); }

void AppManager::OnCreated()
{
    Listen<GameSignals::OnAppPause>([this](bool pause, std::chrono::milliseconds inactivityPeriod) { OnAppPause(pause, inactivityPeriod); });
}

// Acts on the return, not on leaving. The absence has to exceed the limit: exactly 30 minutes
// restart nothing.
void AppManager::OnAppPause(bool pause, std::chrono::milliseconds inactivityPeriod)
{
    // Nobody loses the level that they were playing.
    if (pause || !m_autoRestartEnabled || inactivityPeriod <= std::chrono::minutes(m_restartMinutes)
        || m_scenes->IsSceneLoaded(Scenes::INFINITE_LEVEL))
        return;
    // 3725 seconds are logged as 1:02:05.
    const auto seconds = std::chrono::floor<std::chrono::seconds>(inactivityPeriod).count();
    LogInfo(FormatText("Restarting app after {0}:{1:D2}:{2:D2} inactivity period", seconds / 3600, seconds / 60 % 60, seconds % 60));
    Reload();
}

void AppManager::Reload()
{
    LogInfo("Initiating app reload");
    m_networkManager->GetConnection().Logout();
    BeginRoutine(CoReload());
}

Routine AppManager::CoReload()
{
    LogInfo("Closing " + std::to_string(m_popupManager->GetOpenPopupCount()) + " popups");
    m_popupManager->CloseAllPopups();
    co_await NextFrame();
    // Closing may take several frames, and the start scene must not load under popups that are
    // still open.
    co_await Until([this] { return !m_popupManager->IsAnyPopupOpen(); });
    m_scenes->LoadScene(Scenes::START);
}

}
