#pragma once
#include "engine/core/Describe.h"
#include <map>
#include <optional>
#include <string>

namespace zarn {

class CsvTable;

// Reads the texts of one language from tables with one line for each key and one column for each language.
class LocalizationTools {
public:
    using Strings = std::map<std::string, std::string, std::less<>>;

    // What is said when the table has no such text.
    struct Data {
        std::map<std::string, std::string> strings = {};
    };

    // The folder holds the table that came with the game.
    explicit LocalizationTools(std::string folder);

    Strings GetStrings(const std::string& locale) const;
    // Laid over the texts that came with the game, whose newest an older table does not know. None when the file is no table with this
    // language.
    std::optional<Strings> GetStringsFromFile(const std::string& path, const std::string& locale) const;
    Strings GetDefaultStrings() const;
    static Strings ReadFromJson(const std::string& json);
    // False when there is no such column; then nothing changes.
    static bool ReadFromCsv(CsvTable& table, const std::string& locale, Strings& strings);

private:
    const std::string m_folder;
};
BOOST_DESCRIBE_STRUCT(LocalizationTools::Data, (), (strings))

}
