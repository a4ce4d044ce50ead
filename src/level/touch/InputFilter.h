#pragma once
#include "level/touch/InputProcessor.h"
#include "services/config/GameConfig.h"

namespace zarn {

// Makes one steady point of a trembling finger's last positions.
class InputFilter : public InputProcessor {
public:
    using InputProcessor::InputProcessor;

    // The newest position as it is while the window holds fewer than two.
    engine::Vec2 GetAverage(float timeWindow, float discarded, InputAverage method);

private:
    std::array<engine::Vec2, BUFFER_SIZE> m_buffer;
};

}
