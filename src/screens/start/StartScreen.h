#pragma once
#include "engine/scene/Component.h"
#include <cstdint>

namespace engine {
class Image;
class Text;
}

namespace zarn {

class AnalyticsEvents;
class AssetBundleManager;
class GameManager;
class GameProgress;
class LegalDialogs;
class LevelLoader;
class Localization;
class NetworkManager;
class Orvel;
class PopupManager;
class RemoteAppConfig;
class Scenes;
struct BuildConfig;

// The first thing that players see. It waits until the game has all that it needs, or knows that it cannot have it, and then leads to the
// map, or a new player straight into the first level.
class StartScreen : public engine::Component {
protected:
    void Inject(engine::Container& container) override;
    void OnStarted() override;
    void OnUpdate() override;

private:
    engine::Routine CoStart();
    engine::Routine CoFetchAssetBundles();
    void LeaveStartScreen();

    // What the start waits for, one after the other.
    bool IsWaitingForLogin() const;
    bool IsWaitingForConfigs() const;
    bool IsWaitingForLevels() const;
    bool IsWaitingForGameServer() const;
    engine::Routine CoFillBarWhile(bool (StartScreen::*isWaiting)() const, float until);

    // The whole start waits for some seconds at most, whoever it is that does not answer. Only what the player reads, and a download that moves,
    // let them begin anew.
    void BePatient();
    bool IsPatient() const;
    // From then on, what is on this device has to do. News that comes later is still taken.
    void GoOnWithoutNews();

    // One step nearer to this fill; the bar never goes back.
    void StartFillingBarUntil(float until);
    void OnStartDownload(std::int64_t downloadSize);
    void OnDownloadProgress(double totalToDownload, double nowDownloaded);
    void ShowDownloaded(double share);
    void OnEndDownload();
    void SetCustomerIdAndVersion();

    engine::Ref<engine::Text> m_versionText;
    engine::Ref<engine::Image> m_loadingBar;
    engine::Ref<engine::Text> m_downloadProgress;
    engine::Ref<engine::SceneObject> m_downloadIndicator;
    BOOST_DESCRIBE_CLASS(StartScreen, (Component), (), (), (m_versionText, m_loadingBar, m_downloadProgress, m_downloadIndicator))

    const BuildConfig* m_build = nullptr;
    Orvel* m_orvel = nullptr;
    const LegalDialogs* m_legalDialogs = nullptr;
    RemoteAppConfig* m_remoteAppConfig = nullptr;
    NetworkManager* m_networkManager = nullptr;
    LevelLoader* m_levelLoader = nullptr;
    Scenes* m_scenes = nullptr;
    GameProgress* m_gameProgress = nullptr;
    GameManager* m_gameManager = nullptr;
    AssetBundleManager* m_assetBundleManager = nullptr;
    AnalyticsEvents* m_analyticsEvents = nullptr;
    Localization* m_localization = nullptr;
    PopupManager* m_popupManager = nullptr;

    bool m_hasLoginEnded = false;
    std::int64_t m_downloadSize = 0;
    // By the real clock.
    double m_patienceEnd = 0;
};

}
