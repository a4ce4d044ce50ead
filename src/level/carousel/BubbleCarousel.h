#pragma once
#include "engine/scene/SceneObject.h"
#include "puzzle/tiles/Modifiers.h"
#include "puzzle/tiles/TileObjectType.h"
#include <array>

namespace zarn {

class GridView;
class ITileObjectViewDecorator;

// Shows the bubbles that wait in the catapult: the next shot on top, the others below it. It stands in the middle of the circle on
// which they change places, and CarouselLogic tells it what to show.
class BubbleCarousel : public engine::Component {
public:
    static constexpr int SLOT_COUNT = 3;
    using Types = std::array<TileObjectType, SLOT_COUNT>;

    struct Slot {
        // Travels with its bubble.
        engine::Ref<engine::SceneObject> container = {};
        engine::Ref<engine::SceneObject> view = {};
        TileObjectType typeToShoot = TileObjectType::Empty;
        Modifiers modifier = Modifiers::None;
        // What shows the modifier.
        engine::Ref<engine::SceneObject> viewEffect = {};

        bool HasBubbleBoost() const { return modifier != Modifiers::None; }
    };

    // The first slot shows the type at the offset, the others those that follow it, around the end.
    void SetAttachments(const Types& types, int offset);
    void SetObjectToSlot(TileObjectType type, int index);
    void AddBoost(int index, Modifiers modifier, ITileObjectViewDecorator* effect);
    // The colour that the next rotation leads to.
    void SetNextType(TileObjectType type);
    // The next bubble comes to the top. Only one rotation runs at a time.
    void ActivateNextSlot(std::function<void()> onDone);
    // The bubble on top leaves. What it was stays known until the next one comes.
    const Slot& PopPrimarySlot();
    void RemoveAllAttachments();
    // Previews and matches count what the bubble on top can do.
    void RefreshActiveModifier();

    const Slot& GetSlot(int index) const { return m_slots.at(static_cast<std::size_t>(index)); }
    bool IsThirdSlotInUse() const { return static_cast<bool>(m_slots[2].view); }
    int GetLastAvailableNotActiveSlotIndex() const { return m_slots[1].view ? 2 : 1; }

    const engine::Colour& GetCurrentColor() const { return m_currentColor; }
    void SetCurrentColor(const engine::Colour& colour) { m_currentColor = colour; }
    // As aim lines are painted.
    const engine::Colour& GetInterpolatedBubbleColor() const { return m_interpolatedBubbleColor; }
    void SetInterpolatedBubbleColor(const engine::Colour& colour) { m_interpolatedBubbleColor = colour; }

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;

    static void ClearType(Slot& slot);
    static void Clear(Slot& slot);
    void ShowRotation(float progress, bool hasThree);
    void EndRotation(bool hasThree);

    // From the top on in the order in which they come up. Their places and sizes are those of the slots.
    std::vector<engine::Ref<engine::SceneObject>> m_containers;
    float m_swapDuration = 0.15F;
    BOOST_DESCRIBE_CLASS(BubbleCarousel, (Component), (), (), (m_containers, m_swapDuration))

    GridView* m_gridView = nullptr;
    std::array<Slot, SLOT_COUNT> m_slots;
    std::array<engine::Placement, SLOT_COUNT> m_places;
    engine::Colour m_currentColor;
    engine::Colour m_nextColor;
    engine::Colour m_interpolatedBubbleColor;
    bool m_isAnimating = false;
};

}
