#pragma once
#include "engine/core/Easing.h"
#include "engine/core/Name.h"
#include "engine/draw/ILayered.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Component.h"

namespace engine {

class Picture;
class Pictures;

// A number that differs from particle to particle.
struct Between {
    float min = 0;
    float max = 0;
};
BOOST_DESCRIBE_STRUCT(Between, (), (min, max))

// Throws small pictures about: many at once, a stream, or both. Lengths are in units of its object, times in seconds, angles in
// degrees counter-clockwise from the right. In a template:
//
//     "Particles": {"burst": 20, "pictures": ["tiles/particle-star"], "speed": {"min": 200, "max": 600}, "gravity": [0, -900],
//         "lifetime": {"min": 0.5, "max": 1}, "size": {"min": 30, "max": 60}, "spin": {"min": -200, "max": 200}}
class Particles : public Component, public ILayered {
public:
    // The last particle has gone and no more will come: here a pool takes its effect back.
    Signal<> Finished;

    // Begins anew. Particles that still fly go on.
    void Play();
    // No more particles come; those that fly end as they would.
    void Stop();
    void Clear();
    void Emit(int count);

    bool IsPlaying() const { return m_isPlaying; }
    int GetCount() const { return static_cast<int>(m_flying.size()); }
    // Until the last particle has gone. Of a stream without end, how long a particle lives.
    float GetDuration() const { return m_streamTime + m_lifetime.max; }

    // For particles to come.
    void SetColor(const Color& color) { m_colors = {color}; }
    void SetPicture(ImageName picture);
    void SetBurst(int count) { m_burst = count; }
    void SetRate(float perSecond) { m_rate = perSecond; }

    int GetLayer() const override { return m_layer; }
    void SetLayer(int layer) override { m_layer = layer; }
    void SetOrder(int order) override { m_order = order; }

protected:
    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnAnimate() override;
    void OnDraw(Painter& painter) override;
    void OnDisabled() override;

private:
    struct Particle {
        const Picture* picture = nullptr;
        Color color;
        Vec2 position;
        Vec2 velocity;
        float size = 0;
        float rotation = 0;
        float spin = 0;
        float age = 0;
        float lifetime = 0;
    };

    // From the emitter's units to those in which particles fly.
    Transform GetStart() const;
    void Fly(Particle& particle, float seconds) const;
    void Stream(float seconds);
    void Emit(const Transform& start, float age);

    // How many come at the start, and how many in each second after it.
    int m_burst = 0;
    float m_rate = 0;
    // 0 is without end.
    float m_streamTime = 0;
    // Otherwise it waits for Play.
    bool m_playsAtOnce = true;

    // Each particle takes one of these.
    std::vector<ImageName> m_pictures;
    std::vector<Color> m_colors;
    Blending m_blending = Blending::Normal;

    // Particles come from anywhere in an ellipse of this size.
    Vec2 m_area;
    Between m_lifetime{1, 1};
    Between m_speed;
    // They fly this way, or up to half the spread to either side of it.
    float m_direction = 90;
    float m_spread = 360;
    Vec2 m_gravity;
    // The share of its speed that a particle loses in a second.
    float m_drag = 0;

    // The width of the picture. Without a curve, sizes and colors stay the same over a particle's life.
    Between m_size{1, 1};
    Curve m_sizeOverLife;
    Curve m_alphaOverLife;
    Between m_rotation;
    Between m_spin;
    // Turns the picture's right side to where the particle flies.
    bool m_followsFlight = false;

    // Particles stay behind when the emitter moves, as a trail does; otherwise they go with it.
    bool m_staysInWorld = false;
    // Goes on while the game's time stands still.
    bool m_realTime = false;
    int m_layer = 0;
    int m_order = 0;
    BOOST_DESCRIBE_CLASS(Particles, (Component), (), (),
        (m_burst, m_rate, m_streamTime, m_playsAtOnce, m_pictures, m_colors, m_blending, m_area, m_lifetime, m_speed, m_direction, m_spread,
            m_gravity, m_drag, m_size, m_sizeOverLife, m_alphaOverLife, m_rotation, m_spin, m_followsFlight, m_staysInWorld, m_realTime, m_layer,
            m_order))

    Pictures* m_allPictures = nullptr;
    std::vector<Particle> m_flying;
    bool m_isPlaying = false;
    bool m_isStreaming = false;
    float m_streamed = 0;
    // Particles that are due; less than one waits for the next frame.
    float m_due = 0;
    Transform m_lastStart;
};

}
