#pragma once
#include "engine/core/Geometry.h"
#include <cstdint>

namespace zarn::ColorUtils {

// 0xFF8000FF is an orange that hides what is behind it: red, green, blue, alpha.
constexpr engine::Color HexToColor(std::uint32_t rgba)
{
    const auto channel = [rgba](int shift) { return static_cast<float>(rgba >> shift & 0xFF) / 255; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

}
