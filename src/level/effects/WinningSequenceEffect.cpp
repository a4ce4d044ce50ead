/*
 * Runs the celebration of a won level as one routine: the displays change places, the skip button
 * goes live, and a shower of gems carries the bonus for the remaining turns into the score. Begin
 * stores two callbacks, of which the shower's closing uses one and Cancel the other. A running
 * total follows the gems until the rules' own score replaces it at the end. Cancel ends the
 * waiting but leaves the shower alone.
 */
#include "level/effects/WinningSequenceEffect.h"
#include "audio/IAudioWrapper.h"
#include "audio/music/TavrelForZarn.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "gridview/GridViewSignals.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/carousel/BubbleCarousel.h"
#include "level/effects/GameViewEffects.h"
#include "level/hud/GameHud.h"
#include "level/hud/LevelStarBar.h"
#include "presentation/crew/CatapultView.h"
#include "presentation/crew/MovesCounter.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/config/GameData.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "ui/effects/CounterValueAnimator.h"
#include "ui/effects/FlyingGems.h"

using namespace engine;

namespace zarn {

static const ComponentType<WinningSequenceEffect> TYPE;

void WinningSequenceEffect::Inject(Container& container)
{
    container.Get(m_templates, m_audio, m_gameHud, m_gameViewEffects, m_catapultView, m_levelManager, m_gameData);
}

void WinningSequenceEffect::Begin(Callback<> onDone, Callback<> onCancel)
{
    m_onDone = std::move(onDone);
    m_onCancel = std::move(onCancel);
    BeginRoutine(CoCelebrate());
}

// The skip button appears once the bottom display has gone, unless m_isOver was set in the
// meantime; otherwise a late callback would bring back a button that EndSkipping has hidden.
Routine WinningSequenceEffect::CoCelebrate()
{
    // The power-ups make room for the button.
    m_gameHud->HideBottomHud({*this, [this] { m_gameHud->GetSkipButton().GetObject().SetActive(!m_isOver); }});
    m_gameHud->ShowTopHud({*this, [this] { m_hasHudArrived = true; }});
    co_await Until([this] { return m_hasHudArrived; });
    // Connected only after the top display has arrived, so an earlier press cancels nothing.
    m_skipping = m_gameHud->GetSkipButton().GetClicked().Listen([this] { Cancel(); });
    m_audio->PostEvent("sfx/ui/ui_levelcompleted");
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelCompletedStartWinningSequence);
    Dispatch<GameSignals::GameVictoryAnimation>();
    OpenShower();
    m_gameViewEffects->ShowWinEffects();
}

void WinningSequenceEffect::OpenShower()
{
    MovesCounter& moves = m_catapultView->GetMovesCounter();
    moves.SetAutoUpdate(false);
    moves.HideCount();
    m_levelManager->GetGridInput().GetCarousel().PutAway();
    // The total starts from what the counter holds now, and OnTurnArrived adds to it.
    m_score = m_gameHud->GetScoreCounter().GetActualAmount();
    FlyingGems& shower = m_templates->Create<FlyingGems>(m_flyingGemsTemplate, m_gameHud->GetObject());
    shower.SetSelfDestructWhenComplete(true);
    // One gem for each remaining turn, and each is given the bonus of one turn.
    shower.Open({
        .gemsToSpawn = m_levelManager->GetLogic().GetWinCondition().GetRemainingTurnCount(),
        .incrementPerGem = m_gameData->scoringConfig.bonusPerRemainingTurn,
        .source = m_catapultView->GetRemainingTurnsEffectSource().GetWorldPosition(),
        .target = m_gameHud->GetRemainingTurnsEffectTarget().GetWorldCenter(),
        .templateIndices = {1, 2, 3, 4, 5, 6},
        .onClosed = {*this, [this] { OnClosed(); }},
        .onGemReachedTarget = {*this, [this](int points) { OnTurnArrived(points); }},
    });
}

// With a total of 5000, an arrival of 300 sends 5300 to both the counter and the star bar, which
// therefore move together.
void WinningSequenceEffect::OnTurnArrived(int points)
{
    m_score += points;
    m_gameHud->GetScoreCounter().SetTargetValue(m_score);
    m_gameHud->GetStarBar().UpdateFillAmount(m_score);
}

void WinningSequenceEffect::OnClosed()
{
    // The rules' score has the last word, whatever the arrivals added up to. The signal after it
    // makes GameHud refresh the star bar and the stored stars from the same score.
    m_gameHud->GetScoreCounter().SetTargetValue(m_levelManager->GetLogic().GetWinCondition().GetScore());
    Dispatch<GameSignals::UpdateVisibleScore>();
    // Disconnected before the end is reported, so that no press can cancel a finished sequence.
    m_skipping = {};
    EndSkipping();
    m_onDone();
}

void WinningSequenceEffect::EndSkipping()
{
    m_isOver = true;
    m_gameHud->GetSkipButton().GetObject().SetActive(false);
}

void WinningSequenceEffect::Cancel()
{
    EndSkipping();
    // Taken out before the call, so that a second Cancel finds nothing to report. Clearing
    // m_onDone keeps the shower, which closes later, from reporting the end as well.
    const Callback<> onCancel = std::exchange(m_onCancel, {});
    m_onDone = {};
    onCancel();
}

}
