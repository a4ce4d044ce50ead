#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "puzzle/tiles/Modifiers.h"
#include "puzzle/tiles/TileObjectType.h"
#include <array>

namespace engine {
class ClipPlayer;
class Image;
class Input;
class Particles;
class Templates;
}

namespace zarn {

class BubbleCarouselCircleVisualization;
class GridView;
class GrobBoosterDecorator;
class PopupManager;

// Shows the bubbles that wait in the catapult: the next shot on top, the others below it. It stands in the middle of the circle on
// which they change places, and CarouselLogic tells it what to show. A player who waits for long is shown that bubbles can be swapped.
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
        // Shows the modifier.
        engine::Ref<GrobBoosterDecorator> viewEffect = {};

        bool HasBubbleBoost() const { return modifier != Modifiers::None; }
    };

    // The first slot shows the type at the offset, the others those that follow it, around the end.
    void SetAttachments(const Types& types, int offset);
    void SetObjectToSlot(TileObjectType type, int index);
    // The effect shows it, and goes along with the bubble.
    void AddBoost(int index, Modifiers modifier, GrobBoosterDecorator* effect);
    // The color that the next rotation leads to.
    void SetNextType(TileObjectType type);
    // The next bubble comes to the top. Only one rotation runs at a time.
    void ActivateNextSlot(std::function<void()> onDone);
    // Whatever rotates is there at once.
    void FinishRotation();
    // The bubble on top leaves. Its effect stays here until whoever shoots it takes it along.
    Slot PopPrimarySlot();
    void RemoveAllAttachments();
    // For good: the level is over.
    void PutAway();
    // Previews and matches count what the bubble on top can do.
    void RefreshActiveModifier();
    // There is room for one more.
    void AnimateSuperSwapStart(int index);

    const Slot& GetSlot(int index) const { return m_slots.at(static_cast<std::size_t>(index)); }
    bool IsThirdSlotInUse() const { return static_cast<bool>(m_slots[2].view); }
    int GetLastAvailableNotActiveSlotIndex() const { return m_slots[1].view ? 2 : 1; }

    const engine::Color& GetCurrentColor() const { return m_currentColor; }
    void SetCurrentColor(const engine::Color& color) { m_currentColor = color; }
    // As aim lines and the circle are painted.
    const engine::Color& GetInterpolatedBubbleColor() const { return m_interpolatedBubbleColor; }
    void SetInterpolatedBubbleColor(const engine::Color& color) { m_interpolatedBubbleColor = color; }

    // The player has done something, and needs no hint for a while.
    void ResetTipTimer();

    // For taking pictures of a level.
    BubbleCarouselCircleVisualization& GetCarouselCircle() const { return *m_circle; }

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;

    static void ClearType(Slot& slot);
    static void Clear(Slot& slot);
    void ShowRotation(float progress, std::size_t count);
    void EndRotation(std::size_t count);
    void SetMaySwap(bool maySwap);
    engine::Routine CoShowSwapTip();

    // Where bubbles lie, as large as they are there: on top, then in the order in which they come up.
    std::vector<engine::Ref<engine::SceneObject>> m_places;
    // Shines around the bubble on top in its color.
    engine::Ref<engine::Image> m_activeBubbleCircle;
    // On which the bubbles change places.
    engine::Ref<BubbleCarouselCircleVisualization> m_circle;
    engine::Ref<engine::ClipPlayer> m_swapTipAnimation;
    engine::TemplateName m_superSwapEffect;
    float m_swapTipDelay = 5;
    float m_swapDuration = 0.15F;
    BOOST_DESCRIBE_CLASS(BubbleCarousel, (Component), (), (),
        (m_places, m_activeBubbleCircle, m_circle, m_swapTipAnimation, m_superSwapEffect, m_swapTipDelay, m_swapDuration))

    engine::Input* m_input = nullptr;
    engine::Templates* m_templates = nullptr;
    GridView* m_gridView = nullptr;
    PopupManager* m_popupManager = nullptr;
    std::array<Slot, SLOT_COUNT> m_slots;
    engine::Color m_currentColor;
    engine::Color m_nextColor;
    engine::Color m_interpolatedBubbleColor;
    engine::Tween m_rotation;
    // Nobody needs the hint during turns and cutscenes.
    bool m_maySwap = false;
    engine::RoutineHandle m_swapTip;
};

}
