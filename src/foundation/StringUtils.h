#pragma once
#include "engine/core/Enumeration.h"
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace zarn::StringUtils {

// The whole text as a whole number; none when it is anything else.
std::optional<int> ParseNumber(std::string_view text);
// A name that nothing else has: 32 random digits as in "0f8b1c2e-5d3a-4e6f-9a7b-1c2d3e4f5a6b".
std::string MakeGuid();

// "12.5" for 13,107,200 bytes.
std::string BytesToMegaBytes(std::int64_t bytes);
// "extra_moves" for "ExtraMoves": how the server and the analytics write our names.
std::string ToLowerSnakeCase(std::string_view name);
template <class E>
requires std::is_enum_v<E> std::string ToLowerSnakeCase(E value) { return ToLowerSnakeCase(engine::GetEnumeratorName(value)); }

}
