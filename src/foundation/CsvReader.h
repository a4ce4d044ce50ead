#pragma once
#include "foundation/CsvTable.h"
#include <string_view>

namespace zarn::CsvReader {

// Reads comma-separated text. Cells lose the quotes around them, keep doubled quotes doubled and may span lines:
// a cell that opens with a quote goes on until a field ends with one. On the way its line breaks, and the commas
// that cut it, become line feeds.
CsvTable ReadCsv(std::string_view csvText);

}
