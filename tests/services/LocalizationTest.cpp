/*
 * Checks which text the player gets to read: from the shipped tables, from a newer one that the
 * backend serves, or from the last good one after a restart. The fixture keeps folder, preferences
 * and backend for the whole test, while Begin replaces the container and the Localization, which
 * is how a restart is played. LogIn then sends the signal on which Localization asks for a newer
 * table. The tests at the end use the reading tools directly, without a game around them.
 */
#include "services/Localization.h"
#include "engine/core/Files.h"
#include "engine/core/TemporaryFolder.h"
#include "foundation/CsvReader.h"
#include "services/LocalizedNumbers.h"
#include "services/ServiceSignals.h"
#include "services/backend/IAssets.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

// Serves one table.
class TableServer : public IAssets {
public:
    // The path of the file to serve, as returned by Write, not its content. Empty means that
    // loading fails.
    std::string table;

    // Calls back before it returns, so a test can look at the texts right after LogIn.
    void Load(std::vector<std::string>, std::function<void(const Files&)> onSuccess, std::function<void(const std::string&)> onError) override
    {
        if (table.empty())
            onError("no table");
        else
            onSuccess({{"strings.csv", table}});
    }
    std::string GetChecksum(const std::string&) const override { return {}; }
};

// The texts in a game that has its texts from this folder.
class LocalizationTest : public testing::Test {
protected:
    LocalizationTest() { Begin(); }

    // The game starts, as it does after having been closed.
    void Begin()
    {
        // The texts go before the container from which they were injected is replaced.
        m_texts.reset();
        m_services.emplace();
        m_services->Offer(m_device);
        m_services->Offer<IAssets>(m_server);
        m_texts.emplace(m_runtime, CONTENT_FOLDER + "/strings");
        m_texts->Inject(*m_services);
        m_texts->Initialize();
    }

    void LogIn(bool isOnline)
    {
        // Set before the signal, as its listeners are handed this very object.
        m_orvel.isOnline = isOnline;
        m_runtime.GetSignals().Get<GameSignals::OnOrvelLogin>().Dispatch(m_orvel);
    }

    std::string Write(const std::string& name, const std::string& text)
    {
        engine::WriteFileSafely(m_folder.GetPath() + "/" + name, text);
        return m_folder.GetPath() + "/" + name;
    }

    // The order matters: the user folder needs the path, and preferences and backend need the
    // runtime. On the way out, the texts are destroyed first, before all that they use.
    engine::TemporaryFolder m_folder;
    engine::Runtime m_runtime;
    engine::UserFolder m_userFolder{m_folder.GetPath()};
    engine::Preferences m_device{m_runtime, m_userFolder};
    TestOrvel m_orvel{m_runtime};
    TableServer m_server;
    std::optional<engine::Container> m_services;
    std::optional<Localization> m_texts;
};

}

TEST_F(LocalizationTest, SpeaksThePlayersLanguage)
{
    EXPECT_EQ(m_texts->GetString("generic.button.cancel"), "Cancel");
    m_texts->SetLocale("de-DE");
    EXPECT_EQ(m_texts->GetString("generic.button.cancel"), "Zurück");
    // A key without a text comes back as it is.
    EXPECT_EQ(m_texts->GetString("no.such.text"), "no.such.text");

    Begin();
    EXPECT_EQ(m_texts->GetString("generic.button.cancel"), "Zurück") << "the choice holds at the next start";

    const engine::LogCapture log;
    // With an unknown language even known keys come back untranslated, and the error names the
    // language.
    m_texts->SetLocale("xx-XX");
    EXPECT_EQ(m_texts->GetString("generic.button.cancel"), "generic.button.cancel");
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Table doesn't contain required columns for requested language xx-XX"));
}

TEST_F(LocalizationTest, WritesNumbersAsTheLanguageDoes)
{
    // Only separators within a number change. In "1.5, or 2.0." the comma before the space and the
    // last full stop stay, which gives "1,5, or 2,0.". Russian groups digits with a no-break
    // space, and an unknown locale leaves the text alone.
    for (const auto& [locale, text, written] :
        {std::tuple{"en-US", "45,320", "45,320"}, {"de-DE", "45,320 of 1,045,320", "45.320 of 1.045.320"}, {"de-DE", "1.5, or 2.0.", "1,5, or 2,0."},
            {"ru-RU", "1,234.5", "1\u00A0234,5"}, {"pl-PL", "999", "999"}, {"no texts", "45,320", "45,320"}}) {
        m_texts->SetLocale(locale);
        EXPECT_EQ(LocalizeNumbers(*m_texts, text), written) << locale;
    }
}

