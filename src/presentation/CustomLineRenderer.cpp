/*
 * Keeps a row of points and a mesh through them, with two corners for each point and a quad
 * between neighbours. SetPositions rebuilds the mesh at once, while SetPosition only marks what
 * has to move until ApplySegmentChanges is called. Subclasses change the layout by overriding the
 * steps of RebuildMesh, of which InitMesh comes first because the others write to corners that
 * must already exist.
 */
#include "presentation/CustomLineRenderer.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<CustomLineRenderer> TYPE;

void CustomLineRenderer::Inject(Container& container)
{
    Strip::Inject(container);
    RebuildMesh();
}

void CustomLineRenderer::SetPositions(std::vector<Vec2> positions)
{
    m_segments = std::move(positions);
    RebuildMesh();
}

void CustomLineRenderer::SetPosition(int index, Vec2 position)
{
    m_segments.at(static_cast<std::size_t>(index)) = position;
    MarkDirty(index);
}

// The corners of a point depend on the points on both sides, so its neighbours are marked too: of
// five points, index 4 marks 3 and 4. A point that already waits is not added again.
void CustomLineRenderer::MarkDirty(int index)
{
    for (int i = std::max(index - 1, 0); i <= std::min(index + 1, GetCount() - 1); i++)
        if (std::ranges::find(m_dirty, i) == m_dirty.end())
            m_dirty.push_back(i);
}

void CustomLineRenderer::ApplySegmentChanges()
{
    for (const int index : m_dirty)
        RecalculateSegment(index);
    m_dirty.clear();
}

void CustomLineRenderer::SetUVOffset(int index, float offset)
{
    GetCorner(2 * index).texture = {offset, 1};
    GetCorner(2 * index + 1).texture = {offset, 0};
}

void CustomLineRenderer::RebuildMesh()
{
    m_dirty.clear();
    m_corners.clear();
    m_indices.clear();
    InitMesh();
    for (int i = 0; i < GetCount(); i++) {
        RecalculateSegment(i);
        SetUVs(i);
    }
    for (int i = 0; i < GetCount() - 1; i++)
        SetIndices(i);
}

void CustomLineRenderer::InitMesh() { m_corners.resize(2 * m_segments.size()); }

void CustomLineRenderer::SetIndices(int i) { AddQuad(2 * i); }

void CustomLineRenderer::AddQuad(int firstCorner)
{
    for (const int corner : {0, 2, 1, 1, 2, 3})
        m_indices.push_back(firstCorner + corner);
}

// Spreads the picture by number, not by distance: the second of five points gets 0.25. A single
// point is divided by 1 instead of 0.
void CustomLineRenderer::SetUVs(int i) { SetUVOffset(i, static_cast<float>(i) / static_cast<float>(std::max(GetCount() - 1, 1))); }

void CustomLineRenderer::RecalculateSegment(int index)
{
    // An end has just one neighbour, so the point itself stands in for the other.
    const Vec2 way = GetPosition(std::min(index + 1, GetCount() - 1)) - GetPosition(std::max(index - 1, 0));
    const Vec2 across = Vec2{-way.y, way.x}.GetNormalized() * GetHalfWidth();
    GetCorner(2 * index).position = GetPosition(index) + across;
    GetCorner(2 * index + 1).position = GetPosition(index) - across;
}

}
