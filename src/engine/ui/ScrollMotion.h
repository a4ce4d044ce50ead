#pragma once

namespace engine {

// How scrolled content moves along one axis: under the finger, after a flick, and back from beyond its ends.
// A position is the distance scrolled from the beginning; the range is how far there is to scroll.
class ScrollMotion {
public:
    // Content follows a finger exactly; pulled beyond its ends it follows less and less.
    static float Resist(float position, float range, float viewSize);
    // The way back: how far a finger has pulled content that is shown there.
    static float GetPulled(float shown, float range, float viewSize);

    // The finger has stopped the content, has moved it, or lets it go on by itself.
    void Hold();
    void Follow(float distance) { m_followed += distance; }
    void Release() { m_held = false; }

    // The wheel or trackpad wants to go so much further; it stops at the ends.
    void Roll(float position, float distance, float range);

    // Halts, wherever the content is.
    void Stop();

    // Where content that was at this position is one frame later.
    float Step(float position, float range, float seconds);

    bool IsHeld() const { return m_held; }
    float GetSpeed() const { return m_speed; }

private:
    float Spring(float position, float end, float seconds);
    float Glide(float position, float seconds);

    bool m_held = false;
    bool m_rolling = false;
    float m_followed = 0;
    float m_speed = 0;
    float m_rollTo = 0;
};

}
