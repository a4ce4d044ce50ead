#include "foundation/CsvReader.h"
#include <algorithm>
#include <string>
#include <vector>

namespace zarn::CsvReader {

namespace {

struct Field {
    std::string_view text = {};
    // Opened and closed on this line; the text then stands without its outer quotes.
    bool isQuoted = false;
    // Follows the field before it without a comma.
    bool isAttached = false;
};

// Where a quoted field that starts the text closes, or npos when it is empty or does not close here. Doubled
// quotes belong to the field, unless that leaves it open at the end of the line.
std::size_t FindClosingQuote(std::string_view text)
{
    std::size_t lastPossible = std::string_view::npos;
    std::size_t at = 1;
    while ((at = text.find('"', at)) != std::string_view::npos) {
        if (at > 1)
            lastPossible = at;
        if (text.substr(at + 1, 1) != "\"")
            return lastPossible;
        at += 2;
    }
    return lastPossible;
}

std::vector<Field> SplitCsvLine(std::string_view line)
{
    std::vector<Field> fields;
    bool isAttached = false;
    while (!line.empty()) {
        Field field{.isAttached = isAttached};
        std::size_t end = 0;
        const std::size_t closing = line.front() == '"' ? FindClosingQuote(line) : std::string_view::npos;
        if (closing != std::string_view::npos) {
            field.text = line.substr(1, closing - 1);
            field.isQuoted = true;
            end = closing + 1;
        } else {
            end = std::min(line.find(','), line.size());
            field.text = line.substr(0, end);
        }
        fields.push_back(field);
        isAttached = line.substr(end, 1) != ",";
        line.remove_prefix(isAttached ? end : end + 1);
    }
    return fields;
}

std::vector<std::string_view> SplitLines(std::string_view text)
{
    std::vector<std::string_view> lines;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find_first_of("\r\n"), text.size());
        lines.push_back(text.substr(0, end));
        text.remove_prefix(std::min(end + (text.substr(end, 2) == "\r\n" ? 2 : 1), text.size()));
    }
    return lines;
}

}

CsvTable ReadCsv(std::string_view csvText)
{
    CsvTable table;
    int row = 0;
    int column = 0;
    bool isInsideCell = false;
    for (const std::string_view line : SplitLines(csvText)) {
        for (const Field& field : SplitCsvLine(line)) {
            std::string text(field.text);
            bool opens = !field.isQuoted && text.starts_with('"');
            bool closes = !field.isQuoted && text.ends_with('"');
            if (text == "\"" && !isInsideCell) {
                // One quote alone cannot do both. After a quoted field it is what that field ended with, so the cell
                // goes on there.
                closes = false;
                column -= field.isAttached ? 1 : 0;
            }

            if (isInsideCell)
                text.insert(0, 1, '\n');
            if (opens) {
                text.erase(0, 1);
                isInsideCell = true;
            }
            if (closes) {
                text.pop_back();
                isInsideCell = false;
            }
            table.SetOrConcat(row, column, text);
            if (!isInsideCell)
                column++;
        }
        if (!isInsideCell) {
            column = 0;
            row++;
        }
    }
    return table;
}

}
