#pragma once
#include "engine/core/Routine.h"
#include <chrono>
#include <functional>

namespace engine {
class Text;
}

namespace zarn {
class ILocalization;
}

namespace zarn::TimeUtils {

// Keeps a text showing the time left, as in "5h 12m", until none is left or the text is out of sight. Whoever shows the
// text runs this: BeginRoutine(TimeUtils::CountdownTextUpdater([this] { return m_offer->GetTimeLeft(); }, m_timer, *m_localization)).
engine::Routine CountdownTextUpdater(
    std::function<std::chrono::milliseconds()> timeLeft, engine::Ref<engine::Text> target, const ILocalization& localization);

}
