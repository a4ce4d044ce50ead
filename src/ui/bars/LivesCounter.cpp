/*
 * Shows either the count of lives with a refill timer, or the time left of unlimited lives, and
 * switches between the two sets of elements. A routine begun on enabling polls the inventory, so
 * changes appear without any signal. The button that offers a refill works only when no lives are
 * left and interaction is allowed.
 */
#include "ui/bars/LivesCounter.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/ILocalization.h"
#include "services/LocalizedTime.h"
#include "services/config/GameConfig.h"
#include "ui/widgets/ValueToText.h"

using namespace engine;

namespace zarn {

static const ComponentType<LivesCounter> TYPE;

namespace {

// "1d 6h", "2:05" for hours and minutes, or "09:07" for minutes and seconds.
std::string FormatUnlimitedTime(std::chrono::milliseconds left)
{
    using namespace std::chrono;
    const auto wholeHours = floor<hours>(left);
    // 30 hours give "1d 6h". Exactly 24 hours do not count as a day yet and show as "24:00".
    if (left > hours(24))
        return FormatText("{0}d {1}h", wholeHours.count() / 24, wholeHours.count() % 24);
    const hh_mm_ss time(floor<seconds>(left));
    if (left >= hours(1))
        return FormatText("{0:D1}:{1:D2}", wholeHours.count(), time.minutes().count());
    return FormatText("{0:D2}:{1:00}", time.minutes().count(), time.seconds().count());
}

}

void LivesCounter::Inject(Container& container) { container.Get(m_gameConfig, m_localization, m_inventory); }

Routine LivesCounter::CoSyncLivesCounter()
{
    constexpr double INTERVAL = 0.5;
    // Has no end of its own. Twice a second is enough for timers that show whole seconds.
    for (;;) {
        Refresh();
        co_await RealSeconds(INTERVAL);
    }
}

void LivesCounter::SetInteractive(bool interactive)
{
    m_isInteractive = interactive;
    Refresh();
}

bool LivesCounter::IsRefillable() const
{
    // True for any count below the maximum, while the button in Refresh waits for a count of 0.
    return !m_inventory->IsUnlimitedLivesActive() && m_inventory->GetLivesCount() < m_gameConfig->GetLives().refillableMaxCount;
}

void LivesCounter::Refresh()
{
    const bool isUnlimited = m_inventory->IsUnlimitedLivesActive();
    m_heartIcon->SetActive(!isUnlimited);
    m_counter->GetObject().SetActive(!isUnlimited);
    m_refillTimer->GetObject().SetActive(!isUnlimited);
    m_unlimitedHeartsIcon->SetActive(isUnlimited);
    m_unlimitedTimer->GetObject().SetActive(isUnlimited);
    if (isUnlimited)
        m_unlimitedTimer->SetText(LocalizeTime(*m_localization, FormatUnlimitedTime(m_inventory->GetUnlimitedLivesTime())));
    else
        ShowLives();
    const bool canRefill = m_isInteractive && !isUnlimited && m_inventory->GetLivesCount() == 0;
    m_button->SetEnabled(canRefill);
    m_refillButton->SetActive(canRefill);
}

void LivesCounter::ShowLives()
{
    using namespace std::chrono;
    const int lives = m_inventory->GetLivesCount();
    m_counter->SetValue(lives);
    // The count may also lie above the maximum; the text then says full as well.
    if (lives >= m_gameConfig->GetLives().refillableMaxCount)
        return m_refillTimer->SetText(m_localization->GetString("mainhub.lives.full"));
    // A refill that is overdue counts as 0, not as a negative time. 125,900 milliseconds become
    // 125 seconds and show as "02:05"; minutes are not carried into hours, so 75 of them stay
    // "75:00".
    const auto left = floor<seconds>(std::max(m_inventory->GetTimeTillLiveRefill(), milliseconds(0)));
    m_refillTimer->SetText(FormatText("{0:00}:{1:00}", floor<minutes>(left).count(), left.count() % 60));
}

}
