#pragma once
#include "engine/core/Clock.h"
#include "engine/core/Geometry.h"
#include "foundation/VolatileBuffer.h"
#include <array>
#include <span>

namespace zarn {

// The last places where a finger was, each with its time.
class InputProcessor {
public:
    static constexpr int BUFFER_SIZE = 64;

    struct Input {
        engine::Vec2 position = {};
        // Game time, in seconds.
        double timeStamp = 0;
    };

    explicit InputProcessor(const engine::Clock& clock)
        : m_clock(clock)
    {
    }

    void InsertInput(engine::Vec2 position) { m_inputBuffer.Push({position, GetCurrentTime()}); }
    void Clear() { m_inputBuffer.Clear(); }
    double GetCurrentTime() const { return m_clock.GetTime(); }

protected:
    ~InputProcessor() = default;

    // Those of a window of time that ended so many seconds ago, the newest first. Good until the next call.
    std::span<const Input> GetUsedInputs(float timeWindow, float discarded);

    VolatileBuffer<Input> m_inputBuffer{BUFFER_SIZE};

private:
    const engine::Clock& m_clock;
    std::array<Input, BUFFER_SIZE> m_usedBuffer;
};

}
