/*
 * Computes directions, rounding and representative points without keeping any state. Most results
 * come straight from a formula. Mode compares every point with every other, so its time grows with
 * the square of their number, and GeometricMedian searches step by step, measuring each trial with
 * SumOfDistances.
 */
#include "puzzle/grid/GameMath.h"
#include <numbers>

namespace zarn::GameMath {

using engine::Vec2;

namespace {

float SumOfDistances(Vec2 from, std::span<const Vec2> points)
{
    float sum = 0;
    for (const Vec2 point : points)
        sum += engine::Distance(from, point);
    return sum;
}

}

bool AlmostEqual(float a, float b) { return std::abs(a - b) <= 0.0001F; }

bool AlmostEqual(Vec2 a, Vec2 b) { return AlmostEqual(a.x, b.x) && AlmostEqual(a.y, b.y); }

// In the default rounding mode 2.5 gives 2 and 3.5 gives 4.
int RoundToInt(float number) { return static_cast<int>(std::nearbyint(number)); }

// The normal must have length 1. A direction of (1, -1) on the normal (0, 1) has a dot product of
// -1 and becomes (1, 1).
Vec2 Reflect(Vec2 direction, Vec2 normal) { return direction + normal * (-2 * engine::Dot(direction, normal)); }

Vec2 Rotate(Vec2 v, float degrees)
{
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const float cosine = std::cos(angle);
    const float sine = std::sin(angle);
    return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine};
}

Vec2 Scale(Vec2 v, float length)
{
    // For (3, 4) and a length of 10 the divisor is 5 / 10, which gives (6, 8). The test avoids a
    // division by zero.
    const float present = v.GetLength();
    return present > 0 ? v / (present / length) : Vec2();
}

Vec2 Perpendicular(Vec2 a, Vec2 b) { return {b.y - a.y, a.x - b.x}; }

Vec2 ProjectPointOnLine(Vec2 linePoint, Vec2 lineDirection, Vec2 point)
{
    return linePoint + lineDirection * engine::Dot(lineDirection, point - linePoint);
}

Vec2 CenterOfGravity(std::span<const Vec2> points)
{
    Vec2 sum;
    for (const Vec2 point : points)
        sum += point;
    return points.empty() ? sum : sum / static_cast<float>(points.size());
}

Vec2 Mode(std::span<const Vec2> points)
{
    Vec2 best;
    int highestCount = 0;
    for (const Vec2 point : points) {
        int count = 0;
        // A point also counts itself, so the count is at least 1. Points less than 0.00001 apart
        // are taken as the same.
        for (const Vec2 other : points)
            if ((other - point).GetSquaredLength() < 1e-10F)
                count++;
        if (count < highestCount)
            continue;
        highestCount = count;
        best = point;
    }
    return best;
}

Vec2 GeometricMedian(std::span<const Vec2> points, float precision)
{
    constexpr Vec2 WAYS[] = {{0, 1}, {-1, 0}, {0, -1}, {1, 0}};
    Vec2 median;
    float shortest = SumOfDistances(median, points);
    // Tries coarse steps of 1.25 first, then 0.625 and so on. The precision must not be negative,
    // or the loop would not end.
    for (float step = 1.25F; step > precision; step /= 2) {
        // Walks on as long as some way leads nearer.
        for (bool isNearer = true; isNearer;) {
            isNearer = false;
            for (const Vec2 way : WAYS) {
                const Vec2 candidate = median + way * step;
                const float distance = SumOfDistances(candidate, points);
                // Only a strictly shorter sum moves the point, so equal places cannot send it back
                // and forth. Without points all sums are 0 and it stays at the origin.
                if (distance >= shortest)
                    continue;
                median = candidate;
                shortest = distance;
                isNearer = true;
                break;
            }
        }
    }
    return median;
}

}
