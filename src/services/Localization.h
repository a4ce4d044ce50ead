#pragma once
#include "services/ILocalization.h"
#include <map>

namespace zarn {

class CsvTable;

// Reads the texts from a table with one line for each key and one column for each language.
class Localization : public ILocalization {
public:
    static constexpr std::string_view DEFAULT_LOCALE = "en-US";

    explicit Localization(std::string file);

    // Reads the table anew. Texts that are already shown stay as they are.
    void SetLocale(std::string locale);

    std::string GetString(std::string_view key) const override;
    const std::string& GetCurrentLocale() const override { return m_locale; }

private:
    void Read(CsvTable table);

    std::string m_file;
    std::string m_locale;
    std::map<std::string, std::string, std::less<>> m_strings;
};

}
