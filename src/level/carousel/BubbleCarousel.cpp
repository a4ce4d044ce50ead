#include "level/carousel/BubbleCarousel.h"
#include "engine/scene/ComponentType.h"
#include "gridview/GridView.h"
#include "gridview/ITileObjectViewDecorator.h"
#include "gridview/TileObjectView.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/Playfield.h"
#include <cassert>
#include <numbers>

using namespace engine;

namespace zarn {

static const ComponentType<BubbleCarousel> TYPE;

namespace {

// Counter-clockwise around the middle.
Vec2 TravelAround(Vec2 from, Vec2 to, float progress)
{
    const float start = std::atan2(from.y, from.x);
    float end = std::atan2(to.y, to.x);
    if (end < start)
        end += 2 * std::numbers::pi_v<float>;
    const float angle = Lerp(start, end, progress);
    return Vec2{std::cos(angle), std::sin(angle)} * Lerp(from.GetLength(), to.GetLength(), progress);
}

}

void BubbleCarousel::Inject(Container& container) { m_gridView = &container.Get<GridView>(); }

void BubbleCarousel::OnCreated()
{
    for (std::size_t i = 0; i < m_slots.size(); ++i) {
        m_slots[i].container = m_containers.at(i);
        m_places[i] = m_containers[i]->GetPlacement();
    }
}

void BubbleCarousel::SetAttachments(const Types& types, int offset)
{
    for (int i = 0; i < SLOT_COUNT; ++i)
        SetObjectToSlot(types[static_cast<std::size_t>((offset + i) % SLOT_COUNT)], i);
}

void BubbleCarousel::SetObjectToSlot(TileObjectType type, int index)
{
    Slot& slot = m_slots.at(static_cast<std::size_t>(index));
    if (slot.typeToShoot == type && slot.view)
        return;
    slot.container->SetPlacement(m_places[static_cast<std::size_t>(index)]);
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
    for (const std::unique_ptr<SceneObject>& child : slot.container->GetChildren())
        child->Destroy();
}

void BubbleCarousel::AddBoost(int index, Modifiers modifier, ITileObjectViewDecorator* effect)
{
    Slot& slot = m_slots.at(static_cast<std::size_t>(index));
    slot.modifier = modifier;
    const auto* component = dynamic_cast<Component*>(effect);
    if (!component)
        return;
    slot.viewEffect = &component->GetObject();
    slot.viewEffect->SetParent(*slot.container);
    slot.viewEffect->SetPosition({});
}

void BubbleCarousel::SetNextType(TileObjectType type) { m_nextColor = BubbleTypeToColor(type); }

void BubbleCarousel::ActivateNextSlot(std::function<void()> onDone)
{
    assert(!m_isAnimating);
    m_isAnimating = true;
    const bool hasThree = IsThirdSlotInUse();
    const auto end = [this, hasThree, onDone = std::move(onDone)] {
        EndRotation(hasThree);
        if (onDone)
            onDone();
    };
    Change(0.F, 1.F, {.seconds = m_swapDuration, .easing = Easing::InCubic, .onDone = end},
        [this, hasThree](float progress) { ShowRotation(progress, hasThree); });
}

void BubbleCarousel::ShowRotation(float progress, bool hasThree)
{
    const std::size_t count = hasThree ? 3 : 2;
    for (std::size_t i = 0; i < count; ++i) {
        const Placement& from = m_places[i];
        const Placement& to = m_places[(i + count - 1) % count];
        // Of two bubbles, the upper one makes way on the shortest line.
        const bool isStraight = i == 0 && !hasThree;
        m_slots[i].container->SetPosition(isStraight ? Lerp(from.position, to.position, progress) : TravelAround(from.position, to.position, progress));
        m_slots[i].container->SetScale(Lerp(from.scale, to.scale, progress));
    }
    m_interpolatedBubbleColor = Lerp(m_currentColor, m_nextColor, progress);
}

void BubbleCarousel::EndRotation(bool hasThree)
{
    m_currentColor = m_interpolatedBubbleColor;
    m_isAnimating = false;
    std::rotate(m_slots.begin(), m_slots.begin() + 1, m_slots.begin() + (hasThree ? 3 : 2));
    RefreshActiveModifier();
}

const BubbleCarousel::Slot& BubbleCarousel::PopPrimarySlot()
{
    if (m_slots[0].view)
        m_slots[0].view->Destroy();
    m_slots[0].view = {};
    return m_slots[0];
}

void BubbleCarousel::RemoveAllAttachments() { std::ranges::for_each(m_slots, Clear); }

void BubbleCarousel::RefreshActiveModifier() { m_gridView->GetPlayfield().GetBoosterShotValues().activeModifier = m_slots[0].modifier; }

}
