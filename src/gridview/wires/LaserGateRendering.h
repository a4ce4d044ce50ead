#pragma once
#include "engine/core/Name.h"
#include "gridview/wires/WireRendering.h"
#include <vector>

namespace engine {
class Image;
class Ribbon;
struct Vec2;
}

namespace zarn {

class IAudioWrapper;

// A post that sends a beam to the next one.
class LaserGateRendering : public WireRendering {
public:
    // The way to the next post.
    void SetEndPoint(engine::Vec2 endPoint);
    void Hide() { SetBeamEnabled(false); }

    void OnParentSpawned(TileObjectView& view) override;
    void OnObjectHit(TileObjectView& view) override;
    void OnSpawnDestroyEffect(TileObjectView&) override { Hide(); }
    void OnParentDisconnected(TileObjectView&) override { Hide(); }

private:
    void Inject(engine::Container& container) override;
    void SetBeamEnabled(bool enabled);

    engine::Ref<engine::Ribbon> m_lineRenderer;
    // White-hot, whatever the beam's color.
    engine::Ref<engine::Ribbon> m_core;
    engine::Ref<engine::Image> m_activeOverlaySprite;
    // One for each color.
    std::vector<engine::ImageName> m_overlayIcons;
    BOOST_DESCRIBE_CLASS(LaserGateRendering, (WireRendering), (), (), (m_lineRenderer, m_core, m_activeOverlaySprite, m_overlayIcons))

    IAudioWrapper* m_audio = nullptr;
};

}
