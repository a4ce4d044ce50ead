/*
 * Offers more turns when they have run out, for gems, for a video or for free. The popup has two
 * stages, told apart by m_flowStatus: Opened shows the offer, and CloseRequested shows what giving
 * up would lose. OnFinishTapped moves from the first to the second and calls UpdateView again, so
 * the Show methods have to set their parts for both stages. Both ways to more turns meet in
 * RestartWithMoreTurns, which closes the popup and then tells the caller how many turns were
 * granted and from which source.
 */
#include "screens/level/PopupOutOfTurns.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/RewardVideo.h"
#include "screens/level/LossesWidget.h"
#include "screens/shop/PopupShop.h"
#include "services/ILocalization.h"
#include "services/ServiceSignals.h"
#include "services/ads/IAds.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameManager.h"
#include "services/player/GameProgress.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/StreakProgressWidget.h"
#include "ui/widgets/TextSprite.h"
#include "ui/widgets/ValuesToText.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupOutOfTurns> TYPE;

namespace {

// Types without a case of their own share the text for collecting.
const char* GetGoalTextKey(LevelObjectiveType type)
{
    switch (type) {
    case LevelObjectiveType::PopAllBubbles:
        return "popup.outofturns.popallbubblesgoal";
    case LevelObjectiveType::CollectAllCollectibles:
        return "popup.outofturns.collectallcollectiblesgoal";
    case LevelObjectiveType::ScoreLimit:
        return "popup.outofturns.infoscoretypegoal";
    default:
        return "popup.outofturns.infocollecttypegoal";
    }
}

// Names the gain for analytics: 5 turns give "moves_plus_5".
std::string GetMovesAction(int turns) { return "moves_plus_" + std::to_string(turns); }

}

void PopupOutOfTurns::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_ads, m_analytics, m_calendarEvents, m_gameConfig, m_gameManager, m_gameProgress, m_gameStateObject, m_inventory);
}

// A free offer costs 0, which goes through the same gem check and leaves out the withdrawal later.
int PopupOutOfTurns::GetGemCostThisTime() const { return m_props.giveExtraTurnsForFree ? 0 : m_gameConfig->GetExtraTurnsCost(); }

// Counts what goes beyond the saved record: 3 stars with 2 on record lose 1, while 1 star with 2
// on record loses none, as the result stops at 0. EOC levels compare with 0, so all trophies
// reached are at stake.
int PopupOutOfTurns::CountStarsOrTrophiesToBeLost() const
{
    const int recorded
        = m_props.isEOCLevel ? 0 : m_gameProgress->GetLevelRecord(m_gameStateObject->chapterNumber, m_gameStateObject->levelNumberInChapter).stars;
    return std::max(m_gameStateObject->currentStarsOrTrophiesThisLevel - recorded, 0);
}

// Levels of events cost none.
int PopupOutOfTurns::CountHeartsToBeLost() const { return m_gameStateObject->isSagaLevel && !m_inventory->IsUnlimitedLivesActive() ? 1 : 0; }

// Decides whether giving up gets a second stage; a heart, a star or trophy, or a running streak is
// enough.
bool PopupOutOfTurns::IsLossAversionNeeded() const
{
    const bool isStreakAtStake = m_calendarEvents->IsWinStreakEventActive() && m_props.currentWinStreakTier > 0;
    return CountHeartsToBeLost() + CountStarsOrTrophiesToBeLost() > 0 || isStreakAtStake;
}

void PopupOutOfTurns::UpdateView()
{
    ShowGoal();
    ShowDifficulty();
    ShowOffer();
    ShowLosses();
}

void PopupOutOfTurns::ShowGoal()
{
    // What counts at the end of the saga is trophies, not the goal.
    m_goals->SetActive(m_flowStatus == PopupFlowStatus::Opened || !m_props.isEOCLevel);
    // Without an icon the old picture stays.
    if (!m_props.goalConfig.icon.IsEmpty())
        m_goalImage->SetPicture(m_props.goalConfig.icon);
    m_infoTextValues->SetFormatString(m_localization->GetString(GetGoalTextKey(m_props.levelObjectiveType)));
    m_infoTextValues->SetValue1(m_props.goalAchieved);
    m_infoTextValues->SetValue2(m_props.goalTarget);
    // Marks appear when the whole target fits: with 4 marks, a target of 3 shows three and a
    // target of 5 shows none, leaving the numbers in the text to tell it.
    const bool isSmall = m_props.goalTarget <= static_cast<int>(m_goalMarks.size());
    for (int i = 0; i < static_cast<int>(m_goalMarks.size()); i++) {
        Image& mark = *m_goalMarks[static_cast<std::size_t>(i)];
        mark.GetObject().SetActive(isSmall && i < m_props.goalTarget);
        if (i < m_props.goalAchieved)
            mark.SetPicture(ImageName("ui/icon-done"));
    }
}

LevelDifficulty PopupOutOfTurns::FindDifficulty() const
{
    if (!m_gameStateObject->isRealGame)
        return LevelDifficulty::Normal;
    // May be null, in which case the level counts as normal.
    const LevelInfoConfig::LevelMetaData* level = m_gameManager->GetCurrentLevelMetaData();
    return level ? level->GetDifficulty() : LevelDifficulty::Normal;
}

void PopupOutOfTurns::ShowDifficulty()
{
    const LevelDifficulty difficulty = FindDifficulty();
    // A normal level hides both signs.
    m_hardLevel->SetActive(difficulty == LevelDifficulty::Hard);
    m_extremeLevel->SetActive(difficulty == LevelDifficulty::Extreme);
}

