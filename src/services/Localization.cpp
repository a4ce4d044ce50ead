/*
 * Keeps the table of texts for the current locale and replaces it as better sources appear.
 * Initialize loads the cached download, or the bundled texts if that fails; a login then fetches
 * the newest table through IAssets. m_source remembers which file, write time and locale the texts
 * came from, so that an unchanged table is not read twice.
 */
#include "services/Localization.h"
#include "engine/core/Log.h"
#include "engine/core/Preferences.h"
#include "engine/scene/Container.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/backend/IAssets.h"
#include <algorithm>
#include <cstdlib>
#include <filesystem>

using namespace engine;

namespace zarn {

Localization::Localization(Runtime& runtime, std::string folder)
    : Service(runtime)
    , m_tools(std::move(folder))
{
}

void Localization::Inject(Container& services)
{
    services.Get(m_device);
    m_assets = services.Find<IAssets>();
}

void Localization::Initialize()
{
    // A stored locale that is not in the list, or none at all, leaves the default in place.
    if (const std::string chosen = m_device->GetString(KEY_SELECTED_LOCALE); std::ranges::find(SupportedLocales, chosen) != SupportedLocales.end())
        m_locale = chosen;
    LoadLocalData();
    Listen<GameSignals::OnOrvelLogin>([this](const Orvel& orvel) { OnOrvelLogin(orvel); });
}

std::string Localization::GetString(std::string_view key) const
{
    const auto found = m_strings.find(key);
    return found == m_strings.end() ? std::string(key) : found->second;
}

// The order matters: loading reads m_locale, and listeners are told last so that they already find
// the new texts. The locale is not checked here, but Initialize accepts only supported ones at the
// next start.
void Localization::SetLocale(const std::string& localeId)
{
    m_locale = localeId;
    m_device->SetString(KEY_SELECTED_LOCALE, localeId);
    LoadLocalData();
    LocaleChanged.Dispatch(localeId);
}

Locale Localization::ReadLocaleId()
{
    // As in "de_DE.UTF-8".
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        const std::string text = value ? value : "";
        // For "de_DE.UTF-8" the underscore is at 2 and the dot at 5, so the country has 5 - 2 - 1
        // = 2 letters: "DE". Without a suffix the count is huge and substr stops at the end. A
        // value such as "C" has no underscore, and the next variable is tried.
        if (const std::size_t middle = text.find('_'); middle != text.npos)
            return {.languageCode = text.substr(0, middle), .localeCode = text.substr(middle + 1, text.find_first_of(".@") - middle - 1)};
    }
    return {};
}

std::string Localization::GetCachedStringsPath() const { return m_device->GetString(CACHED_STRINGS_KEY); }

void Localization::SetCachedStringsPath(const std::string& path) { m_device->SetString(CACHED_STRINGS_KEY, path); }

void Localization::OnOrvelLogin(const Orvel& orvel)
{
    // Without a backend or a login nothing will be downloaded, so the local texts count as final.
    if (m_assets && orvel.IsLoggedIn())
        DownloadFromOrvel();
    else
        m_stringsLoaded = true;
}

void Localization::DownloadFromOrvel()
{
    m_assets->Load(
        {LOCALIZATION_ASSET_NAME},
        [this](const IAssets::Files& files) {
            const std::string& path = files.at(LOCALIZATION_ASSET_NAME);
            // The path is stored only once the table has been read, so a bad download does not
            // replace the last good one.
            if (LoadStringsFromFile(path))
                SetCachedStringsPath(path);
            else
                LoadLocalData();
            m_stringsLoaded = true;
        },
        [this](const std::string& message) {
            LogError(message);
            LoadLocalData();
            m_stringsLoaded = true;
        });
}

void Localization::LoadLocalData()
{
    const std::string path = GetCachedStringsPath();
    std::error_code ignored;
    if (path.empty() || !std::filesystem::exists(path, ignored) || !LoadStringsFromFile(path))
        LoadBundledStrings();
}

void Localization::LoadBundledStrings()
{
    m_strings = m_tools.GetStrings(m_locale);
    // Forgetting the file makes a later load of it read it again instead of taking the bundled
    // texts for its contents.
    m_source = {};
}

bool Localization::LoadStringsFromFile(const std::string& path)
{
    std::error_code ignored;
    // The locale is part of the comparison because the same file yields other texts after
    // SetLocale.
    const Source source{.path = path, .written = std::filesystem::last_write_time(path, ignored), .locale = m_locale};
    // Mostly, a login brings the table that was there at the start.
    if (source == m_source)
        return true;
    std::optional<LocalizationTools::Strings> strings = m_tools.GetStringsFromFile(path, m_locale);
    // The former texts and m_source stay untouched on failure; the caller decides what to load
    // instead.
    if (!strings)
        return false;
    m_strings = std::move(*strings);
    m_source = source;
    return true;
}

}
