/*
 * Keeps a table of open content bundles, each with a count of its users, and lends out plain
 * pointers to them. CoInitialize comes first: it waits for the downloader, then fetches metadata,
 * manifest and required assets in turn, and falls back on what the device already has when a step
 * fails. Until it has set m_isInitialized, the methods that hand out bundles log an error and give
 * none. GetBundle and GetPreloadedBundle raise a bundle's count, and Release lowers it and drops
 * the bundle at zero.
 */
#include "services/bundles/AssetBundleManager.h"
#include "engine/core/Log.h"
#include "engine/core/Preferences.h"
#include "engine/core/RecordCode.h"
#include "engine/scene/Container.h"
#include "services/IServiceScreens.h"
#include "services/backend/PendingCall.h"
#include "services/bundles/AssetBundleDownloader.h"
#include "services/config/GameConfig.h"
#include <cctype>

// The record code for Manifest is instantiated here, where RecordCode.h is included; LoadManifest
// reads through it.
template struct engine::Record<zarn::AssetBundleManager::Manifest>;

using namespace engine;

namespace zarn {

namespace {

const std::string MANIFEST_ASSET = "content/balance/bundleManifest.json";
constexpr const char* NOT_INITIALIZED = "AssetBundleManager must be initialized before you can get a bundle.";

}

bool AssetBundleManager::NameOrder::operator()(const std::string& a, const std::string& b) const
{
    // Compares letter by letter in lower case, so "Map_A" and "map_a" share one entry in
    // m_activeBundles. The parameters are unsigned because std::tolower is undefined for negative
    // values, which a plain char may hold.
    return std::ranges::lexicographical_compare(
        a, b, {}, [](unsigned char c) { return std::tolower(c); }, [](unsigned char c) { return std::tolower(c); });
}

void AssetBundleManager::Inject(Container& services)
{
    services.Get(m_device, m_gameConfig, m_downloader);
    // The screens are looked up apart from the rest because the result may be null;
    // OpenAssetDownloadPopup tests it before use.
    m_screens = services.Find<IServiceScreens>();
}

// Destroys the open bundles whatever their counts say, so pointers lent out earlier must not be
// used afterwards.
void AssetBundleManager::Dispose() { m_activeBundles.clear(); }

Routine AssetBundleManager::CoInitialize(DownloadCalls calls)
{
    const AssetBundleDownloader* downloader = m_downloader;
    co_await Until([downloader] { return downloader->IsInitialized(); });

    PendingCall<> metadata(GetClock());
    metadata.EndBy(calls.latest);
    m_downloader->DownloadMetadata({*this, metadata.OnSuccess()}, {*this, metadata.OnError()});
    co_await metadata;
    // Without metadata neither the manifest nor the assets are asked for; the manifest at the
    // downloader's path has to do.
    if (metadata.HasFailed()) {
        LoadManifest(m_downloader->GetManifestPath());
        m_isInitialized = true;
        co_return;
    }

    PendingCall<> manifest(GetClock());
    manifest.EndBy(calls.latest);
    m_downloader->DownloadManifest({*this, manifest.OnSuccess()}, {*this, manifest.OnError()});
    co_await manifest;
    // Loaded before the result is tested, so a failed download still leaves the game with the
    // manifest found at that path.
    LoadManifest(m_downloader->GetManifestPath());
    if (manifest.HasFailed() || !HasDownloadConsent()) {
        m_isInitialized = true;
        co_return;
    }

    calls.onStartDownload(m_downloader->GetDownloadSize());
    PendingCall<> bundles(GetClock());
    bundles.EndBy(calls.latest);
    // The outcome of this download is not asked for: after success, error or deadline alike,
    // onEndDownload is called and bundles can be had.
    m_downloader->DownloadRequiredAssets({*this, bundles.OnSuccess()}, {*this, bundles.OnError()},
        {*this, [goOn = bundles.OnProgress(), show = calls.onDownloadProgress, before = std::make_shared<double>(0)](double total, double now) {
             // Whoever reports that nothing has come is as good as silent.
             if (now <= std::exchange(*before, now))
                 return;
             // Reached only when the amount has grown. For reports of 0, 500, 500 and 800 the
             // first and third stop above, while 500 and 800 keep the wait alive and are shown.
             // The last amount sits behind a shared pointer so that copies of this callback
             // compare against the same number.
             goOn();
             show(total, now);
         }});
    co_await bundles;
    calls.onEndDownload();
    m_isInitialized = true;
}

void AssetBundleManager::LoadManifest(const std::string& path)
{
    try {
        const AssetBundle bundle("Platform bundle", path);
        // If opening or reading throws, this assignment does not happen and m_manifest keeps what
        // it had, be it an earlier manifest or none.
        m_manifest = Record<Manifest>::ReadText(bundle.Read(MANIFEST_ASSET).value_or(""), path);
    } catch (const std::exception& error) {
        LogError("Platform bundle " + path + " not found. " + error.what());
    }
}

// Either the player's stored yes or the switch in the configuration is enough. SetDownloadConsent
// stores true as 1, the one number accepted here.
bool AssetBundleManager::HasDownloadConsent() const { return m_device->GetInt(CONSENT_KEY) == 1 || m_gameConfig->GetForceDownloadAssetBundles(); }

void AssetBundleManager::SetDownloadConsent(bool hasConsent) { m_device->SetInt(CONSENT_KEY, hasConsent); }

bool AssetBundleManager::RequiresDownload() const { return !m_downloader->RequiredAssetsDownloaded(); }

void AssetBundleManager::OpenAssetDownloadPopup(Callback<> onDownloaded)
{
    if (m_screens)
        m_screens->Show(DownloadAssetsScreen{.onAccept = {*this, [this] { SetDownloadConsent(true); }}, .onDownloaded = std::move(onDownloaded)});
}

void AssetBundleManager::GetBundle(const std::string& bundleName, const Callback<AssetBundle*>& onComplete)
{
    if (!m_isInitialized) {
        LogError(NOT_INITIALIZED);
        return onComplete(nullptr);
    }
    const auto active = m_activeBundles.find(bundleName);
    // A bundle opened now starts with a count of 1 from its container, so only one that was
    // already open is counted up below. Two calls for the same name give 2, and it takes two calls
    // of UnloadBundle to close it.
    if (active == m_activeBundles.end())
        return onComplete(Open(bundleName));
    active->second.references++;
    onComplete(active->second.assetBundle.get());
}

// Called only for a name that is not in the table. When the bundle cannot be constructed nothing
// is entered, so a later request tries again.
AssetBundle* AssetBundleManager::Open(const std::string& bundleName)
{
    const std::string path = m_downloader->GetPathForAssetBundle(bundleName);
    LogInfo("Loading AssetBundle from '" + path + "'");
    try {
        AssetBundleContainer container{.assetBundle = std::make_unique<AssetBundle>(bundleName, path)};
        if (m_manifest)
            if (const auto found = m_manifest->dependencies.find(bundleName); found != m_manifest->dependencies.end())
                container.dependencies = found->second;
        return m_activeBundles.emplace(bundleName, std::move(container)).first->second.assetBundle.get();
    } catch (const std::exception& error) {
        LogError(error.what());
        return nullptr;
    }
}

AssetBundleAsync AssetBundleManager::GetBundleAsync(const std::string& bundleName)
{
    if (!m_isInitialized) {
        LogError(NOT_INITIALIZED);
        return {};
    }
    LogInfo("Loading bundle " + bundleName);
    // The bundle is fetched through GetBundle only when the returned object runs this function. It
    // holds a plain pointer to the manager, which must still exist then.
    return {bundleName, [this](const std::string& name, const AssetBundleAsync::OnComplete& onComplete) { GetBundle(name, {*this, onComplete}); }};
}

// Never opens anything: it finds only what GetBundle has opened before, but counts as one more
// user all the same.
AssetBundle* AssetBundleManager::GetPreloadedBundle(const std::string& bundleName)
{
    if (!m_isInitialized) {
        LogError(NOT_INITIALIZED);
        return nullptr;
    }
    const auto active = m_activeBundles.find(bundleName);
    if (active == m_activeBundles.end()) {
        LogError("Bundle " + bundleName + "not found");
        return nullptr;
    }
    active->second.references++;
    return active->second.assetBundle.get();
}

void AssetBundleManager::UnloadBundle(const AssetBundle* bundle)
{
    // The name is copied first, because Release may destroy the bundle that it came from.
    if (bundle)
        UnloadBundle(std::string(bundle->GetName()));
}

void AssetBundleManager::UnloadBundle(const std::string& bundleName) { Release(bundleName, false); }
void AssetBundleManager::ForceUnloadBundle(const std::string& bundleName) { Release(bundleName, true); }

void AssetBundleManager::Release(const std::string& bundleName, bool isForced)
{
    const auto active = m_activeBundles.find(bundleName);
    // Forcing skips the countdown altogether. Otherwise a count of 2 becomes 1 and the bundle
    // stays, while 1 becomes 0 and it goes.
    if (active == m_activeBundles.end() || (!isForced && --active->second.references > 0))
        return;
    // The list is moved out because erasing destroys its container. With the entry gone before the
    // recursion, two bundles that name each other cannot go round for ever: the second visit finds
    // nothing.
    const std::vector<std::string> dependencies = std::move(active->second.dependencies);
    m_activeBundles.erase(active);
    for (const std::string& dependency : dependencies)
        Release(dependency, isForced);
}

std::string AssetBundleManager::ReportActiveBundles() const
{
    // Gives text such as "a:1, b:2, " in the order of the table, and an empty text when nothing is
    // open.
    std::string report;
    for (const auto& [name, container] : m_activeBundles)
        report += name + ":" + std::to_string(container.references) + ", ";
    return report;
}

}
