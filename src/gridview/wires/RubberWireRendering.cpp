/*
 * Stretches a rubber band from one post to the next, lets it tremble and lets it snap. SetNext
 * joins two posts and has SetEndPoint lay out the points and keep their resting places; a hit
 * starts a routine that swings the inner points about these places. A post remembers the one
 * before it, because when it goes, the band that ends at it has to snap as well as its own.
 */
#include "gridview/wires/RubberWireRendering.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"
#include "gridview/TileObjectView.h"
#include "presentation/CustomLineRenderer.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <numbers>

using namespace engine;

namespace zarn {

static const ComponentType<RubberWireRendering> TYPE;

namespace {

// A point at each end, and two between which the band is stretched.
constexpr int FEWEST_POINTS = 4;
// What the ends that are wound round the posts take of the picture.
constexpr float PICTURE_OF_END = 0.3F;

}

void RubberWireRendering::Inject(Container& container) { container.Get(m_audio); }

void RubberWireRendering::OnParentSpawned(TileObjectView& view)
{
    // Color code 1 takes the first picture; a code of 0 or less changes nothing.
    if (const int color = GetColorCode(view.GetTileObject()->GetTileObjectType()); color > 0 && m_lineRenderer)
        m_lineRenderer->SetPicture(m_bandPictures.at(static_cast<std::size_t>(color - 1)));
}

void RubberWireRendering::SetNext(RubberWireRendering& next)
{
    next.m_previous = this;
    // It shows its own band when it is joined to another post in turn.
    if (next.m_lineRenderer)
        next.m_lineRenderer->SetEnabled(false);
    SetEndPoint(next.GetObject().GetWorldPosition() - GetObject().GetWorldPosition());
}

void RubberWireRendering::SetEndPoint(Vec2 endPoint)
{
    // With three points, last - 2 would be 0 and the share below would be divided by it.
    if (!m_lineRenderer || m_lineRenderer->GetCount() < FEWEST_POINTS)
        return;
    m_lineRenderer->SetEnabled(true);
    const Vec2 direction = endPoint.GetNormalized();
    const Vec2 start = direction * m_attachPointOffset;
    // For a way of (10, 0), an offset of 1 and a size of 2, the band runs from 1 to 9 and its
    // inner points from 3 to 7.
    const Vec2 end = endPoint - start;
    const Vec2 attachment = direction * m_attachPointSize;
    const int last = m_lineRenderer->GetCount() - 1;
    m_lineRenderer->SetPosition(0, start);
    m_lineRenderer->SetUVOffset(0, 0);
    for (int i = 1; i < last; i++) {
        // Six points give the inner four the shares 0, 1/3, 2/3 and 1, so their picture offsets
        // run from 0.3 to 0.7.
        const float share = static_cast<float>(i - 1) / static_cast<float>(last - 2);
        m_lineRenderer->SetPosition(i, Lerp(start + attachment, end - attachment, share));
        m_lineRenderer->SetUVOffset(i, Lerp(PICTURE_OF_END, 1 - PICTURE_OF_END, share));
    }
    m_lineRenderer->SetPosition(last, end);
    m_lineRenderer->SetUVOffset(last, 1);
    m_lineRenderer->ApplySegmentChanges();
    m_originalSegments = m_lineRenderer->GetPositions();
}

void RubberWireRendering::OnObjectHit(TileObjectView&)
{
    // A new blow starts the swing afresh; two routines at once would write the same points.
    m_vibrateRoutine.Stop();
    m_vibrateRoutine = BeginRoutine(CoVibrate());
    m_audio->PostEvent("sfx/gameplay/rubberband_hit", &GetObject());
}

Routine RubberWireRendering::CoVibrate()
{
    // The band can snap between two frames, so it is looked for again before each step.
    for (float seconds = 0; seconds < m_duration && m_lineRenderer && !m_originalSegments.empty();) {
        seconds += GetClock().GetDelta();
        Vibrate(seconds);
        co_await NextFrame();
    }
}

void RubberWireRendering::Vibrate(float seconds)
{
    const int last = m_lineRenderer->GetCount() - 1;
    const Vec2 way = (m_originalSegments.back() - m_originalSegments.front()).GetNormalized();
    // At right angles to the band: one that runs along (1, 0) swings along (0, 1).
    const Vec2 swing = Vec2{-way.y, way.x} * (m_amplitude * std::sin(seconds * m_frequency) * m_dropOffCurve.At(seconds / m_duration));
    for (int i = 1; i < last; i++) {
        const float share = static_cast<float>(i - 1) / static_cast<float>(last - 2);
        // Counted from the resting place and not from the last position, so that the swings do not
        // add up. The two end points stay where they are.
        m_lineRenderer->SetPosition(i, m_originalSegments[static_cast<std::size_t>(i)] + swing * m_mask.At(share));
    }
    m_lineRenderer->ApplySegmentChanges();
}

void RubberWireRendering::SnapBands()
{
    SnapBand();
    if (m_previous)
        m_previous->SnapBand();
}

void RubberWireRendering::SnapBand()
{
    // Several events, and both posts, may ask for the same band to snap. Once it is gone there is
    // neither a second sound nor a second effect.
    if (!m_lineRenderer || !m_lineRenderer->IsEnabled())
        return;
    m_audio->PostEvent("sfx/gameplay/rubberband_destroyed", &GetObject());
    const Vec2 start = m_lineRenderer->GetPosition(0);
    const Vec2 end = m_lineRenderer->GetPosition(m_lineRenderer->GetCount() - 1);
    if (SceneObject* effect = GetObject().Get<TileObjectView>()->SpawnEffect(m_snapParticle)) {
        effect->SetWorldPosition(GetObject().GetWorldPosition() + (start + end) / 2);
        // The angle comes in radians and is turned into degrees: a band straight up gives 90.
        effect->SetRotation(std::atan2(end.y - start.y, end.x - start.x) * 180 / std::numbers::pi_v<float>);
    }
    m_lineRenderer->GetObject().Destroy();
    m_lineRenderer = nullptr;
}

}
