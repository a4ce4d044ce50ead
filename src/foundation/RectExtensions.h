#pragma once
#include "engine/core/Geometry.h"
#include <algorithm>

namespace zarn::RectExtensions {

inline engine::Rect WithOffset(const engine::Rect& rect, engine::Vec2 offset) { return {rect.min + offset, rect.max + offset}; }

// The same area for a rectangle that was drawn up from the wrong corner.
inline engine::Rect OrderMinMax(const engine::Rect& rect)
{
    const auto [left, right] = std::minmax({rect.min.x, rect.max.x});
    const auto [bottom, top] = std::minmax({rect.min.y, rect.max.y});
    return {{left, bottom}, {right, top}};
}

}
