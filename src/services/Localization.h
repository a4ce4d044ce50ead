#pragma once
#include "engine/scene/Service.h"
#include "services/ILocalization.h"
#include "services/Locale.h"
#include "services/LocalizationTools.h"
#include <array>
#include <filesystem>

namespace engine {
class Container;
class Preferences;
class Runtime;
}

namespace zarn {

class IAssets;
class Orvel;

// The texts in the language that the player chose, else in English. Those that are on the device are there from the beginning; after a
// login, the newest ones take their place.
class Localization : public engine::Service, public ILocalization {
public:
    static constexpr const char* DEFAULT_LOCALE = "en-US";
    static constexpr const char* LOCALIZATION_ASSET_NAME = "strings.csv";
    static constexpr const char* CACHED_STRINGS_KEY = "cached_strings";
    static constexpr const char* KEY_SELECTED_LOCALE = "selected_locale";
    static constexpr std::array SupportedLocales{
        "en-US", "fr-FR", "it-IT", "de-DE", "es-ES", "pt-BR", "zh-S", "zh-T", "ja-JP", "ko-KR", "ru-RU", "tr-TR", "pl-PL", "id-ID"};

    // The folder holds the texts that came with the game.
    Localization(engine::Runtime& runtime, std::string folder);
    void Inject(engine::Container& services);
    void Initialize();

    std::string GetString(std::string_view key) const override;
    const std::string& GetCurrentLocale() const override { return m_locale; }
    // Texts that are already shown stay as they are.
    void SetLocale(const std::string& localeId);
    engine::Signal<const std::string&> LocaleChanged;

    // The texts of this run have been found: nothing newer comes until the next login.
    bool IsStringsLoaded() const { return m_stringsLoaded; }

    static std::string DetectLocale() { return DEFAULT_LOCALE; }
    // What the device speaks.
    static Locale ReadLocaleId();

    // The table that was downloaded last; empty when there is none.
    std::string GetCachedStringsPath() const;
    void SetCachedStringsPath(const std::string& path);

private:
    // A downloaded table, and what was read from it.
    struct Source {
        std::string path;
        std::filesystem::file_time_type written;
        std::string locale;
        bool operator==(const Source&) const = default;
    };

    void OnOrvelLogin(const Orvel& orvel);
    void DownloadFromOrvel();
    void LoadLocalData();
    void LoadBundledStrings();
    bool LoadStringsFromFile(const std::string& path);

    const LocalizationTools m_tools;
    engine::Preferences* m_device = nullptr;
    // None in a game without a backend.
    IAssets* m_assets = nullptr;
    std::string m_locale = DEFAULT_LOCALE;
    LocalizationTools::Strings m_strings;
    // Empty while they are those that came with the game.
    Source m_source;
    bool m_stringsLoaded = false;
};

}
