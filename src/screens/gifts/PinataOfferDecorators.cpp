/*
 * Drives three additions to an offer button: a progress line, a lock message and a countdown. The
 * first two change only when they are called. The countdown runs as a routine that reads its
 * target time from a field and ends by itself when that time comes.
 */
#include "screens/gifts/PinataOfferDecorators.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"
#include <algorithm>

using namespace engine;
using namespace std::chrono;

namespace zarn {

static const ComponentType<PinataTokensProgressDecorator> PROGRESS_TYPE;
static const ComponentType<PinataOfferLockedDecorator> LOCKED_TYPE;
static const ComponentType<FreePinataOfferDecorator> FREE_TYPE;

void PinataTokensProgressDecorator::SetProgress(int current, int cost)
{
    m_counter->SetText(FormatText("{0}/{1}", current, cost));
    // A cost of 0 gives a full line instead of a division by zero. With 30 of 40 the line is at
    // 0.75; with 50 of 40 it stays at 1, though the counter reads 50/40.
    m_progressLine->SetFill(cost > 0 ? std::clamp(static_cast<float>(current) / static_cast<float>(cost), 0.0F, 1.0F) : 1);
}

void PinataOfferLockedDecorator::AttachLock(int sagaLevel, const ILocalization& localization)
{
    GetObject().SetActive(true);
    m_message->SetText(FormatText(localization.GetString("popup.pinata.unlock"), sagaLevel));
}

void PinataOfferLockedDecorator::Unlock() { GetObject().SetActive(false); }

void FreePinataOfferDecorator::Inject(Container& container) { container.Get(m_localization); }

void FreePinataOfferDecorator::EnableFreeGachaTimer(UtcTime freeGachaTime)
{
    m_freeGachaTime = freeGachaTime;
    m_getForFree->SetActive(true);
    // A running routine picks up the new time on its next pass, so a second one is not started.
    if (!m_refreshing.IsRunning())
        m_refreshing = BeginRoutine(CoRefresh());
}

void FreePinataOfferDecorator::SetGetForFreeMode()
{
    // Otherwise the countdown would go on writing its text.
    m_refreshing.Stop();
    m_getForFree->SetActive(false);
}

Routine FreePinataOfferDecorator::CoRefresh()
{
    constexpr double SECONDS_BETWEEN_LOOKS = 0.5;
    while (m_freeGachaTime > GetClock().GetUtc()) {
        // Cut to whole seconds before splitting: 3725.8 seconds left become 01:02:05.
        const hh_mm_ss left(floor<seconds>(m_freeGachaTime - GetClock().GetUtc()));
        const std::string time = FormatText("{0:D2}:{1:D2}:{2:00}", left.hours().count() % 24, left.minutes().count(), left.seconds().count());
        m_freeGachaTimer->SetText(FormatText(m_localization->GetString("popup.pinata.offers.nextfreetimer"), time));
        co_await Seconds(SECONDS_BETWEEN_LOOKS);
    }
    m_getForFree->SetActive(false);
}

}
