#pragma once
#include "engine/core/Callback.h"
#include "engine/ui/Element.h"

namespace zarn {

// A part of the heads-up display that slides out of the screen and back.
class HudElement {
public:
    // It is where it is to be seen. The way is in canvas units; the owner carries its movements.
    HudElement(engine::Component& owner, engine::Element& target, engine::Vec2 wayOut);

    // The callback comes at once when there is nothing to do.
    void Show(engine::Callback<> onDone) { Set(false, std::move(onDone)); }
    void Hide(engine::Callback<> onDone) { Set(true, std::move(onDone)); }

private:
    void Set(bool hidden, engine::Callback<> onDone);

    engine::Component& m_owner;
    engine::Ref<engine::Element> m_target;
    // From its anchors, which move with the window's edges.
    engine::Vec2 m_visiblePos;
    engine::Vec2 m_hiddenPos;
    bool m_hidden = false;
    engine::Tween m_moving;
};

}
