/*
 * Holds the queue of bubble types to shoot, with the top one first and free places marked Empty,
 * and has the carousel show it. A shot is taken with PopShot; FeedInNewBubble then refills the
 * queue as far as turns and room allow, and either repaints it or rotates it up. Swaps, boosters
 * and rainbow bubbles change the queue first and the view after it. Boosts belong to the slots of
 * the view, so slots and queue must be in step when they are handed out. Work that is animated
 * ends with the onDone it was given.
 */
#include "level/carousel/CarouselLogic.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "gridview/GridView.h"
#include "gridview/decorators/GrobBoosterDecorator.h"
#include "level/effects/GameViewEffects.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/GameLogic.h"
#include <algorithm>

namespace zarn {

CarouselLogic::CarouselLogic(BubbleCarousel& carousel, GridView& gridView, GameViewEffects& gameViewEffects, GameLogic& gameLogic)
    : m_bubbleCarousel(carousel)
    , m_gridView(gridView)
    , m_gameViewEffects(gameViewEffects)
    , m_gameLogic(gameLogic)
{
}

void CarouselLogic::FirstTimeSetup()
{
    const GameGrid::ColorCounts& colors = m_gameLogic.GetGrid().GetCountsOfColoredBubbles();
    CatapultFeeder& feeder = m_gameLogic.GetBubbleFeeder();
    m_shotTypes[0] = feeder.GetNextBubble(colors, TileObjectType::Empty, TileObjectType::Empty);
    // The second request is told the first type, so the first has to be drawn before it.
    m_shotTypes[1] = feeder.GetNextBubble(colors, m_shotTypes[0], TileObjectType::Empty);
    ShowQueue();
    m_boosting
        = m_gameLogic.GetSignals().Get<GameSignals::BoostBubblesInCarousel>().Listen([this](int count) { AddBubbleBoostsAndBoostBubbles(count); });
    m_bubbleCarousel.RefreshActiveModifier();
}

void CarouselLogic::ShowQueue()
{
    m_bubbleCarousel.SetAttachments(m_shotTypes, 0);
    m_bubbleCarousel.SetNextType(m_shotTypes[0]);
    m_bubbleCarousel.SetCurrentColor(BubbleTypeToColor(m_shotTypes[0]));
    m_bubbleCarousel.SetInterpolatedBubbleColor(BubbleTypeToColor(m_shotTypes[0]));
}

void CarouselLogic::RefreshRainbowAiming()
{
    const bool isRainbow = m_shotTypes[0] == TileObjectType::RainbowBubble;
    // Effects start or end only when the top changes to or from a rainbow bubble; a repeated call
    // does nothing.
    if (isRainbow == m_rainbowAimingActive)
        return;
    m_rainbowAimingActive = isRainbow;
    if (isRainbow)
        m_gameViewEffects.ReStartRainbowActivationSequence();
    else
        m_gameViewEffects.EndPowerupActivationSequence();
}

bool CarouselLogic::HasOnlyRainbowBubbleLeftWithoutProperReplacedType() const
{
    const bool hasProperType = m_replacedType != TileObjectType::RainbowBubble && m_replacedType != TileObjectType::Empty;
    return m_shotTypes[0] == TileObjectType::RainbowBubble && !hasProperType && m_shotTypes[1] == TileObjectType::Empty;
}

int CarouselLogic::CountBubbleShotsVisibleInCarousel() const
{
    return BubbleCarousel::SLOT_COUNT - static_cast<int>(std::ranges::count(m_shotTypes, TileObjectType::Empty));
}

// A rainbow bubble counts as the color it stands in for, which may be Empty. The index wraps, so 3
// means 0.
TileObjectType CarouselLogic::GetColoredType(int index) const
{
    const TileObjectType type = m_shotTypes[static_cast<std::size_t>(index % BubbleCarousel::SLOT_COUNT)];
    if (type == TileObjectType::RainbowBubble)
        return m_replacedType;
    return IsBasicBubble(type) ? type : TileObjectType::Empty;
}

TileObjectType CarouselLogic::GetFirstTypeToIgnore() const
{
    for (int i = 0; i < BubbleCarousel::SLOT_COUNT; i++)
        if (IsBasicBubbleOrRainbowBubble(m_shotTypes[static_cast<std::size_t>(i)]))
            return GetColoredType(i);
    return TileObjectType::Empty;
}

// Looks for two neighbors that are both plain or rainbow bubbles and gives the later one: with
// red, green and a free place it is green, with red alone it is Empty.
TileObjectType CarouselLogic::GetSecondTypeToIgnore() const
{
    for (std::size_t i = 0; i < m_shotTypes.size(); i++)
        if (IsBasicBubbleOrRainbowBubble(m_shotTypes[i]) && IsBasicBubbleOrRainbowBubble(m_shotTypes[(i + 1) % m_shotTypes.size()]))
            return GetColoredType(static_cast<int>(i) + 1);
    return TileObjectType::Empty;
}

bool CarouselLogic::IsBoosterPending() const { return m_gameLogic.GetTirloBooster().IsLoaded() && !m_boosterVisualLoaded; }

void CarouselLogic::FeedInNewBubble(const OnDone& onDone)
{
    const int pending = IsBoosterPending() ? 1 : 0;
    const int capacity = m_additionalSlotActive || pending == 1 || m_boosterVisualLoaded ? 3 : 2;
    const int turns = m_gameLogic.GetWinCondition().GetRemainingTurnCount();
    // The pending booster keeps its place free: with 10 turns, capacity 3 and one bubble shown, 3
    // - 1 - 1 leaves 1 to draw. The types to ignore are asked for anew for each bubble, since the
    // last one pushed can change them.
    for (int missing = std::min(turns, capacity) - CountBubbleShotsVisibleInCarousel() - pending; missing > 0; missing--)
        PushShot(m_gameLogic.GetBubbleFeeder().GetNextBubble(
            m_gameLogic.GetGrid().GetCountsOfColoredBubbles(), GetFirstTypeToIgnore(), GetSecondTypeToIgnore()));
    CloseGaps();

    if (m_bubbleCarousel.GetSlot(0).view) {
        // The colors of waiting bubbles may have changed. What made the old ones stronger passes to the new ones.
        ShowQueue();
        BoostBubblesIfPossible();
        m_bubbleCarousel.RefreshActiveModifier();
        onDone();
    } else {
        // The top is free, so the queue is laid out one place behind: red, green, Empty shows as
        // Empty, red, green, and the rotation brings red up.
        m_bubbleCarousel.SetAttachments(m_shotTypes, 2);
        m_bubbleCarousel.SetNextType(m_shotTypes[0]);
        // Boosts wait for the end of the rotation, because only then does slot i hold the type at
        // place i.
        m_bubbleCarousel.ActivateNextSlot([this, onDone] {
            BoostBubblesIfPossible();
            onDone();
        });
    }
    if (pending == 0)
        RefreshRainbowAiming();
}

void CarouselLogic::PushShot(TileObjectType type)
{
    // In a full queue the type is dropped.
    if (const auto free = std::ranges::find(m_shotTypes, TileObjectType::Empty); free != m_shotTypes.end())
        *free = type;
}

// Keeps the order: Empty, red, green becomes red, green, Empty.
void CarouselLogic::CloseGaps()
{
    std::ranges::stable_partition(m_shotTypes, [](TileObjectType type) { return type != TileObjectType::Empty; });
}

CarouselLogic::Shot CarouselLogic::PopShot()
{
    const BubbleCarousel::Slot slot = m_bubbleCarousel.PopPrimarySlot();
    const TileObjectType type = m_shotTypes[0];
    Shot shot{.type = type, .modifier = slot.modifier, .extraEffect = slot.viewEffect};
    if (type == TileObjectType::Empty)
        return shot;
    m_shotTypes = {m_shotTypes[1], m_shotTypes[2], TileObjectType::Empty};
    if (IsBooster(type))
        m_boosterVisualLoaded = false;
    if (type == TileObjectType::RainbowBubble) {
        m_replacedType = TileObjectType::Empty;
        m_turnsOfRainbow = 0;
        // The flag goes with the shot and is cleared, so a later rainbow bubble doesn't inherit
        // it.
        shot.isPowerUp = std::exchange(m_hasPowerUpRainbow, false);
    }
    return shot;
}

// Moves the queue up by one, with the top going last: red, green, blue becomes green, blue, red,
// while with a free third place only the first two change. The carousel leaves out an unused third
// slot in the same way, so both stay in step. With no second bubble, onDone runs at once.
void CarouselLogic::SwapBubbles(const OnDone& onDone)
{
    if (m_shotTypes[1] == TileObjectType::Empty) {
        onDone();
        return;
    }
    // The first place may be empty: the last bubble of all can charge the shooter.
    std::rotate(m_shotTypes.begin(), m_shotTypes.begin() + 1, m_shotTypes.end() - (m_shotTypes[2] == TileObjectType::Empty ? 1 : 0));
    m_gridView.PostAudioEvent("sfx/gameplay/bubble_switch");
    m_bubbleCarousel.SetNextType(m_shotTypes[0]);
    RefreshRainbowAiming();
    m_bubbleCarousel.ActivateNextSlot(onDone);
    m_gameLogic.GetSignals().Get<GameSignals::SwappingBubbles>().Dispatch();
}

void CarouselLogic::RemoveBubblesWithNoMatchingColor()
{
    for (std::size_t i = 0; i < m_shotTypes.size(); i++) {
        if (!IsBasicBubble(m_shotTypes[i]) || m_gameLogic.GetGrid().GetCountForBubbleTypeBelowScrollLock(m_shotTypes[i]) > 0)
            continue;
        for (int slot = 0; slot < BubbleCarousel::SLOT_COUNT; slot++)
            if (m_bubbleCarousel.GetSlot(slot).typeToShoot == m_shotTypes[i]) {
                // The lost boost is kept as a credit that BoostBubblesIfPossible gives out again
                // without using up m_bubbleBoostsLeft.
                m_kaldoBoostersRemovedViaNoMatchingReplacement += m_bubbleCarousel.GetSlot(slot).HasBubbleBoost() ? 1 : 0;
                m_shotTypes[i] = TileObjectType::Empty;
                break;
            }
    }
}

void CarouselLogic::ChangeActiveBubbleToSpecialBubble(TileObjectType shotType, const OnDone& onDone)
{
    // A booster on top is not replaced; the new bubble then goes behind it and is swapped up.
    const std::size_t target = IsBooster(m_shotTypes[0]) ? 1 : 0;
    m_replacedType = std::exchange(m_shotTypes[target], shotType);
    // One that lies there already stays whose it was.
    m_hasPowerUpRainbow = m_hasPowerUpRainbow || m_replacedType != TileObjectType::RainbowBubble;
    ShowQueue();
    m_bubbleCarousel.SetCurrentColor(BubbleTypeToColor(m_shotTypes[2]));
    // One more than there are turns brings its own.
    LevelWinCondition& winCondition = m_gameLogic.GetWinCondition();
    // With one turn left and two bubbles in the queue, one turn is added so that both can be shot.
    // The number is remembered, because RemoveRainbowBubbleIfAny takes it back.
    m_turnsOfRainbow = winCondition.GetRemainingTurnCount() == 1 && CountBubbleShotsVisibleInCarousel() == 2 ? 1 : 0;
    winCondition.AddExtraTurns(m_turnsOfRainbow);
    if (target == 1)
        return SwapBubbles(onDone);
    RefreshRainbowAiming();
    onDone();
}

void CarouselLogic::RemoveRainbowBubbleIfAny()
{
    // A running rotation would still reorder the slots afterwards, so it has to end before the
    // queue is changed.
    m_bubbleCarousel.FinishRotation();
    const auto rainbow = std::ranges::find(m_shotTypes, TileObjectType::RainbowBubble);
    // Those that the level itself gives stay, and one that is all there is to shoot.
    const bool isAddition = m_hasPowerUpRainbow && CountBubbleShotsVisibleInCarousel() > 1;
    if (rainbow == m_shotTypes.end() || (m_replacedType == TileObjectType::Empty && !isAddition))
        return;
    *rainbow = std::exchange(m_replacedType, TileObjectType::Empty);
    CloseGaps();
    m_gameLogic.GetWinCondition().AddExtraTurns(-std::exchange(m_turnsOfRainbow, 0));
    m_hasPowerUpRainbow = false;
    ShowQueue();
    m_rainbowAimingActive = false;
}

void CarouselLogic::ReadySpecialBubble(TileObjectType shotType, const OnDone& onDone)
{
    int slot = m_bubbleCarousel.GetLastAvailableNotActiveSlotIndex();
    // Where the queue is full, a bubble makes way, but never the one that the player has paid for.
    if (m_hasPowerUpRainbow && m_shotTypes[static_cast<std::size_t>(slot)] == TileObjectType::RainbowBubble)
        slot = 1;
    // If it was strengthened, the next one gets its strength.
    m_kaldoBoostersRemovedViaNoMatchingReplacement += m_bubbleCarousel.GetSlot(slot).HasBubbleBoost() ? 1 : 0;
    m_shotTypes[static_cast<std::size_t>(slot)] = shotType;
    ShowQueue();
    m_bubbleCarousel.SetCurrentColor(BubbleTypeToColor(m_shotTypes[2]));
    // From the third place it takes two swaps, the second one after the first has ended: red,
    // green, booster becomes green, booster, red and then booster, red, green.
    SwapBubbles(slot == 2 ? [this, onDone] { SwapBubbles(onDone); } : onDone);
}

void CarouselLogic::AdditionalSlotPowerActivate(const OnDone& onDone)
{
    m_additionalSlotActive = true;
    const int slot = m_bubbleCarousel.GetLastAvailableNotActiveSlotIndex();
    // Has to be read before onDone, as it is compared with how the slot looks afterwards.
    const bool wasFree = !m_bubbleCarousel.GetSlot(slot).view;
    onDone();
    if (wasFree && m_bubbleCarousel.GetSlot(slot).view)
        m_bubbleCarousel.AnimateSuperSwapStart(slot);
    BoostBubblesIfPossible();
}

void CarouselLogic::AddBubbleBoostsAndBoostBubbles(int count)
{
    m_bubbleBoostsLeft += count;
    BoostBubblesIfPossible();
    m_bubbleCarousel.RefreshActiveModifier();
}

// Credits from lost boosts go first and cost nothing: with 1 credit, 2 boosts and three plain
// bubbles that have none yet, the first takes the credit, the others take both boosts and send -1
// each, and BoosterFiringEnded follows.
void CarouselLogic::BoostBubblesIfPossible()
{
    int spent = 0;
    for (int i = 0; i < BubbleCarousel::SLOT_COUNT && m_bubbleBoostsLeft + m_kaldoBoostersRemovedViaNoMatchingReplacement > 0; i++) {
        const BubbleCarousel::Slot& slot = m_bubbleCarousel.GetSlot(i);
        if (!IsBasicBubbleOrRainbowBubble(m_shotTypes[static_cast<std::size_t>(i)]) || slot.HasBubbleBoost() || !slot.container)
            continue;
        m_bubbleCarousel.AddBoost(i, Modifiers::KaldoBooster, m_gameViewEffects.CreateKaldoBoosterEffect());
        m_bubbleCarousel.RefreshActiveModifier();
        if (m_kaldoBoostersRemovedViaNoMatchingReplacement > 0) {
            m_kaldoBoostersRemovedViaNoMatchingReplacement--;
            continue;
        }
        m_bubbleBoostsLeft--;
        spent++;
        m_gameLogic.GetSignals().Get<GameSignals::ChangeKaldoGrobFuelAmount>().Dispatch(-1);
    }
    // When only credits were used, the character is not told.
    if (spent > 0)
        m_gameLogic.GetSignals().Get<GameSignals::TargetedCharacterAction>().Dispatch(
            m_bubbleBoostsLeft == 0 ? CharacterViewEvent::BoosterFiringEnded : CharacterViewEvent::BoosterFiringContinued, 1);
}

}
