/*
 * Takes the game from launch to the map or the first level. CoStart waits in turn for the login,
 * the remote configs, the asset bundles, the level packs and the game server, while the loading
 * bar creeps towards a mark for each. Beside it, OnUpdate watches a deadline, m_patienceEnd, and
 * once that has passed settles for local data, which lets the waiting steps go on. Whatever
 * justifies a longer wait moves the deadline by calling BePatient.
 */
#include "screens/start/StartScreen.h"
#include "audio/music/TavrelForZarn.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/StringUtils.h"
#include "screens/Scenes.h"
#include "services/BuildConfig.h"
#include "services/Localization.h"
#include "services/LocalizedNumbers.h"
#include "services/NetworkManager.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/ads/LegalDialogs.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/config/RemoteAppConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/LevelLoader.h"
#include "services/player/GameProgress.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<StartScreen> TYPE;

void StartScreen::Inject(Container& container)
{
    container.Get(m_build, m_orvel, m_legalDialogs, m_remoteAppConfig, m_networkManager, m_levelLoader, m_scenes, m_gameProgress, m_gameManager,
        m_assetBundleManager, m_analyticsEvents, m_localization, m_popupManager);
}

void StartScreen::OnStarted()
{
    // Comes first because the routine and the updates both measure against the deadline set here.
    BePatient();
    BeginRoutine(CoStart());
}

void StartScreen::OnUpdate()
{
    // Reading takes as long as it takes.
    if (m_legalDialogs->IsTosDialogShown() || m_remoteAppConfig->IsUpdateRequired())
        BePatient();
    else if (!IsPatient())
        GoOnWithoutNews();
}

Routine StartScreen::CoStart()
{
    LogInfo("StartScreen loading");
    // Listens before the first wait, so that a login announced during it is noticed.
    Listen<GameSignals::OnOrvelLogin>([this] {
        m_hasLoginEnded = true;
        SetCustomerIdAndVersion();
    });
    // The version should be readable before any login ends; the listener writes the text again
    // when there may be a customer ID.
    SetCustomerIdAndVersion();
    m_popupManager->HideStatusBarAndMapMenuBar();
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::StartScreenLoading);

    Routine login = CoFillBarWhile(&StartScreen::IsWaitingForLogin, 0.3F);
    co_await login;
    LogInfo("Orvel login passed");
    // A version that may not be played any more stays here.
    Routine configs = CoFillBarWhile(&StartScreen::IsWaitingForConfigs, 0.5F);
    co_await configs;
    LogInfo("Remote configs passed");
    Routine bundles = CoFetchAssetBundles();
    co_await bundles;
    LogInfo("AssetBundleManager initialized");
    Routine levels = CoFillBarWhile(&StartScreen::IsWaitingForLevels, 0.75F);
    co_await levels;
    LogInfo("Level packs passed");
    m_analyticsEvents->TutorialStepStart(1, "application_launch");
    // With autoRunOddrik set, the game server is not waited for and the bar is not filled to the
    // end.
    if (!m_build->autoRunOddrik) {
        Routine gameServer = CoFillBarWhile(&StartScreen::IsWaitingForGameServer, 0.85F);
        co_await gameServer;
        LogInfo("GameServer login passed");
        m_loadingBar->SetFill(1);
    }
    if (!IsPatient())
        LogWarning("The start has waited for long enough, and goes on with what is on this device");
    LeaveStartScreen();
}

void StartScreen::LeaveStartScreen()
{
    // A player who has never played level 1 of chapter 1 skips the map. The level is prepared and
    // started before the scene changes.
    if (m_gameProgress->LevelPlayedBefore(1, 1))
        return m_scenes->GoToMap();
    m_gameManager->PrepareSagaLevel(1, 1);
    m_gameManager->HandleLevelStart();
    m_scenes->GoToLevel();
}

// Another attempt can begin at once.
bool StartScreen::IsWaitingForLogin() const { return !m_hasLoginEnded && m_orvel->IsLoginInProgress(); }

bool StartScreen::IsWaitingForConfigs() const { return !m_remoteAppConfig->IsConfigsLoaded(); }

// A fetch of levels holds the start for as long as it runs, but missing strings only until
// patience ends.
bool StartScreen::IsWaitingForLevels() const { return m_levelLoader->IsFetching() || (IsPatient() && !m_localization->IsStringsLoaded()); }

