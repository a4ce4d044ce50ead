/*
 * Shows the stars since the last claim against the number required, and animates the way from the
 * earlier state to the present one. Setup has to come first, as it moves m_current to m_previous
 * and takes over the new numbers. RefreshBarProgress then compares the two and either sets the bar
 * at once or starts CoAnimateBar. Both ways end in SetBarImmediately, whose EndAnimation stops the
 * routine and calls whoever waits.
 */
#include "ui/bars/StarPinataProgressBar.h"
#include "audio/IAudioWrapper.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/IServiceScreens.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "ui/MenuScreens.h"
#include "ui/effects/GainingFlow.h"
#include <cmath>

using namespace engine;

namespace zarn {

static const ComponentType<StarPinataProgressBar> TYPE;

namespace {

constexpr float PROGRESS_ANIMATION_TIME = 1.5F;
constexpr float PROGRESS_ANIMATION_START_DELAY = 0.5F;
constexpr float STAR_RATE = 0.2F;
// No level brings more; what is further away comes from elsewhere, and is not flown in.
constexpr int MOST_STARS_OF_A_LEVEL = 3;
// Until then even a first look shows how the stars come in.
constexpr int FIRST_LEVEL_WITHOUT_INTRODUCTION = 5;

}

void StarPinataProgressBar::Inject(Container& container) { container.Get(m_gameProgress, m_chapterDatabase, m_audio, m_screens); }

float StarPinataProgressBar::Progress::GetShare() const
{
    // Covers the unknown state of -1 as well as a requirement of 0. More stars than required still
    // give a full bar: 12 of 10 is 1.
    return required > 0 ? std::clamp(static_cast<float>(stars) / static_cast<float>(required), 0.0F, 1.0F) : 0;
}

void StarPinataProgressBar::Setup()
{
    const StarPinataState& state = m_gameProgress->GetCurrentStarPinataState();
    Setup(state.GetGainedAmountSincePreviousRequirement(m_gameProgress->GetTotalStarsCollected()), state.GetRequiredAmountAfterLastClaim());
}

void StarPinataProgressBar::Setup(int currentStars, int requiredStars)
{
    // Calling this twice with the same numbers makes both states equal, and the next refresh has
    // no way left to show.
    m_previous = m_current;
    m_current = {.stars = currentStars, .required = requiredStars};
    // An empty bar would tell the player, until the first refresh, that all stars are gone.
    if (m_previous.required < 0 && !IsIntroductionDue())
        SetBarImmediately();
}

bool StarPinataProgressBar::IsIntroductionDue() const
{
    return m_gameProgress->GetHighestSagaLevelNumberReached(*m_chapterDatabase) < FIRST_LEVEL_WITHOUT_INTRODUCTION;
}

void StarPinataProgressBar::RefreshBarProgress(Vec2 spawnPoint, Callback<> onAnimationEnded)
{
    // Comes before the new callback is stored. Otherwise that of an animation still running would
    // be overwritten and not called.
    EndAnimation();
    m_spawnPoint = spawnPoint;
    m_onAnimationEnded = std::move(onAnimationEnded);
    // While it is hidden, nobody sees stars fly in.
    if (PreviousStarAmountsMatchCurrent() || !IsRunning())
        return SetBarImmediately();

    bool isAnimated = true;
    // A first look, an unknown count or too large a step has no usable starting point. Going from
    // 4 stars to 9 is a step of 5, so the bar jumps, or starts from 0 while the introduction is
    // due; from 4 to 6 it simply runs.
    if (m_previous.required < 0 || m_current.stars < 0 || std::abs(m_current.stars - m_previous.stars) > MOST_STARS_OF_A_LEVEL) {
        isAnimated = IsIntroductionDue();
        m_previous = {.stars = isAnimated ? 0 : m_current.stars, .required = m_current.required};
    }
    // The start and the increase must be taken before m_previous is overwritten below.
    const float from = m_previous.GetShare();
    const int starIncrease = m_current.stars - m_previous.stars;
    m_previous = m_current;
    // The bar does not run backwards: going from 2 of 10 to 3 of 20 lowers the share from 0.2 to
    // 0.15, and is set at once.
    if (!isAnimated || (!IsTargetReached() && m_current.GetShare() < from))
        return SetBarImmediately();
    m_audio->PostEvent("sfx/ui/ui_starpinata_stargain");
    m_animation = BeginRoutine(CoAnimateBar(from, starIncrease));
}

void StarPinataProgressBar::SetBarImmediately()
{
    m_progressImage->SetFill(m_current.GetShare());
    m_targetProgressImage->SetFill(m_current.GetShare());
    SetProgressLabel(m_current.stars);
    // Comes last, so that the callback finds the bar in its final state.
    EndAnimation();
}

void StarPinataProgressBar::SetProgressLabel(int stars)
{
    // Nothing is known yet.
    if (m_current.required <= 0)
        return m_progressLabel->SetText("");
    m_progressLabel->SetText(FormatText("{0}/{1}", std::max(stars, 0), m_current.required));
}

Routine StarPinataProgressBar::CoAnimateBar(float from, int starIncrease)
{
    const float target = m_current.GetShare();
    m_targetProgressImage->SetFill(target);
    m_progressImage->SetFill(from);
    SetProgressLabel(m_current.stars - starIncrease);
    m_flow->SetParticleBurstActive(true);
    co_await Seconds(PROGRESS_ANIMATION_START_DELAY);
    AnimateStarStream(starIncrease);
    for (float left = PROGRESS_ANIMATION_TIME; left > 0; left -= GetClock().GetDelta()) {
        const float share = left / PROGRESS_ANIMATION_TIME;
        // The share left falls from 1 to 0, which is why the target stands first and the start
        // second.
        m_progressImage->SetFill(Lerp(target, from, share));
        // With 7 stars now and an increase of 3, the label begins at 4, shows 5 at half time and
        // ends at 7.
        SetProgressLabel(m_current.stars - static_cast<int>(std::nearbyint(share * static_cast<float>(starIncrease))));
        co_await NextFrame();
    }
    // The particles may take longer than the bar, and the callback must wait for both.
    co_await Until([this] { return !m_isStreaming; });
    SetBarImmediately();
}

void StarPinataProgressBar::AnimateStarStream(int starCount)
{
    // Set before the flow begins, so that a flow that completes at once is not marked as running
    // afterwards.
    m_isStreaming = true;
    // Three stars have 3 * 0.2 + 1.5 = 2.1 seconds to arrive.
    m_flow->Begin({
        .particlesCount = m_flow->GetParticlesCount(starCount),
        .from = m_spawnPoint,
        .timeLimit = static_cast<float>(starCount) * STAR_RATE + PROGRESS_ANIMATION_TIME,
        .onComplete = {*this, [this] { m_isStreaming = false; }},
    });
}

void StarPinataProgressBar::EndAnimation()
{
    // Has to be asked before the handle is emptied and stopped below.
    if (m_animation.IsRunning())
        m_flow->SetParticleBurstActive(false);
    std::exchange(m_animation, {}).Stop();
    // The member is emptied before the call. A callback that starts another refresh can then store
    // its own, and the old one does not run twice.
    std::exchange(m_onAnimationEnded, {})();
}

void StarPinataProgressBar::OnTapped()
{
    if (!IsTargetReached())
        m_screens->Show(PinataInfoScreen{.category = LootTableCategory::Star});
}

}
