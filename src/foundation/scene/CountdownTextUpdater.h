#pragma once
#include "engine/core/Routine.h"
#include <chrono>
#include <functional>

namespace engine {
class Text;
}

namespace zarn {

// Keeps a text showing the time left, as in "5h 12m", until none is left or the text is out of sight. Whoever shows the
// text runs this: BeginRoutine(CoUpdateCountdown(m_timer, [this] { return m_offer->GetTimeLeft(); })).
engine::Routine CoUpdateCountdown(engine::Ref<engine::Text> text, std::function<std::chrono::milliseconds()> timeLeft);

}
