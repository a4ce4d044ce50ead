/*
 * Joins the level's rules to the display around the grid. Signals come in through OnCreated; most
 * handlers then read the current charge or score from the level's logic and pass it to the bars
 * and counters, instead of adding up changes themselves. Goals and collectibles are the exception:
 * they are counted as they land. ResetToInitialState prepares the display for a level and needs
 * its logic to exist, while the refreshing methods do nothing without it. Both halves of the
 * display slide in and out through elements built in OnCreated.
 */
#include "level/hud/GameHud.h"
#include "engine/draw/View.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/ElementGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/signals/AnimatedlyGainableType.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "gridview/GridView.h"
#include "gridview/GridViewSignals.h"
#include "level/LevelManager.h"
#include "level/LevelVariables.h"
#include "level/effects/GoodShotFeedback.h"
#include "level/hud/BoosterChargeBar.h"
#include "level/hud/LevelStarBar.h"
#include "level/powerups/InLevelPowerUpButton.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "services/ILocalization.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/GoalConfig.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "ui/effects/CounterValueAnimator.h"
#include "ui/widgets/ValuesToText.h"

using namespace engine;

namespace zarn {

static const ComponentType<GameHud> TYPE;

namespace {

// Far enough to leave every screen: 5 in the world.
constexpr float WAY_OUT = 5 / View::CANVAS_UNIT;
constexpr float BOINK_TIME = 0.5F;
// The upper limit. Boink grows wide counters less.
constexpr float BOINK_SCALE = 2;
// In canvas units. A counter that grew further would hide its icon.
constexpr float WIDEST_BOINK = 180;
// A second's worth of fading, and what always stays visible.
constexpr float FADE = 3;
// At 3 a second the way from full to this takes 0.3 seconds.
constexpr float FADED = 0.1F;

const VariableName COLLECTIBLES_COLLECTED("collectiblesCollected");

}

void GameHud::Inject(Container& container)
{
    container.Get(m_templates, m_localization, m_goalConfig);
    m_levelManager = container.Find<LevelManager>();
    m_gridView = container.Find<GridView>();
    m_gameState = container.Find<GameStateObject>();
    container.Get(m_gameConfig, m_gameProgress, m_chapterDatabase, m_featureUnlockConfig);
    Variables& variables = container.Get<Variables>();
    // Kept by address and raised in OnGainableReachedHudTarget, so the entries must stay where
    // they are as long as this display is listening.
    m_goalsCollectedAmount = &variables.GetInt(LevelVariables::GOALS_COLLECTED);
    m_collectiblesCollectedAmount = &variables.GetInt(COLLECTIBLES_COLLECTED);
}

void GameHud::OnCreated()
{
    Listen<GameSignals::BoosterChargeSpent>([this] { m_leftChargeBar->DrainBar(); });
    Listen<GameSignals::GrobBoosterFired>([this] { m_rightChargeBar->DrainBar(); });
    Listen<GameSignals::UpdateVisibleScore>([this] { RefreshScore(); });
    // Only a flag, which OnUpdate follows step by step. Cancelling and completing must both clear
    // it, or the display would stay faded after one of them.
    Listen<GameSignals::HammerBoosterActivated>([this] { m_fadeTopHud = true; });
    Listen<GameSignals::PowerUpCanceled>([this] { m_fadeTopHud = false; });
    Listen<GameSignals::PowerUpCompleted>([this] { m_fadeTopHud = false; });
    Listen<GameSignals::CharacterSuperChargeActivated>([this] { RefreshBoosterChargeBars(); });
    // Only counted here. The text waits until the grid has finished its actions, and
    // OnGridObjectActionsFinished uses up the count.
    Listen<GameSignals::CloseToLevelEndReached>([this] { m_closeToEndCount++; });
    Listen<GameSignals::GridObjectActionsFinished>([this] { OnGridObjectActionsFinished(); });
    Listen<GameSignals::CheatFullBoosterCharge>([this](CharacterPosition position) { CheatSetBoostersFull(position); });
    // The bar keeps the surplus until its drain is over, so this may arrive while the bar is still
    // going down.
    Listen<GameSignals::TirloChargeSurplus>([this](int surplus) { m_leftChargeBar->SetSurplus(surplus); });
    Listen<GameSignals::GrobChargeSurplus>([this](int surplus) { m_rightChargeBar->SetSurplus(surplus); });
    Listen<GameSignals::ComboTextEffect>([this](ComboTextEffectTier tier) { ShowComboText(tier); });
    // Side 0 is the left bar, and any other number is the right one.
    Listen<GameSignals::TargetedCharacterAction>([this](CharacterViewEvent action, int side) {
        // The last of the charge may have come without a light that flies to the bar.
        if (action == CharacterViewEvent::BoosterCharged)
            (side == 0 ? m_leftChargeBar : m_rightChargeBar)->IncreaseChargePercentTo(100);
    });
    Listen<GameSignals::GainingAnimationFinished>([this](AnimatedlyGainableType type) { OnGainableReachedHudTarget(type); });
    if (m_gameState)
        m_gameState->levelManager = m_levelManager;
    if (m_gridView)
        SetCollectTargets();
    // Opposite offsets: the top half leaves upwards, the bottom half downwards.
    m_topHudElement.emplace(*this, m_topHud->Get<Element>(""), Vec2{0, WAY_OUT});
    m_bottomHudElement.emplace(*this, m_bottomHud->Get<Element>(""), Vec2{0, -WAY_OUT});
}

void GameHud::OnEnabled() { m_powerUpContainer->SetActive(IsAnyPowerUpUnlocked()); }

// The first two tests decide alone when they hold, so progress is looked up only in a real game.
bool GameHud::IsAnyPowerUpUnlocked() const
{
    // Whoever tries out a level has them all.
    return !m_gameState || !m_gameState->isRealGame
        || m_gameConfig->AtLeastOnePowerUpUnlocked(PowerUpType::InLevel, m_gameProgress->GetHighestSagaLevelNumberReached(*m_chapterDatabase));
}

// If the feature opens at level 20, level 21 has it even while the feature is still closed for the
// player, but level 20 does not. The second test reads m_gameState, which must therefore be there.
bool GameHud::IsInstantChargeUnlockedForPlayer() const
{
    // A level beyond the player's own progress has it as well.
    return m_featureUnlockConfig->IsOpen(UnlockableFeature::InstantCharge)
        || m_gameState->levelSequenceNumber > m_featureUnlockConfig->FindUnlockLevelForFeature(UnlockableFeature::InstantCharge);
}

// Both kinds of goal fly to the same text, as OnGainableReachedHudTarget counts them in the same
// variable. A new kind needs an entry here and a case there.
void GameHud::SetCollectTargets()
{
    m_gridView->SetCollectTarget(AnimatedlyGainableType::TirloBooster, m_leftChargeBar->GetObject());
    m_gridView->SetCollectTarget(AnimatedlyGainableType::GrobBooster, m_rightChargeBar->GetObject());
    m_gridView->SetCollectTarget(AnimatedlyGainableType::Goal, m_goalValuesToText->GetObject());
    m_gridView->SetCollectTarget(AnimatedlyGainableType::BasicTileGoal, m_goalValuesToText->GetObject());
    m_gridView->SetCollectTarget(AnimatedlyGainableType::Collectible, *m_collectibleText);
}

void GameHud::SetupPowerUps()
{
    constexpr float FROM_MIDDLE = 0.75F;
    // The order of the buttons in the scene decides which power-up each one is. There must be at
    // least three, since at() throws when one is missing.
    m_powerUpButtons.at(0)->Setup(PowerUp::Hammer, *m_powerUpTooltip, -FROM_MIDDLE);
    m_powerUpButtons.at(1)->Setup(PowerUp::Rainbow, *m_powerUpTooltip, FROM_MIDDLE);
    // Super swap is chosen before the level.
    m_powerUpButtons.at(2)->GetObject().SetActive(false);
}

void GameHud::OnUpdate()
{
    const float step = FADE * GetClock().GetDelta();
    // A frame of 0.1 seconds changes the alpha by 0.3, down or up. The clamp ends both ways, so
    // this can run in every frame without a state for "finished".
    m_hudCanvasGroup->SetAlpha(std::clamp(m_hudCanvasGroup->GetAlpha() + (m_fadeTopHud ? -step : step), FADED, 1.0F));
}

void GameHud::ResetToInitialState(GameStateObject& gameState)
{
    ZarnGameLogic& logic = m_levelManager->GetLogic();
    // A side without a character still gets its charge set, but its bar is hidden and keeps its
    // icon.
    const auto reset = [](BoosterChargeBar& bar, const CharacterConfig* character, const IChargingBooster& booster) {
        bar.SetChargeImmediatelyTo(booster.GetChargePercentage());
        bar.GetObject().SetActive(character != nullptr);
        if (character)
            bar.SetIcon(character->GetAbilityImageAlternative());
    };
    reset(*m_leftChargeBar, gameState.leftCharacter, logic.GetTirloBooster());
    reset(*m_rightChargeBar, gameState.rightCharacter, logic.GetGrobBooster());
    m_leftChargeBar->SetInstantChargeVisibilityByUnlocked(IsInstantChargeUnlockedForPlayer());
    m_rightChargeBar->SetInstantChargeVisibilityByUnlocked(IsInstantChargeUnlockedForPlayer());

    // The first objective alone decides the format. Without any, and without a score limit, the
    // text keeps the format it had.
    const auto& objectives = logic.GetWinCondition().GetObjectives();
    // Scores have thousands, which stand apart here as in the score above.
    if (gameState.levelObjectiveType == LevelObjectiveType::ScoreLimit)
        m_goalValuesToText->SetFormatString("{1:N0}");
    else if (!objectives.empty())
        m_goalValuesToText->SetFormatString(std::string(objectives.front()->GetGoalTextFormatString()));
    // Real levels outside the saga show trophies in place of stars.
    if (gameState.isRealGame && !gameState.isSagaLevel)
        m_levelStarBar->SetSpriteForStars(m_trophySprite);
    // A level without limits of its own passes those of a default Stars, so the bar is always set
    // up.
    const Stars stars = gameState.stars.value_or(Stars());
    m_levelStarBar->SetupLimits(stars.oneStarScore, stars.twoStarsScore, stars.threeStarsScore);
    // A goal without an icon keeps the picture that is there.
    if (const ImageName icon = (*m_goalConfig)[gameState.levelObjectiveType].icon; !icon.IsEmpty())
        m_goalIcon->SetPicture(icon);
    m_scoreCounter->SetValueImmediately(0);
    // Lessons point at them before the display is seen.
    SetupPowerUps();
}

// Besides the display, this updates the stars in the game state, so whoever reads them there
// depends on UpdateVisibleScore having been sent after the last change of the score.
void GameHud::RefreshScore()
{
    if (!m_levelManager || !m_levelManager->HasLogic())
        return;
    const int score = m_levelManager->GetLogic().GetWinCondition().GetScore();
    m_scoreCounter->SetTargetValue(score);
    const int stars = m_levelStarBar->UpdateFillAmount(score);
    if (m_gameState)
        m_gameState->currentStarsOrTrophiesThisLevel = stars;
}

// Can only raise the bars, because they ignore a percentage that is not above their target. A
// charge that falls has to go through DrainBar.
void GameHud::RefreshBoosterChargeBars()
{
    if (!m_levelManager || !m_levelManager->HasLogic())
        return;
    m_leftChargeBar->IncreaseChargePercentTo(m_levelManager->GetLogic().GetTirloBooster().GetChargePercentage());
    m_rightChargeBar->IncreaseChargePercentTo(m_levelManager->GetLogic().GetGrobBooster().GetChargePercentage());
}

void GameHud::ShowComboText(ComboTextEffectTier textEffectTier)
{
    if (m_comboFeedBackDisabled)
        return;
    // Created for the first praise and used again for the later ones, so a new tier takes over the
    // same word, even one still on show.
    if (!m_comboFeedback)
        m_comboFeedback = &m_templates->Create<GoodShotFeedback>(m_comboFeedbackTemplate, GetObject());
    m_comboFeedback->Initialize(textEffectTier, *m_localization);
}

void GameHud::OnGridObjectActionsFinished()
{
    // Counts down to 0, so each signal is answered once, and later calls do nothing until another
    // one has come.
    for (; m_closeToEndCount > 0; m_closeToEndCount--)
        ShowCloseToLevelEndText();
}

void GameHud::ShowCloseToLevelEndText()
{
    if (!m_closeToFinishingLevelFeedback)
        m_closeToFinishingLevelFeedback = &m_templates->Create<AnimatedTextEffect>(m_closeToFinishTemplate, GetObject());
    m_closeToFinishingLevelFeedback->Initialize(m_localization->GetString("ingame.close_to_finishing_level"));
}

void GameHud::OnGainableReachedHudTarget(AnimatedlyGainableType type)
{
    const bool hasLogic = m_levelManager && m_levelManager->HasLogic();
    switch (type) {
    // The light says when, not how much. If three lights are on their way and the rules already
    // stand at 60, the first to land raises the bar to 60 and the others change nothing.
    case AnimatedlyGainableType::TirloBooster:
        if (hasLogic)
            m_leftChargeBar->IncreaseChargePercentTo(m_levelManager->GetLogic().GetTirloBooster().GetChargePercentage());
        break;
    case AnimatedlyGainableType::GrobBooster:
        if (hasLogic)
            m_rightChargeBar->IncreaseChargePercentTo(m_levelManager->GetLogic().GetGrobBooster().GetChargePercentage());
        break;
    case AnimatedlyGainableType::Goal:
    case AnimatedlyGainableType::BasicTileGoal:
        // One arrival counts as one, so this number runs behind the rules while goals are still
        // flying.
        ++*m_goalsCollectedAmount;
        Boink(m_goalValuesToText->GetObject(), m_goalBoinking);
        break;
    case AnimatedlyGainableType::Collectible:
        ++*m_collectiblesCollectedAmount;
        Boink(*m_collectibleText, m_collectibleBoinking);
        break;
    // A key has no counter here, so its arrival changes nothing.
    case AnimatedlyGainableType::ScrollLockKey:
        break;
    }
}

void GameHud::Boink(SceneObject& counter, Tween& boinking)
{
    // Gains that land during a boink are counted but do not start it again. The caller passes a
    // tween for each counter, so goals and collectibles do not hold each other up.
    if (boinking.IsRunning())
        return;
    // An empty text may measure 0, and the width is a divisor below.
    const float width = std::max(counter.Get<Text>("").GetMeasuredSize().x, 1.0F);
    // A counter 60 wide could grow threefold and is held to 2; one 120 wide grows to 1.5, which
    // makes it 180. The limit takes over above a width of 90.
    boinking = ScaleTo(counter, std::min(BOINK_SCALE, WIDEST_BOINK / width), {.seconds = BOINK_TIME, .easing = Easing::Punch});
}

// Changes the picture only: the bars jump to full without asking the rules for their charge.
void GameHud::CheatSetBoostersFull(CharacterPosition position)
{
    if (position == CharacterPosition::Left || position == CharacterPosition::Both)
        m_leftChargeBar->SetChargeImmediatelyTo(100);
    if (position == CharacterPosition::Right || position == CharacterPosition::Both)
        m_rightChargeBar->SetChargeImmediatelyTo(100);
}

// This and the three below need the elements that OnCreated builds. Before that the optionals are
// empty and must not be dereferenced.
void GameHud::HideBottomHud(Callback<> onDone) { m_bottomHudElement->Hide(std::move(onDone)); }
void GameHud::ShowBottomHud(Callback<> onDone) { m_bottomHudElement->Show(std::move(onDone)); }
void GameHud::HideTopHud(Callback<> onDone) { m_topHudElement->Hide(std::move(onDone)); }
void GameHud::ShowTopHud(Callback<> onDone) { m_topHudElement->Show(std::move(onDone)); }

}
