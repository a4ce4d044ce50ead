#pragma once
#include "engine/core/Enumeration.h"
#include <cstdint>
#include <string>
#include <string_view>

namespace zarn::StringUtils {

// "12.5" for 13,107,200 bytes.
std::string BytesToMegaBytes(std::int64_t bytes);
// "extra_moves" for "ExtraMoves": how the server and the analytics write our names.
std::string ToLowerSnakeCase(std::string_view name);
template <class E>
requires std::is_enum_v<E> std::string ToLowerSnakeCase(E value) { return ToLowerSnakeCase(engine::GetEnumeratorName(value)); }

}
