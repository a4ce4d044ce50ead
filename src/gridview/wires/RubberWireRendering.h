#pragma once
#include "engine/core/Easing.h"
#include "engine/core/Geometry.h"
#include "engine/core/Name.h"
#include "gridview/wires/WireRendering.h"

namespace zarn {

class CustomLineRenderer;
class IAudioWrapper;

// A post that holds a rubber band to the next one. The band trembles when something hits it, and snaps when one of its posts goes.
class RubberWireRendering : public WireRendering {
public:
    // The post at the other end of the band.
    void SetNext(RubberWireRendering& next);

    void OnParentSpawned(TileObjectView& view) override;
    void OnObjectHit(TileObjectView& view) override;
    void OnSpawnDestroyEffect(TileObjectView&) override { SnapBands(); }
    void OnParentDisconnected(TileObjectView&) override { SnapBands(); }

private:
    void Inject(engine::Container& container) override;

    // The way to the next post.
    void SetEndPoint(engine::Vec2 endPoint);
    engine::Routine CoVibrate();
    void Vibrate(float seconds);
    void SnapBands();
    void SnapBand();

    // None on posts that hold nothing, and after it has snapped.
    engine::OptionalRef<CustomLineRenderer> m_lineRenderer;
    // One for each color; posts without color keep the line's own.
    std::vector<engine::ImageName> m_bandPictures;
    // The band is wound round its posts: how long these ends are, and how far from the middle of the post they begin.
    float m_attachPointSize = 0;
    float m_attachPointOffset = 0;
    engine::TemplateName m_snapParticle;
    // How far the band swings, how fast (in radians per second) and for how many seconds.
    float m_amplitude = 0;
    float m_frequency = 0;
    float m_duration = 0;
    // The share of the swing that is left as time goes by, and that each part of the band takes on its way to the next post.
    engine::Curve m_dropOffCurve;
    engine::Curve m_mask;
    BOOST_DESCRIBE_CLASS(RubberWireRendering, (WireRendering), (), (),
        (m_lineRenderer, m_bandPictures, m_attachPointSize, m_attachPointOffset, m_snapParticle, m_amplitude, m_frequency, m_duration, m_dropOffCurve,
            m_mask))

    IAudioWrapper* m_audio = nullptr;
    // The post whose band ends here.
    engine::Ref<RubberWireRendering> m_previous;
    engine::RoutineHandle m_vibrateRoutine;
    // Where the band's points are at rest.
    std::vector<engine::Vec2> m_originalSegments;
};

}
