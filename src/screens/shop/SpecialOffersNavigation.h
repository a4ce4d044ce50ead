#pragma once
#include "engine/scene/Templates.h"
#include "engine/ui/TouchTarget.h"
#include <vector>

namespace zarn {

class PopupManager;
class PopupSpecialOffer;
class TargetedOffer;
class TargetedOfferManager;
struct UIAnimSequence;

// Turns the pages when there are several offers at once: a drag to the side leads to the next one. Dots show how many there are.
class SpecialOffersNavigation : public engine::TouchTarget {
public:
    // There is nothing to turn with a single offer.
    void Init(PopupSpecialOffer& rootPopup);
    // One movement of the finger. Slow ones do not count, and a page is turned only once.
    void HandleDrag(float deltaX);
    void OpenNext();
    void OpenPrevious();

private:
    void Inject(engine::Container& container) override;
    bool OnDragBegin(const engine::PointerEvent&) override { return m_dots->IsActiveSelf(); }
    void OnDrag(const engine::PointerEvent& event) override { HandleDrag(event.delta.x); }

    void OpenOther(int offerIndex, const std::shared_ptr<const UIAnimSequence>& openSequence);

    engine::Ref<engine::SceneObject> m_dots;
    engine::TemplateName m_dot;
    engine::TemplateName m_activeDot;
    // In canvas units, from one frame to the next.
    float m_dragThreshold = 10;
    std::shared_ptr<const UIAnimSequence> m_closeLeft;
    std::shared_ptr<const UIAnimSequence> m_closeRight;
    std::shared_ptr<const UIAnimSequence> m_openLeft;
    std::shared_ptr<const UIAnimSequence> m_openRight;
    BOOST_DESCRIBE_CLASS(SpecialOffersNavigation, (TouchTarget), (), (),
        (m_dots, m_dot, m_activeDot, m_dragThreshold, m_closeLeft, m_closeRight, m_openLeft, m_openRight))

    PopupManager* m_popupManager = nullptr;
    const TargetedOfferManager* m_offerManager = nullptr;
    engine::Templates* m_templates = nullptr;
    engine::Ref<PopupSpecialOffer> m_rootPopup;
    std::vector<std::shared_ptr<TargetedOffer>> m_offers;
    // -1 for an offer that is not active any more.
    int m_currentIndex = -1;
    bool m_hasTurned = false;
};

}
