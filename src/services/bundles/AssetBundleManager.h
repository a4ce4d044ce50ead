#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Describe.h"
#include "engine/scene/Service.h"
#include "services/bundles/AssetBundleAsync.h"
#include <limits>
#include <map>
#include <vector>

namespace engine {
class Container;
class Preferences;
}

namespace zarn {

class AssetBundleDownloader;
class GameConfig;
class IServiceScreens;

// Lends out bundles of content. Each is open as long as somebody uses it. The start screen first lets it fetch what is new, if the player
// agrees to downloads.
class AssetBundleManager : public engine::Service {
public:
    static constexpr const char* CONSENT_KEY = "download_consent";

    // Amounts are in bytes.
    struct DownloadCalls {
        engine::Callback<std::int64_t> onStartDownload = {};
        engine::Callback<> onEndDownload = {};
        // First the whole, then what is there.
        engine::Callback<double, double> onDownloadProgress = {};
        // If the backend has not said by this moment of the real clock what is new, the game goes on with what it has.
        double latest = std::numeric_limits<double>::infinity();
    };
    // What needs what else.
    struct Manifest {
        std::map<std::string, std::vector<std::string>> dependencies = {};
    };

    using Service::Service;
    void Inject(engine::Container& services);
    void Dispose();

    // Ends in any case; then bundles can be had. It can run again.
    engine::Routine CoInitialize(DownloadCalls calls);
    bool IsInitialized() const { return m_isInitialized; }
    void LoadManifest(const std::string& path);
    const Manifest* GetManifest() const { return m_manifest ? &*m_manifest : nullptr; }

    bool HasDownloadConsent() const;
    void SetDownloadConsent(bool hasConsent);
    // Something is missing that no longer comes with the game.
    bool RequiresDownload() const;
    // Asks the player, fetches what is missing and calls back when it is there.
    void OpenAssetDownloadPopup(engine::Callback<> onDownloaded);

    // Whoever got a bundle by one of these three gives it back. None when it cannot be had.
    void GetBundle(const std::string& bundleName, const engine::Callback<AssetBundle*>& onComplete);
    AssetBundleAsync GetBundleAsync(const std::string& bundleName);
    AssetBundle* GetPreloadedBundle(const std::string& bundleName);

    // None is ignored. What was loaded from it stays.
    void UnloadBundle(const AssetBundle* bundle);
    void UnloadBundle(const std::string& bundleName);
    // Whoever else uses it.
    void ForceUnloadBundle(const std::string& bundleName);
    // For the log: every bundle that is open, and how many use it.
    std::string ReportActiveBundles() const;

private:
    struct AssetBundleContainer {
        std::unique_ptr<AssetBundle> assetBundle = {};
        int references = 1;
        std::vector<std::string> dependencies = {};
    };
    // Names are the same in any case.
    struct NameOrder {
        bool operator()(const std::string& a, const std::string& b) const;
    };

    AssetBundle* Open(const std::string& bundleName);
    void Release(const std::string& bundleName, bool isForced);

    engine::Preferences* m_device = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    AssetBundleDownloader* m_downloader = nullptr;
    IServiceScreens* m_screens = nullptr;

    bool m_isInitialized = false;
    std::optional<Manifest> m_manifest;
    std::map<std::string, AssetBundleContainer, NameOrder> m_activeBundles;
};
BOOST_DESCRIBE_STRUCT(AssetBundleManager::Manifest, (), (dependencies))

}
