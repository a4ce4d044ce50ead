#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Service.h"
#include "services/backend/nimb/Assets.h"
#include "services/bundles/AssetBundleConfigs.h"
#include <optional>

namespace engine {
class Container;
class Preferences;
class Runtime;
}

namespace zarn {

class Orvel;

// Fetches bundles of content that the backend has in a newer form, and knows where each one lies on this device.
class AssetBundleDownloader : public engine::Service {
public:
    static constexpr const char* ASSET_HASH_KEY = "hash";
    static constexpr const char* ASSET_PATH_KEY = "path";

    // One of the two comes, once.
    using OnDownloaded = engine::Callback<>;
    using OnFailed = engine::Callback<>;
    // First the whole, then what is there; both in bytes.
    using OnProgress = engine::Callback<double, double>;

    // The folder holds what came with the game.
    AssetBundleDownloader(engine::Runtime& runtime, AssetBundleConfigs configs, std::string packagedFolder);
    void Inject(engine::Container& services);
    void Initialize();

    // A login is over, whatever came of it.
    bool IsInitialized() const { return m_orvel != nullptr; }
    bool HasMetadata() const { return m_metadata.has_value(); }
    // What is new, in bytes.
    std::int64_t GetDownloadSize() const;

    // What the backend has. It counts only when nothing is missing that the game needs.
    void DownloadMetadata(OnDownloaded onDownloaded, OnFailed onFailed);
    void DownloadManifest(OnDownloaded onDownloaded, OnFailed onFailed, OnProgress onProgress = {});
    void DownloadRequiredAssets(OnDownloaded onDownloaded, OnFailed onFailed, OnProgress onProgress = {});
    bool RequiredAssetsDownloaded() const;

    // The newest copy on this device; empty when there is none.
    std::string GetPathForAssetBundle(const std::string& bundleName) const;
    std::string GetManifestPath() const;
    const std::string& GetLocalAssetBundlePath() const { return m_packagedFolder; }
    // The bundle that lists all others has the name of the platform.
    static std::string GetAssetBundlePlatformName();
    const AssetBundleConfigs& GetConfigs() const { return m_configs; }

private:
    std::vector<std::string> GetRequiredBundles() const;
    std::string GetPreviousHashForAsset(const std::string& asset) const;
    void TakeMetadata(const Nimb::Assets::Metadata& metadata, const OnDownloaded& onDownloaded, const OnFailed& onFailed);
    void Load(std::vector<std::string> names, OnDownloaded onDownloaded, OnFailed onFailed, OnProgress onProgress);
    void Remember(const Nimb::Assets::Files& files);
    bool IsOnline() const;

    const AssetBundleConfigs m_configs;
    const std::string m_packagedFolder;
    engine::Preferences* m_device = nullptr;

    Orvel* m_orvel = nullptr;
    std::vector<std::string> m_orvelBundles;
    // Those that also came with the game.
    std::vector<std::string> m_crossBundles;
    std::optional<Nimb::Assets::Metadata> m_metadata;
};

}
