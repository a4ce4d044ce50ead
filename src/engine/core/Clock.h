#pragma once
#include <chrono>
#include <memory>

namespace engine {

using UtcTime = std::chrono::sys_time<std::chrono::milliseconds>;
using LocalTime = std::chrono::local_time<std::chrono::milliseconds>;

// The time outside of the game, as the device knows it.
class WallClock {
public:
    virtual ~WallClock() = default;

    virtual UtcTime GetUtc() const;
    // How far local clocks are ahead of UTC at that moment, summer time included.
    virtual std::chrono::minutes GetZoneOffset(UtcTime at) const;
    // The same without summer time.
    virtual std::chrono::minutes GetStandardOffset() const;

    // Told how much real time each frame took.
    virtual void OnFrame(double) { }
};

// A wall clock for tests: it shows what it is told, and goes on only with the frames.
class SteppedWallClock : public WallClock {
public:
    explicit SteppedWallClock(UtcTime now, std::chrono::minutes offset = {})
        : m_now(now)
        , m_offset(offset)
    {
    }
    void SetUtc(UtcTime now) { m_now = now; }

    UtcTime GetUtc() const override { return std::chrono::floor<std::chrono::milliseconds>(m_now); }
    std::chrono::minutes GetZoneOffset(UtcTime) const override { return m_offset; }
    std::chrono::minutes GetStandardOffset() const override { return m_offset; }
    void OnFrame(double seconds) override;

private:
    // Nanoseconds would end in the year 2262.
    std::chrono::sys_time<std::chrono::microseconds> m_now;
    std::chrono::minutes m_offset;
};

// Time as the game counts it, the same for everything in a frame. Seconds, unless a name says otherwise.
class Clock {
public:
    Clock();

    // Game time goes at the clock's scale, and stands still at scale 0.
    double GetTime() const { return m_time; }
    float GetDelta() const { return static_cast<float>(m_delta); }
    float GetScale() const { return m_scale; }
    void SetScale(float scale) { m_scale = scale; }

    // Real time knows no scale.
    double GetRealTime() const { return m_realTime; }
    float GetRealDelta() const { return static_cast<float>(m_realDelta); }

    // Frames are counted from 1.
    long GetFrame() const { return m_frame; }
    // How long the last frame really took, however late it came.
    float GetFrameSeconds() const { return static_cast<float>(m_frameSeconds); }

    UtcTime GetUtc() const { return m_wall->GetUtc(); }
    LocalTime GetLocal() const { return ToLocal(GetUtc()); }
    LocalTime ToLocal(UtcTime time) const;
    const WallClock& GetWallClock() const { return *m_wall; }
    void SetWallClock(std::shared_ptr<WallClock> wall) { m_wall = std::move(wall); }

    // Whether a moment on one of the two clocks has come. Sums of frames miss round numbers by a hair,
    // and a wait of half a second shall be thirty frames, never thirty-one.
    bool HasReached(double moment, bool realTime) const { return (realTime ? m_realTime : m_time) >= moment - 1e-6; }

    // Begins the next frame; the runtime does this. A late frame counts at most a tenth of a second.
    void Advance(double seconds);

private:
    double m_time = 0;
    double m_delta = 0;
    double m_realTime = 0;
    double m_realDelta = 0;
    float m_scale = 1;
    long m_frame = 0;
    double m_frameSeconds = 0;
    std::shared_ptr<WallClock> m_wall;
};

}
