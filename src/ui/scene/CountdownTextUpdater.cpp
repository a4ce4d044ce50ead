#include "ui/scene/CountdownTextUpdater.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Text.h"
#include "foundation/TimeUtils.h"
#include "services/LocalizedTime.h"

namespace zarn::TimeUtils {

using namespace std::chrono_literals;

engine::Routine CountdownTextUpdater(
    std::function<std::chrono::milliseconds()> timeLeft, engine::Ref<engine::Text> target, const ILocalization& localization)
{
    // A countdown that begins within its last second shows nothing.
    std::string shown = "0s";
    while (target && target->GetObject().IsActive()) {
        const std::chrono::milliseconds left = timeLeft();
        if (left <= 0ms)
            co_return;
        // A text that changes is laid out anew, so it is told only what is new.
        if (const std::string next = CountdownToString(left); next != shown)
            target->SetText(LocalizeTime(localization, shown = next));
        co_await engine::NextFrame();
    }
}

}
