#include "engine/draw/LetterShape.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace engine {

namespace {

constexpr float FAR = 1e10f;
constexpr float SOFT_SHARE = 0.35F;

// A short straight piece of the outline, as seen by one pixel that it cuts. Places are in pixels.
struct OutlinePiece {
    Vec2 middle;
    // Points into the letter.
    Vec2 inwards;
};

// How far the middle of a pixel is from an outline that leaves it with this coverage, if the outline runs straight across.
float GetWayToOutline(Vec2 inwards, float coverage)
{
    const float steep = std::max(std::abs(inwards.x), std::abs(inwards.y));
    const float flat = std::min(std::abs(inwards.x), std::abs(inwards.y));
    const float rest = std::min(coverage, 1 - coverage);
    // Close to a corner of the pixel only a triangle is left of the one side.
    const float way = rest * 2 * steep < flat ? (steep + flat) / 2 - std::sqrt(2 * steep * flat * rest) : (0.5F - rest) * steep;
    return coverage < 0.5F ? way : -way;
}

float GetCoverage(const LetterMask& mask, int x, int y)
{
    const bool isOutside = x < 0 || y < 0 || x >= mask.width || y >= mask.height;
    return isOutside ? 0 : static_cast<float>(mask.coverage[static_cast<std::size_t>(y) * mask.width + x]) / 255;
}

// Where the letter lies, seen from a pixel at its edge.
Vec2 GetInwards(const LetterMask& mask, int x, int y)
{
    Vec2 inwards;
    for (int up = -1; up <= 1; up++)
        for (int right = -1; right <= 1; right++) {
            const float weight = up && right ? 1 : std::numbers::sqrt2_v<float>;
            inwards += Vec2{static_cast<float>(right), static_cast<float>(up)} * (weight * GetCoverage(mask, x + right, y + up));
        }
    // Both sides of a hair look the same.
    return inwards.GetSquaredLength() > 1e-6f ? inwards.GetNormalized() : Vec2{0, 1};
}

bool IsAtOutline(const LetterMask& mask, int x, int y)
{
    const float coverage = GetCoverage(mask, x, y);
    const auto isClear = [&](int right, int up) { return GetCoverage(mask, x + right, y + up) == 0; };
    return coverage > 0 && (coverage < 1 || isClear(-1, 0) || isClear(1, 0) || isClear(0, -1) || isClear(0, 1));
}

float GetSquaredDistance(const OutlinePiece& piece, Vec2 at)
{
    // A little longer than a pixel, so that neighboring pieces meet.
    constexpr float HALF_LENGTH = 0.6F;
    const Vec2 way = at - piece.middle;
    const float across = way.x * piece.inwards.x + way.y * piece.inwards.y;
    const float along = std::max(std::abs(way.x * piece.inwards.y - way.y * piece.inwards.x) - HALF_LENGTH, 0.0F);
    return across * across + along * along;
}

// Tells for every pixel which piece of an outline is the nearest one. The pieces spread from neighbor to neighbor, once to the lower
// right and once to the upper left.
class NearestPieces {
public:
    NearestPieces(int width, int height)
        : m_width(width)
        , m_height(height)
        , m_pixels(static_cast<std::size_t>(width) * height)
    {
    }

    void Add(int x, int y, const OutlinePiece& piece)
    {
        m_pixels[GetIndex(x, y)] = {static_cast<int>(m_pieces.size()), GetSquaredDistance(piece, GetPlace(x, y))};
        m_pieces.push_back(piece);
    }

    void Spread()
    {
        for (int y = 1; y < m_height; y++)
            for (int x = 1; x < m_width - 1; x++)
                Ask(x, y, 1);
        for (int y = m_height - 2; y >= 0; y--)
            for (int x = m_width - 2; x > 0; x--)
                Ask(x, y, -1);
    }

    float GetDistance(int x, int y) const { return std::sqrt(m_pixels[GetIndex(x, y)].square); }

private:
    static constexpr int NONE = -1;
    struct Pixel {
        int nearest = NONE;
        float square = FAR;
    };

