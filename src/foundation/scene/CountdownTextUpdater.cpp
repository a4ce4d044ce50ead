#include "foundation/scene/Countdown.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneObject.h"
#include "foundation/TimeUtils.h"

namespace zarn {

using namespace std::chrono_literals;

engine::Routine CoUpdateCountdown(engine::Ref<engine::Text> text, std::function<std::chrono::milliseconds()> timeLeft)
{
    // A countdown that begins within its last second shows nothing.
    std::string shown = "0s";
    while (text && text->GetObject().IsActive()) {
        const std::chrono::milliseconds left = timeLeft();
        if (left <= 0ms)
            co_return;
        // A text that changes is laid out anew, so it is told only what is new.
        if (const std::string next = TimeUtils::CountdownToString(left); next != shown)
            text->SetText(shown = next);
        co_await engine::NextFrame();
    }
}

}
