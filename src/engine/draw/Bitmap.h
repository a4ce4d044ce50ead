#pragma once
#include <cstdint>
#include <vector>

namespace engine {

// Pixels as textures take them, row by row from the top: alpha, red, green and blue in one number.
struct Bitmap {
    int width = 0;
    int height = 0;
    std::vector<std::uint32_t> argb;
};

// Multiplies the colors with alpha, so that clear pixels count for nothing where pixels are mixed.
void Premultiply(Bitmap& bitmap);
// The same with so many clear pixels on every side.
Bitmap AddRim(const Bitmap& bitmap, int rim);

}
