/*
 * Presents the result of a won level and counts the score up. UpdateView sets out rewards, stars
 * and streak first; OnEnterOpened then starts the sound and the tween that feeds ShowScore. It
 * relies on m_winStreakActive, which ShowWinStreak sets during UpdateView. StopCounting ends both
 * tween and sound, whether the count runs out, the player continues or the popup is destroyed.
 */
#include "screens/level/PopupLevelCompleted.h"
#include "audio/IAudioWrapper.h"
#include "engine/core/Log.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "meta/events/CalendarEventManager.h"
#include "screens/prelevel/GoalIcon.h"
#include "services/ServiceSignals.h"
#include "services/levels/GameStateObject.h"
#include "ui/widgets/StarRatingWidget.h"
#include "ui/widgets/StreakProgressWidget.h"
#include "ui/widgets/ValueToText.h"
#include <cmath>

using namespace engine;

namespace zarn {

static const ComponentType<PopupLevelCompleted> TYPE;

namespace {

constexpr std::string_view COUNTING_SOUND = "sfx/ui/ui_pointcount_loop";

}

void PopupLevelCompleted::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_calendarEvents, m_gameStateObject);
}

void PopupLevelCompleted::DebugOpen() { Open({.scoreGained = 888888, .starRating = 2}); }

void PopupLevelCompleted::UpdateView()
{
    LogInfo("PopupLevelCompleted Open");
    ShowWinStreak();
    m_goalIcon->Show(m_props.goalConfig.animatedCharacterIcon, m_props.goalConfig.icon);
    m_starRatingWidget->GetObject().SetActive(!m_props.eocEventMode);
    m_eocGlow->SetActive(m_props.eocEventMode);
    if (m_props.eocEventMode)
        m_rewardImage->SetPicture(ImageName("ui/icon-trophy"));
    // With eocEventMode set this is the star rating: 2 stars and 50 coins give 2, not 50.
    const int reward = m_props.GetRewardValue();
    m_rewardContainer->SetActive(reward > 0);
    m_xpContainer->SetActive(m_props.xpGained > 0);
    m_rewardsContainer->SetActive(reward > 0 || m_props.xpGained > 0);
    m_coinsValueToText->SetValue(reward);
    m_xpValueToText->SetValue(m_props.xpGained);
}

void PopupLevelCompleted::ShowWinStreak()
{
    m_winStreakActive = m_calendarEvents->IsWinStreakEventActive();
    m_winStreakTransform->SetActive(m_winStreakActive);
    if (!m_winStreakActive)
        return;
    const int tier = m_calendarEvents->GetCurrentWinStreakEvent()->GetPersistentCurrentWinStreakTier();
    // Start and end are the same here; GrowWinStreak sets the widget up again with the old and the
    // new tier.
    m_streakWidget->Setup(tier, tier);
}

void PopupLevelCompleted::OnEnterOpened()
{
    Popup::OnEnterOpened();
    LogInfo("LevelCompleteCeremony");
    // Loops until StopCounting names the same sound and the same object.
    m_audio->PostEvent(COUNTING_SOUND, &GetObject());
    if (m_winStreakActive)
        GrowWinStreak();
    m_counting = Change(0.0F, static_cast<float>(m_props.scoreGained),
        {.seconds = m_scoreFillDelay, .realTime = true, .onDone = [this] { StopCounting(); }}, [this](float score) { ShowScore(score); });
}

// Old levels of the saga do not count.
void PopupLevelCompleted::GrowWinStreak()
{
    WinStreakEventState& streak = *m_calendarEvents->GetCurrentWinStreakEvent();
    // Has to be read before the streak grows, since GrowWinStreakTier changes the same state.
    const int startWinStreak = streak.GetPersistentCurrentWinStreakTier();
    // Without results the level does not count as new.
    const bool isNew = m_gameStateObject->results && m_gameStateObject->results->didLevelUp;
    if (isNew || !m_gameStateObject->isSagaLevel)
        streak.GrowWinStreakTier();
    m_streakWidget->Setup(startWinStreak, streak.GetPersistentCurrentWinStreakTier());
}

void PopupLevelCompleted::ShowScore(float score)
{
    // Rounds up, so a score of 0.2 already shows as 1.
    m_scoreValueToText->SetValue(static_cast<int>(std::ceil(score)));
    if (!m_starRatingWidget->GetObject().IsActive())
        return;
    // The added 1 keeps a score of 0 from dividing by zero. With 888888 points and 2 stars, the
    // first star lights just past 222222 and the second just past 666666, where the product rounds
    // up to 1 and 2.
    const float share = score / static_cast<float>(m_props.scoreGained + 1);
    m_starRatingWidget->UpdateState(static_cast<int>(std::nearbyint(share * static_cast<float>(m_props.starRating))), true);
}

void PopupLevelCompleted::StopCounting()
{
    // Can run several times for one count, for instance at the tween's end and again when the
    // player continues.
    m_counting.Cancel();
    m_audio->StopEvent(COUNTING_SOUND, &GetObject());
}

void PopupLevelCompleted::OnContinuePressed()
{
    if (!IsOpened())
        return;
    StopCounting();
    // The status bar shows what was just gained.
    Dispatch<GameSignals::InventorySync>();
    Close(m_props.onContinue);
    PlaySound("sfx/ui/ui_select");
}

}
