#include "engine/draw/LetterShape.h"
#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

namespace {

constexpr float FAR = 1e10f;
constexpr float SOFT_SHARE = .35f;

// Replaces squared distances along one row or column with those to the nearest point of it: the lower envelope of the
// parabolas that stand on its points.
class Envelope {
public:
    explicit Envelope(int longest)
        : m_values(longest)
        , m_roots(longest)
        , m_borders(longest + 1)
    {
    }

    void Apply(float* first, int count, int step)
    {
        int roots = 0;
        for (int i = 0; i < count; ++i) {
            m_values[i] = first[i * step];
            if (m_values[i] >= FAR)
                continue;
            float border = -FAR;
            while (roots > 0 && (border = Cross(i, m_roots[roots - 1])) <= m_borders[roots - 1])
                --roots;
            m_roots[roots] = i;
            m_borders[roots] = border;
            ++roots;
        }
        if (roots == 0)
            return;
        m_borders[roots] = FAR;
        for (int i = 0, root = 0; i < count; ++i) {
            while (m_borders[root + 1] < static_cast<float>(i))
                ++root;
            const auto away = static_cast<float>(i - m_roots[root]);
            first[i * step] = m_values[m_roots[root]] + away * away;
        }
    }

private:
    float Cross(int right, int left) const
    {
        const auto r = static_cast<float>(right);
        const auto l = static_cast<float>(left);
        return (m_values[right] - m_values[left] + r * r - l * l) / (2 * (r - l));
    }

    std::vector<float> m_values;
    std::vector<int> m_roots;
    std::vector<float> m_borders;
};

void SpreadDistances(std::vector<float>& squares, int width, int height)
{
    Envelope envelope(std::max(width, height));
    for (int x = 0; x < width; ++x)
        envelope.Apply(&squares[x], height, width);
    for (int y = 0; y < height; ++y)
        envelope.Apply(&squares[static_cast<std::size_t>(y) * width], width, 1);
}

float SmoothStep(float share)
{
    const float s = std::clamp(share, 0.f, 1.f);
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
    std::vector<float> inside(static_cast<std::size_t>(m_width) * m_height, 0);
    m_distances.assign(inside.size(), FAR);
    for (int y = 0; y < mask.height; ++y) {
        for (int x = 0; x < mask.width; ++x) {
            const float coverage = static_cast<float>(mask.coverage[static_cast<std::size_t>(y) * mask.width + x]) / 255;
            if (coverage == 0)
                continue;
            // A pixel that is partly covered tells where between its neighbours the outline runs.
            const float toOutline = coverage - .5f;
            const std::size_t at = static_cast<std::size_t>(y + m_rim) * m_width + x + m_rim;
            m_distances[at] = coverage == 1 || toOutline > 0 ? 0 : toOutline * toOutline;
            inside[at] = coverage == 1 ? FAR : toOutline > 0 ? toOutline * toOutline : 0;
        }
    }
    SpreadDistances(m_distances, m_width, m_height);
    SpreadDistances(inside, m_width, m_height);
    for (std::size_t i = 0; i < inside.size(); ++i)
        m_distances[i] = std::sqrt(m_distances[i]) - std::sqrt(inside[i]);
}

// Between the four nearest pixels; how far outside, or negative inside, in pixels of the mask.
float LetterShape::GetDistance(Vec2 at) const
{
    const float x = std::clamp(at.x - .5f, 0.f, static_cast<float>(m_width) - 1.001f);
    const float y = std::clamp(at.y - .5f, 0.f, static_cast<float>(m_height) - 1.001f);
    const auto column = static_cast<std::size_t>(x);
    const auto row = static_cast<std::size_t>(y);
    const float* corner = &m_distances[row * m_width + column];
    const float right = x - static_cast<float>(column);
    const float upper = corner[0] + (corner[1] - corner[0]) * right;
    const float lower = corner[m_width] + (corner[m_width + 1] - corner[m_width]) * right;
    return upper + (lower - upper) * (y - static_cast<float>(row));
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
    const int points = scale < .75f ? 2 : 1;
    const float softness = std::max(fringe * pixelSize * SOFT_SHARE, 1 / static_cast<float>(points));
    const float end = (grown + fringe) * pixelSize + (isLetter ? softness / 2 : 0);
    // From 0, where nothing is covered any more, to 1, where all is.
    const auto look = [&](float x, float y) { return (end - GetDistance((Vec2{x, y} - mask.foot) / scale + m_foot) * scale) / softness; };
    const auto cover = [&](float left) { return isLetter ? std::clamp(left, 0.f, 1.f) : SmoothStep(left); };
    const auto coverPixel = [&](int column, int row) {
        const auto x = static_cast<float>(column);
        const auto y = static_cast<float>(row);
        const float middle = look(x + .5f, y + .5f);
        if (points == 1 || middle * softness < -1 || (middle - 1) * softness > 1)
            return cover(middle);
        return (cover(look(x + .25f, y + .25f)) + cover(look(x + .75f, y + .25f)) + cover(look(x + .25f, y + .75f)) + cover(look(x + .75f, y + .75f)))
            / 4;
    };
    for (int row = 0; row < mask.height; ++row)
        for (int column = 0; column < mask.width; ++column)
            mask.coverage.push_back(static_cast<std::uint8_t>(coverPixel(column, row) * 255 + .5f));
    return mask;
}

}
