#include "engine/draw/LetterShape.h"
#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

namespace {

constexpr int RIM = static_cast<int>(LetterShape::REACH * LetterShape::MASK_SIZE) + 2;
constexpr float FAR = 1e10f;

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
        for (int i = 0; i < count; ++i)
            m_values[i] = first[i * step];
        int last = 0;
        m_roots[0] = 0;
        m_borders[0] = -FAR;
        m_borders[1] = FAR;
        for (int i = 1; i < count; ++i) {
            float border = Cross(i, m_roots[last]);
            while (last > 0 && border <= m_borders[last])
                border = Cross(i, m_roots[--last]);
            m_roots[++last] = i;
            m_borders[last] = border;
            m_borders[last + 1] = FAR;
        }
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
    : m_width(mask.width + 2 * RIM)
    , m_height(mask.height + 2 * RIM)
    , m_foot(mask.foot + Vec2{1, 1} * RIM)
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
            const std::size_t at = static_cast<std::size_t>(y + RIM) * m_width + x + RIM;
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
    return Lerp(Lerp(corner[0], corner[1], right), Lerp(corner[m_width], corner[m_width + 1], right), y - static_cast<float>(row));
}

LetterMask LetterShape::Draw(float pixelSize, float grown, float fringe) const
{
    const float scale = pixelSize / MASK_SIZE;
    // Only what the letter and its fringe can reach.
    const float spared = RIM - (grown + fringe) * MASK_SIZE;
    const Vec2 foot = (m_foot - Vec2{spared, spared}) * scale;
    LetterMask mask;
    mask.foot = {std::ceil(foot.x) + 1, std::ceil(foot.y) + 1};
    mask.width = static_cast<int>(std::ceil((static_cast<float>(m_width) - 2 * spared) * scale)) + 3;
    mask.height = static_cast<int>(std::ceil((static_cast<float>(m_height) - 2 * spared) * scale)) + 3;
    mask.coverage.reserve(static_cast<std::size_t>(mask.width) * mask.height);

    // Small letters look at several points of each pixel, so that narrow gaps stay open.
    const int points = scale < .75f ? 2 : 1;
    // The nearer half of a fringe is solid. The outline itself is always one pixel soft.
    const float softness = std::max(fringe * pixelSize / 2, 1 / static_cast<float>(points));
    const float end = (grown + fringe) * pixelSize + (fringe > 0 ? 0 : softness / 2);
    for (int y = 0; y < mask.height; ++y) {
        for (int x = 0; x < mask.width; ++x) {
            float covered = 0;
            for (int point = 0; point < points * points; ++point) {
                const Vec2 within
                    = Vec2{static_cast<float>(point % points) + .5f, static_cast<float>(point / points) + .5f} / static_cast<float>(points);
                const Vec2 at = (Vec2{static_cast<float>(x), static_cast<float>(y)} + within - mask.foot) / scale + m_foot;
                const float left = (end - GetDistance(at) * scale) / softness;
                covered += fringe > 0 ? SmoothStep(left) : std::clamp(left, 0.f, 1.f);
            }
            mask.coverage.push_back(static_cast<std::uint8_t>(std::lround(covered / static_cast<float>(points * points) * 255)));
        }
    }
    return mask;
}

}
