#include "services/Localization.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "foundation/CsvReader.h"
#include <algorithm>

using namespace engine;

namespace zarn {

Localization::Localization(std::string file)
    : m_file(std::move(file))
{
    SetLocale(std::string(DEFAULT_LOCALE));
}

void Localization::SetLocale(std::string locale)
{
    m_locale = std::move(locale);
    m_strings.clear();
    if (const std::optional<std::string> text = ReadFile(m_file))
        Read(CsvReader::ReadCsv(*text));
    else
        LogError("no texts: " + m_file + " cannot be read");
}

void Localization::Read(CsvTable table)
{
    const CsvTable::Row header = table.GetRow(0);
    const auto keys = std::ranges::find(header, "KEY");
    const auto texts = std::ranges::find(header, m_locale);
    if (keys == header.end() || texts == header.end()) {
        LogError(m_file + " has no column KEY, or none for " + m_locale);
        return;
    }
    for (int row = 1; row < table.GetRowsCount(); ++row) {
        // Copies, because a short row grows when its next cell is asked for.
        const std::string key = table(row, static_cast<int>(keys - header.begin()));
        if (key.empty())
            continue;
        const std::string text = table(row, static_cast<int>(texts - header.begin()));
        if (!m_strings.insert_or_assign(key, text).second)
            LogWarning(m_file + " has the key " + key + " more than once");
    }
}

std::string Localization::GetString(std::string_view key) const
{
    const auto found = m_strings.find(key);
    return found == m_strings.end() ? std::string(key) : found->second;
}

}
