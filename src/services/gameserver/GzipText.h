#pragma once
#include <string>
#include <string_view>

namespace zarn {

// Whether the bytes begin as a gzip file does.
bool IsGzip(std::string_view bytes);
// Throws when the bytes are damaged, or when there is more text in them than mostBytes.
std::string InflateGzip(std::string_view bytes, std::size_t mostBytes);

}