TEST_F(LocalizationTest, TakesTheNewestTextsThatItCanRead)
{
    const engine::LogCapture log;
    // Loaded means settled after a login, not merely readable: a login without a network is enough
    // to get there with the shipped texts.
    EXPECT_FALSE(m_texts->IsStringsLoaded());
    LogIn(false);
    EXPECT_TRUE(m_texts->IsStringsLoaded());
    EXPECT_EQ(m_texts->GetString("generic.button.cancel"), "Cancel");

    m_server.table = Write("newer.csv", "KEY,en-US\ngeneric.button.cancel,Never mind\n");
    LogIn(true);
    EXPECT_EQ(m_texts->GetString("generic.button.cancel"), "Never mind");
    EXPECT_EQ(m_texts->GetString("generic.popup.ok"), "OK") << "what the table does not know is said as the game came";
    EXPECT_FALSE(log.Has(engine::LogLevel::Warning, "Multiple occurrence")) << "a newer text is no mistake";
    Begin();
    {
        const engine::LogCapture login;
        LogIn(true);
        EXPECT_FALSE(login.Has(engine::LogLevel::Info, "Reading strings from")) << "the same table is not read twice at a start";
    }
    // Later without the backend, or with one that has lost its mind.
    Begin();
    // The newer table was remembered, so its text holds offline as well as when the server next
    // sends something that is no table.
    LogIn(false);
    EXPECT_EQ(m_texts->GetString("generic.button.cancel"), "Never mind");
    m_server.table = Write("broken.csv", "<html>");
    LogIn(true);
    EXPECT_EQ(m_texts->GetString("generic.button.cancel"), "Never mind");
    // What was remembered is this file. With it gone and nothing to load, only the shipped texts
    // are left.
    std::filesystem::remove(m_folder.GetPath() + "/newer.csv");
    m_server.table.clear();
    LogIn(true);
    EXPECT_EQ(m_texts->GetString("generic.button.cancel"), "Cancel");
}

TEST(LocalizationTools, LaterTextsTakeThePlaceOfEarlierOnes)
{
    const engine::LogCapture log;
    LocalizationTools::Strings strings = LocalizationTools::ReadFromJson(R"({"strings": {"twice": "default", "only": "default"}})");
    // The header is row 0, so "twice" stands in rows 2 and 4. Row 2 already warns, because the key
    // came in with the JSON. Row 3 has an empty key and is only counted, and "short" has no
    // columns and becomes an empty text.
    CsvTable table = CsvReader::ReadCsv("KEY,de-DE,en-US\nshort\ntwice,ja,yes\n,,\ntwice,ja,really\n");
    EXPECT_TRUE(LocalizationTools::ReadFromCsv(table, "en-US", strings));
    // The extra parentheses keep the commas within the braces from splitting the macro's
    // arguments.
    EXPECT_EQ(strings, (LocalizationTools::Strings{{"only", "default"}, {"short", ""}, {"twice", "really"}}));
    EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "Multiple occurrence of KEY 'twice' at row 2"));
    EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "Multiple occurrence of KEY 'twice' at row 4"));
    EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "1 empty keys found in localization table"));
    EXPECT_TRUE(LocalizationTools::ReadFromJson("{").empty());
}

TEST(LocalizationTools, WhatHasNoTranslationIsSaidInEnglish)
{
    LocalizationTools::Strings strings;
    // "new" has an empty German column and "short" has none at all; both fall back to English.
    CsvTable table = CsvReader::ReadCsv("KEY,en-US,de-DE\nboth,yes,ja\nnew,more,\nshort,less\n");
    EXPECT_TRUE(LocalizationTools::ReadFromCsv(table, "de-DE", strings));
    EXPECT_EQ(strings, (LocalizationTools::Strings{{"both", "ja"}, {"new", "more"}, {"short", "less"}}));
}

}
