#pragma once
#include "engine/draw/Strip.h"

namespace zarn {

// A band through points that its owner moves one by one. Its picture is stretched over the whole way, evenly or as the owner says; the
// upper edge is on the left of the way. With fewer than two different points there is nothing to see.
class CustomLineRenderer : public engine::Strip {
public:
    int GetCount() const { return static_cast<int>(m_segments.size()); }
    engine::Vec2 GetPosition(int index) const { return m_segments.at(static_cast<std::size_t>(index)); }
    const std::vector<engine::Vec2>& GetPositions() const { return m_segments; }
    void SetPositions(std::vector<engine::Vec2> positions);

    // The band follows when all points are where they should be, with ApplySegmentChanges.
    void SetPosition(int index, engine::Vec2 position);
    void MarkDirty(int index);
    void ApplySegmentChanges();
    // Which part of the picture lies at a point, from 0 at its left end to 1 at its right end.
    void SetUVOffset(int index, float offset);

    void RebuildMesh();

protected:
    void Inject(engine::Container& container) override;

    virtual void InitMesh();
    virtual void SetIndices(int i);
    virtual void SetUVs(int i);
    virtual void RecalculateSegment(int index);

    // Two corners on the left and the right of the way, and the two that follow them.
    void AddQuad(int firstCorner);
    engine::MeshPoint& GetCorner(int index) { return m_corners[static_cast<std::size_t>(index)]; }
    float GetHalfWidth() const { return m_width / 2; }

private:
    std::vector<engine::Vec2> m_segments;
    float m_width = 0.1F;
    BOOST_DESCRIBE_CLASS(CustomLineRenderer, (Strip), (), (), (m_segments, m_width))

    // In the order in which they were marked.
    std::vector<int> m_dirty;
};

}
