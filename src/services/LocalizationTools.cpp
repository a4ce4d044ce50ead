/*
 * Builds the map from key to text for one locale out of up to three layers: default.json, then the
 * bundled strings.csv over it, then a downloaded table over both. GetStrings makes the first two,
 * and GetStringsFromFile adds the third. ReadFromCsv serves both tables and picks the columns by
 * the names in the first row.
 */
#include "services/LocalizationTools.h"
#include "engine/core/Files.h"
#include "engine/core/RecordCode.h"
#include "foundation/CsvReader.h"
#include "foundation/JsonHelper.h"
#include <algorithm>

using namespace engine;

template struct engine::Record<zarn::LocalizationTools::Data>;

namespace zarn {

namespace {

// Spoken where a text has no translation yet.
constexpr const char* FALLBACK_LOCALE = "en-US";

}

LocalizationTools::LocalizationTools(std::string folder)
    : m_folder(std::move(folder))
{
}

LocalizationTools::Strings LocalizationTools::GetStrings(const std::string& locale) const
{
    const std::string file = m_folder + "/strings.csv";
    LogInfo("Getting strings from local asset: " + file);
    Strings strings = GetDefaultStrings();
    CsvTable table = CsvReader::ReadCsv(ReadFile(file).value_or(""));
    // The result is ignored on purpose: if the table lacks the language, the default texts remain.
    ReadFromCsv(table, locale, strings);
    return strings;
}

std::optional<LocalizationTools::Strings> LocalizationTools::GetStringsFromFile(const std::string& path, const std::string& locale) const
{
    LogInfo("Reading strings from: " + path);
    Strings strings;
    CsvTable table = CsvReader::ReadCsv(ReadFile(path).value_or(""));
    // Unlike the bundled table, a downloaded one without the language is refused as a whole, so
    // that the caller can fall back.
    if (!ReadFromCsv(table, locale, strings))
        return std::nullopt;
    // merge keeps the keys that are already there, so downloaded texts win and the bundled ones
    // only fill the gaps.
    strings.merge(GetStrings(locale));
    return strings;
}

LocalizationTools::Strings LocalizationTools::GetDefaultStrings() const { return ReadFromJson(ReadFile(m_folder + "/default.json").value_or("")); }

LocalizationTools::Strings LocalizationTools::ReadFromJson(const std::string& json)
{
    try {
        const Data data = JsonHelper::Deserialize<Data>(json, "the default texts");
        return {data.strings.begin(), data.strings.end()};
    } catch (const JsonException& error) {
        // Broken or empty JSON costs only the default layer; the tables are still read.
        LogError(std::string("Failed to load localization:\n") + error.what());
        return {};
    }
}

bool LocalizationTools::ReadFromCsv(CsvTable& table, const std::string& locale, Strings& strings)
{
    const CsvTable::Row header = table.GetRow(0);
    const auto keys = std::ranges::find(header, "KEY");
    const auto texts = std::ranges::find(header, locale);
    if (keys == header.end() || texts == header.end()) {
        LogError("Table doesn't contain required columns for requested language " + locale);
        return false;
    }
    const auto fallback = std::ranges::find(header, FALLBACK_LOCALE);
    // The distance from the start of the header is the column's number: with "KEY,en-US,de-DE",
    // German is column 2.
    const auto read = [&](int row, CsvTable::Row::const_iterator column) { return table(row, static_cast<int>(column - header.begin())); };
    int emptyKeys = 0;
    for (int row = 1; row < table.GetRowsCount(); row++) {
        // Copies, because a short row grows when its next cell is asked for.
        const std::string key = read(row, keys);
        if (key.empty()) {
            emptyKeys++;
            continue;
        }
        std::string text = read(row, texts);
        // If the table has no column for the fallback, the text is stored empty.
        if (text.empty() && fallback != header.end())
            text = read(row, fallback);
        // The later text wins. The warning comes when the key was there before, from an earlier
        // row or from the texts passed in.
        if (!strings.insert_or_assign(key, text).second)
            LogWarning("Multiple occurrence of KEY '" + key + "' at row " + std::to_string(row));
    }
    if (emptyKeys > 0)
        LogWarning(std::to_string(emptyKeys) + " empty keys found in localization table");
    return true;
}

}
