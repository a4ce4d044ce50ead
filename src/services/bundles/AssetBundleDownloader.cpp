/*
 * Compares the hashes that the backend lists with those saved on this device, fetches what
 * differs, and picks the path to read a bundle from. Inject comes first, because the lookups use
 * m_device; Initialize sorts the bundles and waits for the login that brings m_orvel. Then
 * DownloadMetadata has to succeed before DownloadManifest or DownloadRequiredAssets can. Both of
 * these go through Load, and Remember saves paths and hashes in the preferences, where later
 * lookups find them.
 */
#include "services/bundles/AssetBundleDownloader.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/Preferences.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include <algorithm>
#include <filesystem>

using namespace engine;

namespace zarn {

namespace {

using Location = AssetBundleConfigs::Location;

// For example "hash_theme_meadow_day".
std::string GetKey(const char* kind, const std::string& asset) { return std::string(kind) + "_" + asset; }

// False also for an empty path, or when the file system reports an error, which does not throw
// here.
bool HasFile(const std::string& path)
{
    std::error_code ignored;
    return !path.empty() && std::filesystem::exists(path, ignored);
}

void LogDownloadError(const std::vector<std::string>& missing, Nimb::Assets::ErrorCode status, const std::string& message)
{
    std::string name(GetEnumeratorName(status));
    // A status that has no name, such as -7, is logged as its number.
    if (name.empty())
        name = std::to_string(static_cast<int>(status));
    std::string text = "Failed to download Asset(s) (" + name + ": '" + message + "')";
    for (const std::string& asset : missing)
        text += "\nFailed: " + asset;
    LogError(text);
}

}

AssetBundleDownloader::AssetBundleDownloader(Runtime& runtime, AssetBundleConfigs configs, std::string packagedFolder)
    : Service(runtime)
    , m_configs(std::move(configs))
    , m_packagedFolder(std::move(packagedFolder))
{
}

void AssetBundleDownloader::Inject(Container& services) { services.Get(m_device); }

void AssetBundleDownloader::Initialize()
{
    // A bundle at Orvel goes into the first list only, one at Both into both lists, and one at
    // PackagedAssets into neither.
    for (const AssetBundleConfigs::AssetBundleConfig& config : m_configs.configs) {
        if (config.Has(Location::Orvel))
            m_orvelBundles.push_back(config.assetBundle);
        if (config.Has(Location::Both))
            m_crossBundles.push_back(config.assetBundle);
    }
    // Every game comes with its own list, so that it can start without a network.
    m_orvelBundles.push_back(GetAssetBundlePlatformName());
    m_crossBundles.push_back(GetAssetBundlePlatformName());
    // Until this signal comes, the download methods fail at once.
    Listen<GameSignals::OnOrvelLogin>([this](Orvel& orvel) { m_orvel = &orvel; });
}

std::string AssetBundleDownloader::GetAssetBundlePlatformName()
{
#if defined(__ANDROID__)
    return "Android";
#elif defined(__APPLE__) && defined(__arm__)
    return "iOS";
#elif defined(__APPLE__)
    return "MacOS";
#elif defined(_WIN32)
    return "Windows";
#else
    return "Linux";
#endif
}

bool AssetBundleDownloader::IsOnline() const { return m_orvel && m_orvel->IsOnline() && m_orvel->GetAssets(); }

// Those that can only come from the backend. If a and b are served and b also came with the game,
// only a is required. The platform's own list is in both lists, so it is not required either.
std::vector<std::string> AssetBundleDownloader::GetRequiredBundles() const
{
    std::vector<std::string> required;
    for (const std::string& bundle : m_orvelBundles)
        if (!std::ranges::count(m_crossBundles, bundle) && !std::ranges::count(required, bundle))
            required.push_back(bundle);
    return required;
}

// A saved hash counts only while the saved file exists. Once the file is deleted, the bundle looks
// changed and is fetched again.
std::string AssetBundleDownloader::GetPreviousHashForAsset(const std::string& asset) const
{
    return HasFile(m_device->GetString(GetKey(ASSET_PATH_KEY, asset))) ? m_device->GetString(GetKey(ASSET_HASH_KEY, asset)) : "";
}

std::int64_t AssetBundleDownloader::GetDownloadSize() const
{
    // Stays 0 without metadata. With sizes of 100 and 50, where the first hash still matches the
    // saved one, the result is 50.
    std::int64_t size = 0;
    if (m_metadata)
        for (const auto& [name, info] : *m_metadata)
            if (info.hash != GetPreviousHashForAsset(name))
                size += info.size;
    return size;
}

void AssetBundleDownloader::DownloadMetadata(OnDownloaded onDownloaded, OnFailed onFailed)
{
    // This failure comes before the method returns; the other outcomes come in a later update of
    // the backend.
    if (!IsOnline())
        return onFailed();
    m_orvel->GetAssets()->LoadMetadata(
        [this, onDownloaded, onFailed](const Nimb::Assets::Metadata& metadata) { TakeMetadata(metadata, onDownloaded, onFailed); },
        [onFailed](const Nimb::Assets::Failure& failure) {
            LogDownloadError(failure.missing, failure.status, failure.message);
            onFailed();
        });
}

void AssetBundleDownloader::TakeMetadata(const Nimb::Assets::Metadata& metadata, const OnDownloaded& onDownloaded, const OnFailed& onFailed)
{
    std::vector<std::string> missing = GetRequiredBundles();
    std::erase_if(missing, [&](const std::string& bundle) { return metadata.contains(bundle); });
    // A single missing bundle rejects the whole answer, and m_metadata keeps what it had before.
    if (!missing.empty()) {
        LogDownloadError(missing, Nimb::Assets::ErrorCode::ErrorAssetNotFound, "Could not download metadata for all required assets");
        return onFailed();
    }
    m_metadata = metadata;
    onDownloaded();
}

void AssetBundleDownloader::DownloadManifest(OnDownloaded onDownloaded, OnFailed onFailed, OnProgress onProgress)
{
    // Load uses the assets and Remember the metadata without checking, so both have to be there.
    // Hashes are not compared: the list is asked for each time.
    if (!m_orvel || !m_orvel->GetAssets() || !m_metadata)
        return onFailed();
    Load({GetAssetBundlePlatformName()}, std::move(onDownloaded), std::move(onFailed), std::move(onProgress));
}

void AssetBundleDownloader::DownloadRequiredAssets(OnDownloaded onDownloaded, OnFailed onFailed, OnProgress onProgress)
{
    if (!IsOnline() || !m_metadata)
        return onFailed();
    // Covers more than GetRequiredBundles: a bundle that also came with the game is fetched too
    // when the backend's hash differs from the saved one.
    std::vector<std::string> changed;
    for (const auto& [name, info] : *m_metadata)
        if (std::ranges::count(m_orvelBundles, name) && info.hash != GetPreviousHashForAsset(name))
            changed.push_back(name);
    // Nothing to fetch counts as success, told at once and without any progress.
    if (changed.empty())
        return onDownloaded();
    Load(std::move(changed), std::move(onDownloaded), std::move(onFailed), std::move(onProgress));
}

void AssetBundleDownloader::Load(std::vector<std::string> names, OnDownloaded onDownloaded, OnFailed onFailed, OnProgress onProgress)
{
    m_orvel->GetAssets()->Load(
        std::move(names),
        [this, onDownloaded](const Nimb::Assets::Files& files) {
            // Saved before the caller hears of it, so that GetPathForAssetBundle already leads to
            // the new files in onDownloaded. After a failure nothing is saved, so the old hashes
            // make the next try ask again.
            Remember(files);
            onDownloaded();
        },
        [onFailed](const Nimb::Assets::Failure& failure) {
            LogDownloadError(failure.missing, failure.status, failure.message);
            onFailed();
        },
        [onProgress](const Nimb::Assets::Progress& progress) { onProgress(progress.total, progress.done); });
}

void AssetBundleDownloader::Remember(const Nimb::Assets::Files& files)
{
    for (const auto& [name, path] : files) {
        // A file that the metadata does not list is saved without a hash.
        const auto info = m_metadata->find(name);
        m_device->SetString(GetKey(ASSET_PATH_KEY, name), path);
        m_device->SetString(GetKey(ASSET_HASH_KEY, name), info == m_metadata->end() ? "" : info->second.hash);
    }
}

bool AssetBundleDownloader::RequiredAssetsDownloaded() const
{
    // Asks whether the files exist, not whether they are the newest, so an older download is
    // enough. True when nothing is required.
    return std::ranges::all_of(GetRequiredBundles(), [this](const std::string& bundle) { return HasFile(GetPathForAssetBundle(bundle)); });
}

std::string AssetBundleDownloader::GetPathForAssetBundle(const std::string& bundleName) const
{
    if (std::ranges::count(m_orvelBundles, bundleName)) {
        const std::string path = m_device->GetString(GetKey(ASSET_PATH_KEY, bundleName));
        // A downloaded copy wins while its file exists; otherwise a bundle that also came with the
        // game falls back to the packaged folder. One that did not has no fallback and gets the
        // saved path unchecked, which is why RequiredAssetsDownloaded looks for the file itself.
        if (HasFile(path) || !std::ranges::count(m_crossBundles, bundleName))
            return path;
        return m_packagedFolder;
    }
    // The backend does not serve this one. Packaged bundles share one folder, so the path is the
    // same for all of them.
    return m_configs.CheckLocation(bundleName, Location::PackagedAssets) ? m_packagedFolder : "";
}

std::string AssetBundleDownloader::GetManifestPath() const { return GetPathForAssetBundle(GetAssetBundlePlatformName()); }

}
