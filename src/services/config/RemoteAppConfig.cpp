/*
 * Loads the remote configuration and the list of forced versions after each login, and tells the
 * game when the configuration has changed. Online, Reset empties the sections and two independent
 * requests start; offline, or when the configuration cannot be had, LoadLocalData uses the user's
 * saved file or else the shipped data. Both ways end in Adopt, which fills the sections and sends
 * the signals that GameConfig listens to. Every login raises m_logins, and an answer that carries
 * an older number no longer changes the state.
 */
#include "services/config/RemoteAppConfig.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/core/UserFolder.h"
#include "engine/scene/Container.h"
#include "foundation/JsonHelper.h"
#include "services/BuildConfig.h"
#include "services/IServiceScreens.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/backend/nimb/AppConfiguration.h"
#include "services/player/IUserPrefs.h"

using namespace engine;

namespace zarn {

namespace {

std::optional<RemoteAppConfigData> Parse(std::string_view json, const RemoteAppConfigData& shipped)
{
    // Turns a JsonError into an empty result, so that callers can choose their own fallback. The
    // shipped game configuration is handed to the parser and must not be null.
    try {
        return RemoteAppConfigData::Parse(json, *shipped.gameConfig);
    } catch (const JsonError& error) {
        LogWarning(std::string("Invalid RemoteAppConfigData : ") + error.what());
        return std::nullopt;
    }
}

}

RemoteAppConfig::RemoteAppConfig(Runtime& runtime, RemoteAppConfigData shipped)
    : Service(runtime)
    , m_shipped(std::move(shipped))
{
}

void RemoteAppConfig::Inject(Container& services)
{
    services.Get(m_userPrefs);
    // May be null, in which case a forced version is only logged and no screen is shown.
    m_screens = services.Find<IServiceScreens>();
    services.Get(m_folder, m_build);
}

void RemoteAppConfig::Initialize()
{
    LogInfo("Init RemoteAppConfig");
    m_configSignature = m_userPrefs->GetString(KeyLastConfigSignature);
    // The signature is read again whenever the user changes, so that the one in memory does not
    // remain that of the previous user.
    Listen<GameSignals::UserChanged>([this] { m_configSignature = m_userPrefs->GetString(KeyLastConfigSignature); });
    Listen<GameSignals::OnOrvelLogin>([this](Orvel& orvel) { OnOrvelLogin(orvel); });
}

std::string RemoteAppConfig::GetStatus() const
{
    const auto say = [](bool flag) { return flag ? "True\n" : "False\n"; };
    return std::string("m_fetchingConfigs: ") + say(m_fetchingConfigs) + "m_fetchingForcedVersions: " + say(m_fetchingForcedVersions)
        + "m_forcedVersion: " + say(m_forcedVersion.empty());
}

void RemoteAppConfig::OnOrvelLogin(Orvel& orvel)
{
    LogInfo(std::string("Loading remote configs, online = ") + (orvel.IsLoggedIn() ? "True" : "False"));
    // Counted before the offline branch as well. Otherwise an answer to an earlier online login
    // could still arrive and replace the local data.
    m_logins++;
    if (!orvel.IsLoggedIn())
        return LoadLocalData();
    Reset();
    FetchConfigs(orvel);
    FetchForcedVersions(orvel);
}

void RemoteAppConfig::Reset()
{
    m_fetchingConfigs = true;
    m_fetchingForcedVersions = true;
    // Afterwards the sections have no data until Adopt fills them, and GetData must not be called
    // on them; HasConfigData tells. Whoever holds the shared pointer to the old data can go on
    // reading it.
    ForEachInstance([](auto& section, auto) { section.SetConfigData(nullptr); });
    m_forcedVersionsData.reset();
    m_forcedVersion.clear();
}

void RemoteAppConfig::FetchConfigs(Orvel& orvel)
{
    // The login number is copied when the request starts. If request 3 fails after login 4 has
    // begun, the numbers differ and the failure is ignored, so it cannot wipe what login 4 has
    // loaded.
    const auto onError = [this, login = m_logins](int status, const std::string& message) {
        if (login != m_logins)
            return;
        LogError("Failed to Fetch Orvel AppConfig err=" + std::to_string(status) + ". " + message + " defaulting to local configs");
        LoadLocalData();
    };
    Nimb::AppConfiguration* service = orvel.GetAppConfig();
    if (!service)
        return onError(0, "there is no such service");
    // The user's id is taken now, because another user may be current when the answer comes. The
    // service is kept as a plain pointer and asked for its signature only then, so it has to live
    // that long.
    service->Fetch([this, login = m_logins, userId = m_userPrefs->GetCurrentUserId(), service](
                       const std::string& json) { OnFetched(login, userId, json, service->GetSignature()); },
        onError);
}

void RemoteAppConfig::OnFetched(int login, const std::string& userId, const std::string& json, const std::string& signature)
{
    const std::optional<RemoteAppConfigData> data = Parse(json, m_shipped);
    // Saved even when the login is out of date, since the path belongs to the user who asked. If
    // A's answer arrives after B has logged in, A's file is updated and nothing else changes. Text
    // that cannot be parsed never replaces a saved file.
    if (data)
        m_folder->Write(GetLocalConfigFile(userId), json);
    if (login != m_logins)
        return;
    if (!data)
        return LoadLocalData();
    // The user can change without a new login being counted. Signature and sections are taken over
    // only if the answer still belongs to the current user.
    if (userId == m_userPrefs->GetCurrentUserId()) {
        m_configSignature = signature;
        m_userPrefs->SetString(KeyLastConfigSignature, signature);
        Adopt(*data);
    }
    m_fetchingConfigs = false;
}

void RemoteAppConfig::FetchForcedVersions(Orvel& orvel)
{
    // Runs independently of FetchConfigs. If that one fails first, LoadLocalData uses the saved
    // list, and this answer, which has the same login number, can still replace it.
    orvel.LoadAssets(
        {FORCED_VERSIONS_FILE_NAME},
        [this, login = m_logins](const Nimb::Assets::Files& files) {
            if (login != m_logins)
                return;
            const auto file = files.find(FORCED_VERSIONS_FILE_NAME);
            const std::string text = file == files.end() ? "" : ReadFile(file->second).value_or("");
            m_folder->Write(FORCED_VERSIONS_FILE_NAME, text);
            SetForcedVersionsData(text);
            m_fetchingForcedVersions = false;
        },
        [this, login = m_logins](const Nimb::Assets::Failure& failure) {
            if (login != m_logins)
                return;
            LogWarning("Failed to download ForcedVersions data: " + failure.message);
            // Only the flag changes here; a forced version that LoadLocalData may have found in
            // the meantime stays in force.
            m_fetchingForcedVersions = false;
        });
}

std::string RemoteAppConfig::GetLocalConfigFile(const std::string& userId) const
{
    // Another version may understand other things.
    std::string version = m_build->buildVersion;
    // Version 1.4.0 gives the file name appConfig_1_4_0.json, so each version of the game reads
    // only files that it wrote itself.
    std::ranges::replace(version, '.', '_');
    return m_userPrefs->GetUserDataPath(userId) + "/appConfig_" + version + ".json";
}

std::optional<RemoteAppConfigData> RemoteAppConfig::ReadLocalConfig() const
{
    std::optional<RemoteAppConfigData> data;
    // The result stays empty if the folder never hands a text to this function; LoadLocalData then
    // falls back on the shipped data.
    m_folder->Read(GetLocalConfigFile(m_userPrefs->GetCurrentUserId()), [&](const std::string& json) {
        data = RemoteAppConfigData::Parse(json, *m_shipped.gameConfig);
        return true;
    });
    return data;
}

void RemoteAppConfig::LoadLocalData()
{
    Reset();
    // The saved file replaces the shipped data as a whole. After the Reset above, a section that
    // is missing from the chosen data stays empty.
    Adopt(ReadLocalConfig().value_or(m_shipped));
    m_fetchingConfigs = false;
    if (const std::optional<std::string> versions = m_folder->Read(FORCED_VERSIONS_FILE_NAME))
        SetForcedVersionsData(*versions);
    m_fetchingForcedVersions = false;
}

// Does not call Reset, so sections missing from the text keep their present data. Text that cannot
// be parsed still leads to Adopt, and so the signals are sent in that case too.
void RemoteAppConfig::SetFromJson(std::string_view json) { Adopt(Parse(json, m_shipped).value_or(RemoteAppConfigData())); }

void RemoteAppConfig::SetForcedVersionsData(std::string_view json)
{
    LogInfo("[RemoteAppConfig.SetForcedVersionsData]");
    try {
        // If this throws, the member keeps its former value. After a Reset that is none, and the
        // method ends at the test below.
        m_forcedVersionsData = JsonHelper::Deserialize<ForcedVersions>(json, FORCED_VERSIONS_FILE_NAME);
    } catch (const JsonException& error) {
        LogWarning(std::string("Failed to parse forced version JSON:") + error.what());
    }
    if (!m_forcedVersionsData)
        return;
    const std::string& channel = m_build->orvelDistributionChannel;
    // Assigned even when empty, so a newer list that permits this version also lifts an earlier
    // ban.
    m_forcedVersion = m_forcedVersionsData->FindRequiredVersion(m_build->buildVersion, channel);
    if (m_forcedVersion.empty())
        return;
    LogWarning("Forced version found: " + m_forcedVersion + " for version: " + m_build->buildVersion + " and distribChannel: " + channel);
    if (m_screens)
        m_screens->Show(ForcedUpdateScreen{.storeAddress = m_forcedVersionsData->GetStoreAddress(channel)});
}

// Pairs each section with the member of RemoteAppConfigData that fills it. Reset and Adopt both go
// through this list, so a new section needs just one line here to be emptied and filled like the
// others. The types differ from pair to pair, which is why the visitors take auto parameters.
template <class Visit> void RemoteAppConfig::ForEachInstance(Visit visit)
{
    visit(m_gameConfig, &RemoteAppConfigData::gameConfig);
    visit(m_tutorialConfig, &RemoteAppConfigData::tutorialConfig);
    visit(m_nicknames, &RemoteAppConfigData::nicknames);
    visit(m_playerProfileConfig, &RemoteAppConfigData::playerProfileConfig);
    visit(m_rewardConfig, &RemoteAppConfigData::rewardConfig);
    visit(m_gachaConfig, &RemoteAppConfigData::gachaConfig);
    visit(m_shopConfig, &RemoteAppConfigData::shopConfig);
    visit(m_targetedOfferConfig, &RemoteAppConfigData::targetedOfferConfig);
    visit(m_dailyQuestConfig, &RemoteAppConfigData::dailyQuestConfig);
    visit(m_badgeConfig, &RemoteAppConfigData::badgeConfig);
}

void RemoteAppConfig::Adopt(const RemoteAppConfigData& data)
{
    ForEachInstance([&](auto& section, auto loaded) {
        // A part that the data lacks leaves its section as it is. The others share the loaded data
        // through its pointer instead of copying it.
        if (data.*loaded)
            section.SetConfigData(data.*loaded);
    });
    // This signal carries the service itself, and GameConfig copies its sections from it. The
    // second signal carries nothing and is sent after it, for those who only need to know that the
    // configurations are there.
    Dispatch<GameSignals::RemoteConfigsLoaded>(*this);
    Dispatch<GameSignals::AllConfigsReady>();
}

}
