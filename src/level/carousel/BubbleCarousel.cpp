/*
 * Keeps three slots of bubbles at fixed places and moves them around the middle when the next one
 * comes up. A slot's container carries the bubble and its effect, so a rotation moves only
 * containers, and the slot array is reordered at the end. The color fades from the current to the
 * next one along with it, and OnUpdate paints it. Apart from that, a routine waits for the player
 * to be idle and then plays the swap hint over and over until it is stopped.
 */
#include "level/carousel/BubbleCarousel.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "gridview/decorators/GrobBoosterDecorator.h"
#include "level/carousel/BubbleCarouselCircleVisualization.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "ui/PopupSignals.h"
#include "ui/popups/PopupManager.h"
#include <cassert>
#include <numbers>

using namespace engine;

namespace zarn {

static const ComponentType<BubbleCarousel> TYPE;

namespace {

const ClipName SWAP_TIP("SWAP_TIP");

// The shorter way around the middle.
Vec2 TravelAround(Vec2 from, Vec2 to, float progress)
{
    const float start = std::atan2(from.y, from.x);
    // The remainder brings the difference of the angles into half a turn either way: from 170 to
    // -170 degrees is -340, which becomes 20.
    const float way = std::remainder(std::atan2(to.y, to.x) - start, 2 * std::numbers::pi_v<float>);
    const float angle = start + way * progress;
    return Vec2{std::cos(angle), std::sin(angle)} * Lerp(from.GetLength(), to.GetLength(), progress);
}

}

void BubbleCarousel::Inject(Container& container) { container.Get(m_input, m_templates, m_gridView, m_popupManager); }

void BubbleCarousel::OnCreated()
{
    // A container is made under each of the first three places, so the list must have at least
    // three; at() throws if not.
    for (std::size_t i = 0; i < m_slots.size(); i++)
        m_slots[i].container = &m_places.at(i)->AddChild("Bubble");
    Listen<GameSignals::PlayerShotFinished>([this] { ResetTipTimer(); });
    Listen<GameSignals::GridInputAllowed>([this] { SetMaySwap(true); });
    Listen<GameSignals::GridInputDenied>([this] { SetMaySwap(false); });
    Listen<GameSignals::PopupClosed>([this](Popup&) { ResetTipTimer(); });
}

void BubbleCarousel::OnUpdate()
{
    const PrimaryTouch& touch = m_input->GetPrimaryTouch();
    if (touch.wentDown || touch.wentUp)
        ResetTipTimer();
    m_activeBubbleCircle->GetObject().SetActive(m_slots[0].view && !m_rotation.IsRunning());
    m_activeBubbleCircle->SetColor({m_nextColor.r, m_nextColor.g, m_nextColor.b, m_activeBubbleCircle->GetAlpha()});
    m_circle->SetColor(m_interpolatedBubbleColor);
}

void BubbleCarousel::SetMaySwap(bool maySwap)
{
    m_maySwap = maySwap;
    ResetTipTimer();
}

void BubbleCarousel::ResetTipTimer()
{
    // The old routine goes first, so that no more than one hint waits or plays.
    m_swapTip.Stop();
    // It is put away while a won level is celebrated.
    if (IsRunning() && m_maySwap)
        m_swapTip = BeginRoutine(CoShowSwapTip());
}

Routine BubbleCarousel::CoShowSwapTip()
{
    // The conditions are looked at only after a full delay. If the player is touching then,
    // another 5 seconds pass by default before the next look.
    do
        co_await Seconds(m_swapTipDelay);
    while (m_input->IsTouched() || m_popupManager->IsAnyPopupOpen() || !m_slots[1].view);
    for (;;) {
        Routine tip = m_swapTipAnimation->CoPlay(SWAP_TIP);
        co_await tip;
    }
}

void BubbleCarousel::SetAttachments(const Types& types, int offset)
{
    for (int i = 0; i < SLOT_COUNT; i++)
        SetObjectToSlot(types[static_cast<std::size_t>((offset + i) % SLOT_COUNT)], i);
}

void BubbleCarousel::SetObjectToSlot(TileObjectType type, int index)
{
    Slot& slot = m_slots.at(static_cast<std::size_t>(index));
    // A bubble that shows the right type already is left alone, and so keeps its boost.
    if (slot.typeToShoot == type && slot.view)
        return;
    // Whatever makes a bubble stronger stays when it becomes a rainbow bubble, and when it is itself again.
    if (type == TileObjectType::RainbowBubble || slot.typeToShoot == TileObjectType::RainbowBubble)
        ClearType(slot);
    else
        Clear(slot);
    if (type == TileObjectType::Empty)
        return;
    slot.view = &m_gridView->CreateDetachedTileObjectView(type, *slot.container).GetObject();
    slot.typeToShoot = type;
}

void BubbleCarousel::ClearType(Slot& slot)
{
    if (slot.view)
        slot.view->Destroy();
    slot.view = {};
    slot.typeToShoot = TileObjectType::Empty;
}

void BubbleCarousel::Clear(Slot& slot)
{
    ClearType(slot);
    slot.modifier = Modifiers::None;
    slot.viewEffect = {};
    // The effect of a boost is a child of the container and goes with it here.
    for (const std::unique_ptr<SceneObject>& child : slot.container->GetChildren())
        child->Destroy();
}

void BubbleCarousel::AddBoost(int index, Modifiers modifier, GrobBoosterDecorator* effect)
{
    Slot& slot = m_slots.at(static_cast<std::size_t>(index));
    slot.modifier = modifier;
    slot.viewEffect = effect;
    if (!effect)
        return;
    effect->GetObject().SetParent(*slot.container);
    effect->GetObject().SetPosition({});
    effect->SetActiveEffect(&effect->GetObject());
}

void BubbleCarousel::SetNextType(TileObjectType type)
{
    m_nextColor = BubbleTypeToColor(type);
    m_circle->SetSpecial(GetColorCode(type) <= 0);
}

void BubbleCarousel::ActivateNextSlot(std::function<void()> onDone)
{
    assert(!m_rotation.IsRunning());
    const std::size_t count = IsThirdSlotInUse() ? 3 : 2;
    // The slots are in their new order before onDone runs, so it may look at them or start the
    // next rotation.
    const auto end = [this, count, onDone = std::move(onDone)] {
        EndRotation(count);
        onDone();
    };
    m_rotation = Change(0.0F, 1.0F, {.seconds = m_swapDuration, .easing = Easing::InCubic, .onDone = end},
        [this, count](float progress) { ShowRotation(progress, count); });
}

void BubbleCarousel::ShowRotation(float progress, std::size_t count)
{
    const Vec2 middle = GetObject().GetWorldPosition();
    for (std::size_t i = 0; i < count; i++) {
        const SceneObject& from = *m_places[i];
        // Each slot goes one place up and the first to the last: with three, 0 goes to 2, 1 to 0,
        // and 2 to 1.
        const SceneObject& to = *m_places[(i + count - 1) % count];
        const Vec2 start = from.GetWorldPosition() - middle;
        const Vec2 end = to.GetWorldPosition() - middle;
        // Of two bubbles, the upper one makes way on the shortest line.
        const bool isStraight = i == 0 && count == 2;
        m_slots[i].container->SetWorldPosition(middle + (isStraight ? Lerp(start, end, progress) : TravelAround(start, end, progress)));
        // The container still hangs under its old place, whose scale applies already, so only the
        // ratio is added: from a place of 0.5 to one of 1 it grows to 2.
        m_slots[i].container->SetScale(Lerp(1.0F, to.GetScale().x / from.GetScale().x, progress));
    }
    m_interpolatedBubbleColor = Lerp(m_currentColor, m_nextColor, progress);
}

void BubbleCarousel::EndRotation(std::size_t count)
{
    std::rotate(m_slots.begin(), m_slots.begin() + 1, m_slots.begin() + static_cast<std::ptrdiff_t>(count));
    for (std::size_t i = 0; i < count; i++) {
        m_slots[i].container->SetParent(*m_places[i]);
        m_slots[i].container->SetPlacement({});
    }
    m_interpolatedBubbleColor = m_currentColor = m_nextColor;
    RefreshActiveModifier();
}

// Cancels a copy of the tween, because its end may put the next one into m_rotation.
void BubbleCarousel::FinishRotation()
{
    // One may lead to the next.
    while (m_rotation.IsRunning())
        Tween(m_rotation).CancelAsDone();
}

BubbleCarousel::Slot BubbleCarousel::PopPrimarySlot()
{
    // The container stays in the emptied slot, as a later bubble needs it. The returned slot still
    // tells the type, modifier and effect, though its view is destroyed.
    Slot popped = std::exchange(m_slots[0], {.container = m_slots[0].container});
    if (popped.view)
        popped.view->Destroy();
    return popped;
}

void BubbleCarousel::RemoveAllAttachments() { std::ranges::for_each(m_slots, Clear); }

void BubbleCarousel::PutAway()
{
    RemoveAllAttachments();
    GetObject().SetActive(false);
}

// Has to follow whatever changes the first slot, or the playfield goes on with the modifier of the
// bubble before.
void BubbleCarousel::RefreshActiveModifier() { m_gridView->GetPlayfield().GetBoosterShotValues().activeModifier = m_slots[0].modifier; }

void BubbleCarousel::AnimateSuperSwapStart(int index)
{
    SceneObject& container = *m_slots.at(static_cast<std::size_t>(index)).container;
    SceneObject& effect = m_templates->Create(m_superSwapEffect, *m_places[static_cast<std::size_t>(index)]);
    // The effect may be gone before the delay is over, so it is held by a Ref and checked.
    After(1, [object = Ref<SceneObject>(&effect)] {
        if (object)
            object->Destroy();
    });
    container.SetScale(0);
    ScaleTo(container, 1.0F, {.seconds = 0.4F, .easing = Easing::OutBack});
}

}
