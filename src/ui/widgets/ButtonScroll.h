#pragma once
#include "engine/ui/Button.h"

namespace zarn {

// A button that is meant when the finger leaves it slowly, and not when it passes on with a swipe.
class ButtonScroll : public engine::Button {
    bool OnPointerClick(const engine::PointerEvent&) override { return true; }
    void OnPointerExit(const engine::PointerEvent& event) override;

    // Canvas units in one movement, across or down.
    float m_threshold = 20;
    BOOST_DESCRIBE_CLASS(ButtonScroll, (Button), (), (), (m_threshold))
};

}
