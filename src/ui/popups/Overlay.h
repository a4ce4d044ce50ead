#pragma once
#include "engine/ui/TouchTarget.h"
#include "ui/popups/IOverlayOwner.h"
#include <vector>

namespace zarn {

// Fills the window behind the screen that needs it, and tells that screen of taps. When several need it, the last one has it.
class Overlay : public engine::TouchTarget {
public:
    using Type = OverlayType;

    void AddOwner(IOverlayOwner& owner);
    // Also for one that did not need it.
    void RemoveOwner(const IOverlayOwner& owner);
    // None when nobody needs it.
    IOverlayOwner* GetOwner() const { return m_owners.empty() ? nullptr : m_owners.back(); }

private:
    std::string GetDescription() const override;
    bool OnPointerClick(const engine::PointerEvent& event) override;
    void FadeIn();
    void FadeOut();

    float m_fadeSeconds = 0;
    BOOST_DESCRIBE_CLASS(Overlay, (TouchTarget), (), (), (m_fadeSeconds))

    std::vector<IOverlayOwner*> m_owners;
    engine::Tween m_fading;
};

}
