#pragma once
#include <deque>
#include <string>
#include <string_view>
#include <vector>

namespace zarn {

// A grid of texts that grows wherever it is touched. What reads it treats the first row as names of the columns.
class CsvTable {
public:
    using Row = std::vector<std::string>;

    int GetRowsCount() const { return static_cast<int>(m_table.size()); }

    // The cell, or the row, is made when it does not exist yet. Both throw for negative positions.
    std::string& operator()(int row, int column);
    Row& GetRow(int row);
    void SetOrConcat(int row, int column, std::string_view text) { (*this)(row, column) += text; }

    // Every cell between quotes. Quotes inside a cell are not escaped, so such a cell does not survive the way back.
    std::string ToString() const;

private:
    std::deque<Row> m_table;
};

}
