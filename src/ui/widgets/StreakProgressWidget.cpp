/*
 * Moves a bar from one streak tier to another and highlights the tier it is in. Setup writes the
 * rewards, shows the starting state and starts a tween, which calls ShowProgress with each new
 * fill. Highlight gives a tier its look in both cases.
 */
#include "ui/widgets/StreakProgressWidget.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/ElementGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/config/GameConfig.h"
#include <cstdlib>

using namespace engine;

namespace zarn {

static const ComponentType<StreakProgressWidget> TYPE;

namespace {

// How far the bar is filled in each tier, and how far beyond that a tier counts as reached.
constexpr std::array THRESHOLDS{0.0F, 0.32F, 0.68F, 1.0F};
// Moves the borders off the resting places: the tiers are lit from 0.1 to 0.42, 0.42 to 0.78 and
// 0.78 to 1.1. A bar at rest on 0.32 thus lights only the first tier, just as Setup does for a
// streak of 1.
constexpr float REACH = 0.1F;
constexpr float PROGRESS_ANIMATION_TIME_PER_SECTOR = 1;
constexpr float PROGRESS_ANIMATION_START_DELAY = 1.5F;

constexpr bool IsBetween(float number, float min, float max) { return number >= min && number <= max; }

}

void StreakProgressWidget::Inject(Container& container) { container.Get(m_gameConfig); }

void StreakProgressWidget::Setup(int startWinStreak, int endWinStreak)
{
    const std::vector<int>& rewards = m_gameConfig->GetWinStreakRewards();
    for (std::size_t i = 0; i < m_tiers.size(); i++) {
        m_tiers[i].reward->SetText("x" + std::to_string(rewards.at(i)));
        // Streak 1 lights the tier with index 0; streak 0 lights none.
        Highlight(m_tiers[i], startWinStreak == static_cast<int>(i) + 1);
    }
    // at() throws for a streak outside 0 to 3; a negative one becomes a huge index.
    const float start = THRESHOLDS.at(static_cast<std::size_t>(startWinStreak));
    const float end = THRESHOLDS.at(static_cast<std::size_t>(endWinStreak));
    // The target bar shows the end at once, while the progress bar has yet to get there.
    m_targetFill->SetFill(end);
    m_progressFill->SetFill(start);
    // Comes before the return, or an earlier animation would run on over a bar that should stand
    // still.
    m_progressing.Cancel();
    if (start == end)
        return;
    // One second for each tier crossed, up or down: from 3 to 0 takes 3 seconds, after the delay.
    const float seconds = static_cast<float>(std::abs(startWinStreak - endWinStreak)) * PROGRESS_ANIMATION_TIME_PER_SECTOR;
    m_progressing
        = Change(start, end, {.seconds = seconds, .delay = PROGRESS_ANIMATION_START_DELAY}, [this](float progress) { ShowProgress(progress); });
}

void StreakProgressWidget::ShowProgress(float progress)
{
    m_progressFill->SetFill(progress);
    for (std::size_t i = 0; i < m_tiers.size(); i++)
        Highlight(m_tiers[i], IsBetween(progress, THRESHOLDS[i] + REACH, THRESHOLDS[i + 1] + REACH));
}

void StreakProgressWidget::Highlight(const Tier& tier, bool isReached) const
{
    tier.item->SetAlpha(isReached ? 1 : m_semiTransparent);
    tier.background->SetActive(isReached);
}

}
