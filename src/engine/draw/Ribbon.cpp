/*
 * Turns a line of points into a mesh of repeated pictures, in two stages that are kept apart.
 * Points and widths become ribs across the way; then each piece between two ribs is filled with
 * pictures, cut where they begin anew. Setters only mark what is out of date: a change of shape
 * drops the ribs too, while a new picture, repeat or shift costs just the mesh. The work is done
 * at the next drawing, so many changes in one frame cost one build.
 */
#include "engine/draw/Ribbon.h"
#include "engine/core/Spline.h"
#include "engine/draw/Picture.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

namespace engine {

static const ComponentType<Ribbon> TYPE;

namespace {

// A ribbon 10000 long thus repeats its picture every 5 units at the closest, which bounds the
// mesh.
constexpr float MOST_PICTURES = 2000;

}

void Ribbon::SetPicture(ImageName picture)
{
    Strip::SetPicture(picture);
    m_isBuilt = false;
}

void Ribbon::SetPoints(std::vector<Vec2> points)
{
    m_points = std::move(points);
    // Widths are looked up by the index of their point, so those of an earlier curve must not
    // outlive its points.
    m_widths.clear();
    ChangeShape();
}

void Ribbon::SetPoints(const Spline& spline)
{
    constexpr std::size_t STEPS_PER_PIECE = 4;
    // Three points make two pieces, hence 8 steps and 9 points on the ribbon. The spline needs at
    // least one point, since the count is unsigned.
    const std::size_t steps = (spline.GetPoints().size() - 1) * STEPS_PER_PIECE;
    m_points = {spline.GetPosition(0)};
    m_widths = {spline.GetSize(0)};
    for (std::size_t i = 1; i <= steps; i++) {
        const float way = static_cast<float>(i) / static_cast<float>(steps);
        m_points.push_back(spline.GetPosition(way));
        m_widths.push_back(spline.GetSize(way));
    }
    ChangeShape();
}

void Ribbon::SetPoint(std::size_t index, Vec2 position)
{
    m_points.at(index) = position;
    ChangeShape();
}

void Ribbon::SetWidth(float width)
{
    m_width = width;
    m_widths.clear();
    ChangeShape();
}

void Ribbon::SetRepeat(float length)
{
    m_repeat = length;
    m_isBuilt = false;
}

void Ribbon::SetShift(double shift)
{
    m_shift = shift;
    m_isBuilt = false;
}

void Ribbon::KeepPicturesWhole()
{
    m_keepsPicturesWhole = true;
    ChangeShape();
}

float Ribbon::GetLength() const
{
    float length = 0;
    for (std::size_t i = 1; i < m_points.size(); i++)
        length += Distance(m_points[i - 1], m_points[i]);
    return length;
}

Vec2 Ribbon::GetPlace(float distance) const
{
    // Takes whole pieces off the distance until the rest fits into one. Through (0, 0), (10, 0)
    // and (10, 10), a distance of 12 leaves 2 for the second piece: (10, 2).
    for (std::size_t i = 1; i < m_points.size(); i++) {
        const float piece = Distance(m_points[i - 1], m_points[i]);
        if (distance < piece)
            return Lerp(m_points[i - 1], m_points[i], std::max(distance, 0.0F) / piece);
        distance -= piece;
    }
    return m_points.empty() ? Vec2() : m_points.back();
}

void Ribbon::ChangeShape()
{
    m_ribs.clear();
    m_isBuilt = false;
}

void Ribbon::BuildRibs()
{
    const auto side = [](Vec2 way) { return Vec2{-way.y, way.x}.GetNormalized(); };
    for (std::size_t i = 0; i < m_points.size(); i++) {
        const Vec2 point = m_points[i];
        const bool isFirst = m_ribs.empty();
        // The middle of the last rib is the last point that was not skipped.
        const Vec2 before = isFirst ? point : (m_ribs.back().left + m_ribs.back().right) / 2;
        // Equal points are one: between them there is no way.
        const auto next = std::find_if(m_points.begin() + static_cast<std::ptrdiff_t>(i), m_points.end(), [&](Vec2 p) { return p != point; });
        if ((!isFirst && m_points[i - 1] == point) || (isFirst && next == m_points.end()))
            continue;
        const Vec2 in = isFirst ? side(*next - point) : side(point - before);
        const Vec2 out = next == m_points.end() ? in : side(*next - point);
        const float width = m_widths.empty() ? m_width : m_widths[i];
        const float distance = isFirst ? 0 : m_ribs.back().distance + Distance(before, point);
        const auto add = [&](Vec2 across) { m_ribs.push_back({point + across, point - across, distance}); };
        // Both ribs of a corner lie at the same distance, so the piece between them has no length
        // and gets no picture.
        if (m_keepsPicturesWhole) {
            // Each piece has an end of its own, and is straight.
            add(in * (width / 2));
            add(out * (width / 2));
            continue;
        }
        // At a right angle the dot product is about 0.71, so a half width of 10 grows to 14.1. The
        // limit of 0.4 stops it at 2.5 times the half width.
        const Vec2 middle = (in + out).GetNormalized();
        // Keeps its width round a corner; a very sharp one stays blunt.
        add(middle * (width / 2 / std::max(Dot(middle, out), 0.4F)));
    }
}

void Ribbon::Build()
{
    // Set before the early returns, so that a ribbon with nothing to show is not built again in
    // each frame.
    m_isBuilt = true;
    m_corners.clear();
    m_indices.clear();
    if (m_ribs.empty())
        BuildRibs();
    const Vec2 size = GetShownPicture().GetSize();
    const float wanted = m_repeat > 0 ? m_repeat : size.x * m_width / size.y;
    if (wanted <= 0 || m_ribs.size() < 2)
        return;
    // On a ribbon that has almost shrunk to nothing, nobody could tell the pictures apart.
    const float repeat = std::max(wanted, m_ribs.back().distance / MOST_PICTURES);
    for (std::size_t i = 1; i < m_ribs.size(); i++)
        AddPiece(m_ribs[i - 1], m_ribs[i], repeat);
    if (m_corners.empty() || m_keepsPicturesWhole)
        return;
    // Corners come in pairs, left then right. The last pair must be found before the first soft
    // end appends its own.
    const int last = static_cast<int>(m_corners.size()) - 2;
    AddSoftEnd(0, m_ribs[0], m_ribs[1]);
    AddSoftEnd(last, m_ribs.back(), m_ribs[m_ribs.size() - 2]);
}

// A picture cannot run on beyond its end, so a piece is cut wherever it begins anew.
void Ribbon::AddPiece(const Rib& from, const Rib& to, float repeat)
{
    const float length = to.distance - from.distance;
    // Divides by the length, which is safe from 0 because both callers below first make sure that
    // something lies between the two ends.
    const auto at = [&](float distance) {
        const float share = (distance - from.distance) / length;
        return Rib{Lerp(from.left, to.left, share), Lerp(from.right, to.right, share), distance};
    };
    // A belt that has run for days is as exact as a new one.
    const auto shift = static_cast<float>(std::fmod(m_shift, repeat));
    // Begins with the picture that covers the start of the piece. From 100 to 130, with repeat 40
    // and shift 30, turn 1 begins at 70 and shows its last quarter up to 110; turn 2 shows its
    // first half.
    for (float turn = std::floor((from.distance - shift) / repeat); turn * repeat + shift < to.distance; turn++) {
        const float begin = turn * repeat + shift;
        if (m_keepsPicturesWhole) {
            // The end is left out, so a middle right on a corner is painted by one piece, not by
            // both.
            if (const float middle = begin + repeat / 2; middle >= from.distance && middle < to.distance)
                AddPicture(at(begin), at(begin + repeat), 0, 1);
            continue;
        }
        const float start = std::max(begin, from.distance);
        const float end = std::min(begin + repeat, to.distance);
        if (end > start)
            AddPicture(at(start), at(end), (start - begin) / repeat, (end - begin) / repeat);
    }
}

void Ribbon::AddPicture(const Rib& begin, const Rib& end, float fromShare, float toShare)
{
    // A little of the clear rim beside the picture keeps the edges smooth.
    const float rim = 1.5F / GetShownPicture().GetSize().y;
    // With a picture 30 high the rim is 0.05: a ribbon 20 wide grows by 1 on each side, and the
    // texture runs from -0.05 to 1.05.
    const auto add = [&](const Rib& rib, float share) {
        const Vec2 outwards = (rib.left - rib.right) * rim;
        m_corners.push_back({.position = rib.left + outwards, .texture = {share, 1 + rim}});
        m_corners.push_back({.position = rib.right - outwards, .texture = {share, -rim}});
    };
    // Neighbours share no corners, because the texture jumps from 1 back to 0 where they meet.
    const int first = static_cast<int>(m_corners.size());
    add(begin, fromShare);
    add(end, toShare);
    m_indices.insert(m_indices.end(), {first, first + 1, first + 2, first + 1, first + 3, first + 2});
}

// The picture may end anywhere in its middle, where it has no clear rim. So the ribbon fades out there, over about a pixel.
void Ribbon::AddSoftEnd(int corner, const Rib& end, const Rib& inner)
{
    const int first = static_cast<int>(m_corners.size());
    const Vec2 outwards = (end.left + end.right - inner.left - inner.right).GetNormalized();
    for (const int edge : {corner, corner + 1}) {
        // A copy, since push_back may move the corners.
        MeshPoint faded = m_corners[static_cast<std::size_t>(edge)];
        faded.position += outwards * (m_width / GetShownPicture().GetSize().y);
        faded.color.a = 0;
        m_corners.push_back(faded);
    }
    m_indices.insert(m_indices.end(), {corner, corner + 1, first, corner + 1, first + 1, first});
}

void Ribbon::OnAnimate()
{
    // Goes through SetShift so that the mesh follows; a ribbon at rest keeps its mesh.
    if (m_flow != 0)
        SetShift(m_shift + m_flow * GetClock().GetDelta());
}

void Ribbon::OnDraw(Painter& painter)
{
    if (!m_isBuilt)
        Build();
    Strip::OnDraw(painter);
}

}
