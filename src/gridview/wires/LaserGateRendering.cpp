/*
 * Draws the beam of a laser gate post as two ribbons, a colored one and a core, which are switched
 * and stretched together. The color is chosen when the parent is spawned. The end point comes from
 * outside, relative to this post, and setting it also shows a beam that was hidden.
 */
#include "gridview/wires/LaserGateRendering.h"
#include "audio/IAudioWrapper.h"
#include "engine/draw/Ribbon.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

using namespace engine;

namespace zarn {

static const ComponentType<LaserGateRendering> TYPE;

namespace {

constexpr Color BEAM_COLORS[]{{1, 0, 0}, {1, 235 / 255.0F, 4 / 255.0F}, {0, 1, 0}, {0, 0, 1}, {0.5F, 0, 0.5F}, {1, 1, 1}};
// How much wider a blow makes the beam at most.
constexpr float PULSE = 0.3F;
constexpr float PULSE_SECONDS = 0.5F;

}

void LaserGateRendering::Inject(Container& container) { container.Get(m_audio); }

void LaserGateRendering::SetBeamEnabled(bool enabled)
{
    m_lineRenderer->SetEnabled(enabled);
    m_core->SetEnabled(enabled);
}

void LaserGateRendering::SetEndPoint(Vec2 endPoint)
{
    SetBeamEnabled(true);
    m_lineRenderer->SetPoint(1, endPoint);
    m_core->SetPoint(1, endPoint);
}

void LaserGateRendering::OnParentSpawned(TileObjectView& view)
{
    SetBeamEnabled(true);
    // The distance from the first laser gate type: LaserGateColor1 gives 0, the type after it 1.
    // Icons and BEAM_COLORS have to follow the order of the types.
    const auto color
        = static_cast<std::size_t>(view.GetTileObject()->GetTileObjectType()) - static_cast<std::size_t>(TileObjectType::LaserGateColor1);
    m_activeOverlaySprite->SetPicture(m_overlayIcons.at(color));
    m_activeOverlaySprite->SetEnabled(true);
    m_lineRenderer->SetColor(BEAM_COLORS[color]);
}

void LaserGateRendering::OnObjectHit(TileObjectView& view)
{
    // A post that is already disposed of no longer pulses, but the blow is still heard.
    if (!view.GetTileObject()->IsDisposed())
        for (Ribbon* line : {m_lineRenderer.Get(), m_core.Get()})
            ChangeTo(*line, &Ribbon::GetWidth, &Ribbon::SetWidth, line->GetWidth() + PULSE, {.seconds = PULSE_SECONDS, .easing = Easing::Punch});
    m_audio->PostEvent("sfx/gameplay/lasergate_hit", &GetObject());
}

}