    std::size_t GetIndex(int x, int y) const { return static_cast<std::size_t>(y) * m_width + x; }
    static Vec2 GetPlace(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

    void Ask(int x, int y, int way)
    {
        Pixel& pixel = m_pixels[GetIndex(x, y)];
        // Neighbours mostly know the same piece.
        int asked = NONE;
        for (const std::size_t index : {GetIndex(x - way, y), GetIndex(x - 1, y - way), GetIndex(x, y - way), GetIndex(x + 1, y - way)}) {
            const int piece = m_pixels[index].nearest;
            if (piece == NONE || piece == asked || piece == pixel.nearest)
                continue;
            asked = piece;
            const float square = GetSquaredDistance(m_pieces[static_cast<std::size_t>(piece)], GetPlace(x, y));
            if (square < pixel.square)
                pixel = {piece, square};
        }
    }

    int m_width = 0;
    int m_height = 0;
    std::vector<OutlinePiece> m_pieces;
    std::vector<Pixel> m_pixels;
};

float SmoothStep(float share)
{
    const float s = std::clamp(share, 0.0F, 1.0F);
    return s * s * (3 - 2 * s);
}

}

LetterShape::LetterShape(const LetterMask& mask)
    : m_size(mask.size)
    , m_rim(static_cast<int>(REACH * mask.size) + 2)
    , m_width(mask.width + 2 * m_rim)
    , m_height(mask.height + 2 * m_rim)
    , m_foot(mask.foot + Vec2{1, 1} * static_cast<float>(m_rim))
{
    NearestPieces pieces(m_width, m_height);
    for (int y = 0; y < mask.height; y++)
        for (int x = 0; x < mask.width; x++)
            if (IsAtOutline(mask, x, y)) {
                const Vec2 inwards = GetInwards(mask, x, y);
                const Vec2 place{static_cast<float>(x + m_rim), static_cast<float>(y + m_rim)};
                pieces.Add(x + m_rim, y + m_rim, {place + inwards * GetWayToOutline(inwards, GetCoverage(mask, x, y)), inwards});
            }
    pieces.Spread();
    m_distances.reserve(static_cast<std::size_t>(m_width) * m_height);
    for (int y = 0; y < m_height; y++)
        for (int x = 0; x < m_width; x++)
            m_distances.push_back(std::copysign(pieces.GetDistance(x, y), 0.5F - GetCoverage(mask, x - m_rim, y - m_rim)));
}

// Between the four nearest pixels, counted from the middle of the first; how far outside, or negative inside, in pixels of the mask.
float LetterShape::GetDistance(Vec2 at) const
{
    const auto column = static_cast<int>(at.x);
    const auto row = static_cast<int>(at.y);
    const float* corner = &m_distances[static_cast<std::size_t>(row * m_width + column)];
    const float right = at.x - static_cast<float>(column);
    const float upper = corner[0] + (corner[1] - corner[0]) * right;
    const float lower = corner[m_width] + (corner[m_width + 1] - corner[m_width]) * right;
    return upper + (lower - upper) * (at.y - static_cast<float>(row));
}

LetterMask LetterShape::Draw(float pixelSize, float grown, float fringe) const
{
    const float scale = pixelSize / m_size;
    // Only what the letter and its fringe can reach.
    const float spared = static_cast<float>(m_rim) - (grown + fringe) * m_size;
    const Vec2 foot = (m_foot - Vec2{spared, spared}) * scale;
    LetterMask mask{.size = pixelSize};
    mask.foot = {std::ceil(foot.x) + 1, std::ceil(foot.y) + 1};
    mask.width = static_cast<int>(std::ceil((static_cast<float>(m_width) - 2 * spared) * scale)) + 3;
    mask.height = static_cast<int>(std::ceil((static_cast<float>(m_height) - 2 * spared) * scale)) + 3;
    mask.coverage.reserve(static_cast<std::size_t>(mask.width) * mask.height);

    // A fringe is solid for most of its way. The outline itself is always one pixel soft.
    const bool isLetter = fringe == 0;
    // Small letters look at several points of each pixel, so that narrow gaps stay open.
    const int points = scale < 0.75F ? 2 : 1;
    const float softness = std::max(fringe * pixelSize * SOFT_SHARE, 1 / static_cast<float>(points));
    const float end = (grown + fringe) * pixelSize + (isLetter ? softness / 2 : 0);
    // From 0, where nothing is covered any more, to 1, where all is.
    const auto look = [&](Vec2 at) { return (end - GetDistance(at) * scale) / softness; };
    const auto cover = [&](float left) { return isLetter ? std::clamp(left, 0.0F, 1.0F) : SmoothStep(left); };
    // Where a quarter, the middle and three quarters of every row or column lie in the known distances.
    using Places = std::vector<std::array<float, 3>>;
    const auto locate = [scale](int count, float maskFoot, float foot, int size) {
        Places places(static_cast<std::size_t>(count));
        for (int i = 0; i < count; i++)
            for (int part = 0; part < 3; part++) {
                const float place = (static_cast<float>(i) + 0.25F * static_cast<float>(part + 1) - maskFoot) / scale + foot;
                places[static_cast<std::size_t>(i)][static_cast<std::size_t>(part)]
                    = std::clamp(place - 0.5F, 0.0F, static_cast<float>(size) - 1.001F);
            }
        return places;
    };
    const Places columns = locate(mask.width, mask.foot.x, m_foot.x, m_width);
    const Places rows = locate(mask.height, mask.foot.y, m_foot.y, m_height);
    const auto coverPixel = [&](const std::array<float, 3>& x, const std::array<float, 3>& y) {
        const float middle = look({x[1], y[1]});
        if (points == 1 || middle * softness < -1 || (middle - 1) * softness > 1)
            return cover(middle);
        return (cover(look({x[0], y[0]})) + cover(look({x[2], y[0]})) + cover(look({x[0], y[2]})) + cover(look({x[2], y[2]}))) / 4;
    };
    for (const auto& row : rows)
        for (const auto& column : columns)
            mask.coverage.push_back(static_cast<std::uint8_t>(coverPixel(column, row) * 255 + 0.5F));
    return mask;
}

}