bool StartScreen::IsWaitingForGameServer() const
{
    // Running out of patience ends this wait even in the middle of a login or sync.
    const GameServerConnection& connection = m_networkManager->GetConnection();
    return IsPatient()
        && (connection.IsLoginInProgress() || connection.IsSyncingChapters() || connection.IsSyncingEvents() || connection.IsSyncingAchievements());
}

Routine StartScreen::CoFillBarWhile(bool (StartScreen::*isWaiting)() const, float until)
{
    // The condition is asked before the first frame, so a step that is already done costs no frame
    // and does not move the bar.
    while ((this->*isWaiting)()) {
        StartFillingBarUntil(until);
        co_await NextFrame();
    }
}

void StartScreen::BePatient()
{
    constexpr double MOST_SECONDS = 10;
    // Counts from now and not from the start of the screen: each call grants the full ten seconds
    // again.
    m_patienceEnd = GetClock().GetRealTime() + MOST_SECONDS;
}

bool StartScreen::IsPatient() const { return !GetClock().HasReached(m_patienceEnd, true); }

// Runs in each update once patience is over. It touches only what is still under way, so finished
// steps keep what they got.
void StartScreen::GoOnWithoutNews()
{
    if (IsWaitingForLogin())
        m_orvel->AnnounceLogin();
    // Offers and piñatas wait for the announcement of both.
    if (m_remoteAppConfig->IsFetching())
        m_remoteAppConfig->LoadLocalData();
    if (m_levelLoader->IsFetching())
        m_levelLoader->LoadLocalData();
}

void StartScreen::StartFillingBarUntil(float until)
{
    constexpr float STEPS = 15;
    // Covers a fifteenth of the remaining gap per call: from 0 towards 0.3 it goes to 0.02, then
    // to about 0.039. It slows down near the mark, and a mark below the present fill does not pull
    // it back.
    if (const float fill = m_loadingBar->GetFill(); until > fill)
        m_loadingBar->SetFill(fill + (until - fill) / STEPS);
}

Routine StartScreen::CoFetchAssetBundles()
{
    return m_assetBundleManager->CoInitialize({
        .onStartDownload = {*this, [this](std::int64_t size) { OnStartDownload(size); }},
        .onEndDownload = {*this, [this] { OnEndDownload(); }},
        .onDownloadProgress = {*this, [this](double total, double now) { OnDownloadProgress(total, now); }},
        .latest = m_patienceEnd,
    });
}

void StartScreen::OnStartDownload(std::int64_t downloadSize)
{
    m_downloadSize = downloadSize;
    m_downloadIndicator->SetActive(true);
    m_downloadProgress->GetObject().SetActive(true);
    ShowDownloaded(0);
}

void StartScreen::OnDownloadProgress(double totalToDownload, double nowDownloaded)
{
    // A download that makes progress is not cut short by the deadline in OnUpdate.
    BePatient();
    // A total of zero counts as nothing done, which avoids a division by zero.
    const double share = totalToDownload > 0 ? nowDownloaded / totalToDownload : 0;
    // The download owns the stretch from 0.5 to 0.65: half of it done aims at 0.575.
    StartFillingBarUntil(0.5F + 0.15F * static_cast<float>(share));
    ShowDownloaded(share);
}

void StartScreen::ShowDownloaded(double share)
{
    // Uses the size announced at the start of the download, so OnStartDownload has to come first.
    // A share of 0.25 of 40,000,000 bytes gives 10,000,000.
    const auto done = static_cast<std::int64_t>(share * static_cast<double>(m_downloadSize));
    m_downloadProgress->SetText(LocalizeNumbers(*m_localization,
        FormatText(m_localization->GetString("popup.download.assets.progress"), StringUtils::BytesToMegaBytes(done),
            StringUtils::BytesToMegaBytes(m_downloadSize))));
}

void StartScreen::OnEndDownload()
{
    m_downloadIndicator->SetActive(false);
    m_downloadProgress->GetObject().SetActive(false);
}

void StartScreen::SetCustomerIdAndVersion()
{
    const std::string customerId = m_orvel->GetFormattedCustomerId();
    // Without a customer ID its line is left out altogether.
    m_versionText->SetText("Version: " + m_build->buildVersion + (customerId.empty() ? "" : "\nCustomer ID: " + customerId));
}

}