void PopupOutOfTurns::ShowOffer()
{
    const bool isFree = m_props.giveExtraTurnsForFree;
    // False once the player has asked to leave, which hides the offer's layout and the video
    // button.
    const bool isLanding = m_flowStatus == PopupFlowStatus::Opened;
    m_basicLayout->SetActive(isLanding);
    // The picture beside it ends in a plus.
    m_movesCountWithGemsText->SetText(std::to_string(m_gameConfig->GetExtraTurnsTurnWithGemsCount()));
    m_movesCostText->SetText(
        isFree ? m_localization->GetString("generic.free") : TextSprite::FormatPrice(ItemType::HardCurrency, m_gameConfig->GetExtraTurnsCost()));
    m_movesForFreeText->SetActive(isFree);
    // A free offer hides the finish button.
    m_finishButton->SetActive(!isFree);

    m_movesCountWithAdsText->SetText("+" + std::to_string(m_gameConfig->GetExtraTurnsTurnWithAdsCount()));
    m_movesWithAdsButton->SetActive(isLanding && !isFree && m_ads->IsAdsReady(IAds::PlacementVideoRewardExtraTurns));
    // Reported for an offer that is not free, even if no video is ready and the button stays
    // hidden.
    if (!isFree)
        m_ads->OnAdButtonShowAttempted(IAds::PlacementVideoRewardExtraTurns);
}

void PopupOutOfTurns::ShowLosses()
{
    // The warning belongs to the second stage and stays hidden while the offer is first shown.
    const bool isShown = m_flowStatus == PopupFlowStatus::CloseRequested;
    const bool isStreakShown = isShown && m_calendarEvents->IsWinStreakEventActive();
    m_lossAversionLayout->SetActive(isShown);
    m_streakLossAversionLayout->SetActive(isStreakShown);
    const int lost = CountStarsOrTrophiesToBeLost();
    // The count goes to stars or to trophies, the other gets 0: a loss of 2 gives 0 and 2 in an
    // EOC level.
    m_lossWidget->SetUp(CountHeartsToBeLost(), m_props.isEOCLevel ? 0 : lost, m_props.isEOCLevel ? lost : 0);
    if (isStreakShown) {
        // The tier that winning the level would bring.
        const int tier = std::min(m_props.currentWinStreakTier + 1, WinStreakEventState::MAX_WINSTREAK_TIER);
        // The cap keeps a streak at the highest tier from showing one beyond it.
        m_streakWidget->Setup(tier, tier);
    }
}

void PopupOutOfTurns::OnMoreTurnsWithGemsTapped()
{
    if (!IsOpened())
        return;
    // Whoever has to buy gems first comes back here, and decides anew.
    PopupShop::OfferToBuyGemsIfNecessary(
        *m_inventory, *m_popupManager, GetGemCostThisTime(), "popup_out_of_moves", {}, {*this, [this] { GrantTurnsForGems(); }});
    PlaySound("sfx/ui/ui_buywithgems");
}

void PopupOutOfTurns::GrantTurnsForGems()
{
    const int turns = m_gameConfig->GetExtraTurnsTurnWithGemsCount();
    const int cost = GetGemCostThisTime();
    // Free turns skip the payment but are reported below with a cost of 0.
    if (cost > 0) {
        auto payment = std::make_unique<InventoryWithdrawOperation>("OutOfMoves", ItemType::HardCurrency, cost);
        // Has to be set before the operation is moved into the inventory.
        payment->desc = m_gameStateObject->GetChapterAndLevel();
        m_inventory->ApplyOperation(std::move(payment));
    }
    m_analytics->CurrencyUse(ItemType::HardCurrency, {}, cost, GetMovesAction(turns));
    m_analytics->ItemGain(turns, "purchase", GetMovesAction(turns), {});
    RestartWithMoreTurns(turns, ExtraTurnSource::GemsWhenOutOfMoves);
}

void PopupOutOfTurns::OnMoreTurnsWithAdsTapped()
{
    // The number of turns is fixed at the tap, before the video starts. Whether the popup is still
    // open is checked when the reward arrives, since it may have closed meanwhile; then no turns
    // are granted or reported.
    const auto grant = [this, turns = m_gameConfig->GetExtraTurnsTurnWithAdsCount()] {
        if (!IsOpened())
            return;
        m_analytics->ItemGain(turns, "reward_ad", GetMovesAction(turns), {});
        RestartWithMoreTurns(turns, ExtraTurnSource::AdWhenOutOfMoves);
    };
    RewardVideo{*m_ads, *m_popupManager, *m_localization}.Show(IAds::PlacementVideoRewardExtraTurns, {*this, grant});
}

void PopupOutOfTurns::RestartWithMoreTurns(int turns, ExtraTurnSource source)
{
    Dispatch<GameSignals::InventorySync>();
    // The caller's callback needs two arguments, so a callback without any wraps it and carries
    // turns and source by value. It reads m_props when it runs, so the properties must still be
    // there after closing.
    Close({*this, [this, turns, source] { m_props.onRestartWithMoreTurns(turns, source); }});
}

void PopupOutOfTurns::OnFinishTapped()
{
    if (!IsOpened())
        return;
    // With something to lose, the first tap brings the warning and the second closes. With nothing
    // to lose, the first tap closes at once.
    if (m_flowStatus == PopupFlowStatus::Opened && IsLossAversionNeeded()) {
        m_flowStatus = PopupFlowStatus::CloseRequested;
        // Changing the status does not redraw by itself, so the stage is shown by hand.
        UpdateView();
    } else {
        Close(m_props.onFinishLevel);
    }
    PlaySound("sfx/ui/ui_select");
}

}
