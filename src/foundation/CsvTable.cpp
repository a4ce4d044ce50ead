/*
 * Grows the grid on access, even when a cell is only read, and writes it out as quoted lines.
 */
#include "foundation/CsvTable.h"
#include <stdexcept>

namespace zarn {

std::string& CsvTable::operator()(int row, int column)
{
    if (column < 0)
        throw std::out_of_range("CsvTable: there is no column " + std::to_string(column));
    Row& cells = GetRow(row);
    // Asking for column 3 of a row with one cell adds three empty cells. Growing can move the
    // row's cells, so earlier references into it may no longer hold.
    if (cells.size() <= static_cast<std::size_t>(column))
        cells.resize(column + 1);
    return cells[column];
}

CsvTable::Row& CsvTable::GetRow(int row)
{
    if (row < 0)
        throw std::out_of_range("CsvTable: there is no row " + std::to_string(row));
    if (m_table.size() <= static_cast<std::size_t>(row))
        m_table.resize(row + 1);
    return m_table[row];
}

std::string CsvTable::ToString() const
{
    std::string text;
    for (const Row& row : m_table) {
        for (std::size_t column = 0; column < row.size(); column++)
            text += (column == 0 ? "\"" : ",\"") + row[column] + '"';
        text += '\n';
    }
    return text;
}

}
