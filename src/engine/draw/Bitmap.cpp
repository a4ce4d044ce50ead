/*
 * Works on pixels in memory alone: colors are scaled by alpha in place, while a rim needs a larger
 * copy.
 */
#include "engine/draw/Bitmap.h"
#include <algorithm>

namespace engine {

void Premultiply(Bitmap& bitmap)
{
    for (std::uint32_t& pixel : bitmap.argb) {
        const std::uint32_t alpha = pixel >> 24;
        // Adding 127 rounds to the nearest: 200 at alpha 128 gives 25727 / 255 = 100.
        const auto channel = [&](int shift) { return ((pixel >> shift & 255) * alpha + 127) / 255 << shift; };
        pixel = alpha << 24 | channel(16) | channel(8) | channel(0);
    }
}

Bitmap AddRim(const Bitmap& bitmap, int rim)
{
    Bitmap result{bitmap.width + 2 * rim, bitmap.height + 2 * rim, {}};
    // New pixels are zero, so the rim is clear.
    result.argb.resize(static_cast<std::size_t>(result.width * result.height));
    for (int y = 0; y < bitmap.height; y++)
        std::copy_n(bitmap.argb.begin() + y * bitmap.width, bitmap.width, result.argb.begin() + (y + rim) * result.width + rim);
    return result;
}

}
