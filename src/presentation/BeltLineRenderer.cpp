/*
 * Gives every point four corners of its own: two where the piece that leads to it begins, and two
 * where it ends. Neighbouring quads so share no corners, and each can carry its own half of the
 * picture. RecalculateSegment lays one piece and also moves the end of the piece before, so that
 * both meet in one joint. The joint is the mean of the two ribs, which makes it narrow in tight
 * corners; WidenTightCorner makes up for that.
 */
#include "presentation/BeltLineRenderer.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<BeltLineRenderer> TYPE;

namespace {

// Pieces up to this length keep their full width.
constexpr float LONG_PIECE = 1;

// After a piece of length 0.5 or less the factor is 1, after one of length 1 it is 0.67, and from
// 1.5 on it stays at 0.5.
float GetWidthFactorAfter(Vec2 previousPiece) { return std::clamp(1 / (previousPiece.GetLength() + 0.5F), 0.5F, 1.0F); }

}

void BeltLineRenderer::InitMesh() { m_corners.resize(4 * GetPositions().size()); }

// The first point has no piece before it.
void BeltLineRenderer::SetIndices(int i) { AddQuad(4 * (i + 1)); }

void BeltLineRenderer::SetUVs(int i)
{
    // Even points take the left half of the picture and odd ones the right, so two pieces show it
    // whole.
    const float start = i % 2 == 0 ? 0 : 0.5F;
    for (int corner = 0; corner < 4; corner++)
        GetCorner(4 * i + corner).texture = {corner < 2 ? start : start + 0.5F, corner % 2 == 0 ? 1.0F : 0.0F};
}

BeltLineRenderer::Rib BeltLineRenderer::GetRib(int firstCorner) const
{
    const auto first = static_cast<std::size_t>(firstCorner);
    return {.left = m_corners[first].position, .right = m_corners[first + 1].position};
}

void BeltLineRenderer::SetRib(int firstCorner, const Rib& rib)
{
    GetCorner(firstCorner).position = rib.left;
    GetCorner(firstCorner + 1).position = rib.right;
}

void BeltLineRenderer::RecalculateSegment(int index)
{
    const Vec2 piece = GetPiece(index);
    const float widthFactor = piece.GetLength() > LONG_PIECE ? GetWidthFactorAfter(GetPiece(index - 1)) : 1;
    const Vec2 across = Vec2{-piece.y, piece.x}.GetNormalized() * (widthFactor * GetHalfWidth());
    const Vec2 end = GetPosition(index);
    const Vec2 start = end - piece;
    Rib joint{.left = start + across, .right = start - across};
    if (index > 0) {
        // The end of the piece before: for index 2 these are corners 6 and 7. The joint is written
        // there as well as to corners 8 and 9, or a gap would open between the quads.
        const Rib previous = GetRib(4 * index - 2);
        joint = {.left = (joint.left + previous.left) / 2, .right = (joint.right + previous.right) / 2};
        if (index > 1 && piece.GetLength() <= LONG_PIECE)
            WidenTightCorner(index, joint, widthFactor);
        SetRib(4 * index - 2, joint);
    }
    SetRib(4 * index, joint);
    SetRib(4 * index + 2, {.left = end + across, .right = end - across});
}

void BeltLineRenderer::WidenTightCorner(int index, Rib& joint, float widthFactor) const
{
    const Vec2 piece = GetPiece(index);
    const Vec2 before = GetPiece(index - 1);
    // At a right angle between short pieces with half widths of 0.5 the mean rib is only 0.71
    // wide. That is less than 1.5 * 0.5 = 0.75, so the corner is widened.
    const float width = Distance(joint.left, joint.right);
    const float halfWidth = widthFactor * GetHalfWidth();
    const float halfWidthBefore = GetHalfWidth() * GetWidthFactorAfter(before);
    if (width >= 1.5F * std::min(halfWidth, halfWidthBefore))
        return;
    const Rib previous = GetRib(4 * index - 2);
    const bool turnsLeft = piece.x * before.y - piece.y * before.x < 0;
    // Both sides of a new belt are equally near; rounding must not choose one.
    const bool isLeftNearer = Distance(joint.left, previous.left) < 0.999F * Distance(joint.right, previous.right);
    // In that example 0.29 is missing. With both factors at 1 one side moves by all of it and the
    // other stays, which brings the joint back to a width of 1.
    const Vec2 apart = (joint.left - joint.right).GetNormalized() * (widthFactor * (2 * halfWidth - width));
    const float full = m_tightCornerCorrectionFactor;
    const float smoothed = m_tightCornerCorrectionFactor - m_tightCornerSmoothingFactor;
    const bool pushesLeft = turnsLeft != isLeftNearer;
    joint.left += apart * (pushesLeft ? full : smoothed);
    joint.right -= apart * (pushesLeft ? smoothed : full);
}

}
