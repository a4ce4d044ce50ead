#pragma once
#include "presentation/CustomLineRenderer.h"

namespace zarn {

// A belt whose pieces are all as long as half its picture, however far apart its points lie. It gets narrower where a long piece follows
// another, and keeps its width in tight corners.
class BeltLineRenderer : public CustomLineRenderer {
protected:
    void InitMesh() override;
    void SetIndices(int i) override;
    void SetUVs(int i) override;
    // Joins the piece that ends at the point to the one before, which must be up to date.
    void RecalculateSegment(int index) override;

private:
    // A line across the belt.
    struct Rib {
        engine::Vec2 left;
        engine::Vec2 right;
    };

    // The way to this point from the one before; none to the first.
    engine::Vec2 GetPiece(int index) const { return index > 0 ? GetPosition(index) - GetPosition(index - 1) : engine::Vec2(); }
    Rib GetRib(int firstCorner) const;
    void SetRib(int firstCorner, const Rib& rib);
    void WidenTightCorner(int index, Rib& joint, float widthFactor) const;

    // How far the sides of a tight corner are pushed apart, and how much less the one that is already far out.
    float m_tightCornerCorrectionFactor = 1;
    float m_tightCornerSmoothingFactor = 1;
    BOOST_DESCRIBE_CLASS(BeltLineRenderer, (CustomLineRenderer), (), (), (m_tightCornerCorrectionFactor, m_tightCornerSmoothingFactor))
};

}
