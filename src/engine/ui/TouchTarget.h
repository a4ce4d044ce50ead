#pragma once
#include "engine/scene/Component.h"

namespace engine {

// What a finger, or the mouse in its place, does to something on the screen. Places are in the world.
struct PointerEvent {
    // 0 is the first finger and the mouse.
    int pointer = 0;
    Vec2 position{};
    // Since the last event, in canvas units.
    Vec2 delta{};
    // Where the finger came down.
    Vec2 start{};
    // How far the wheel or trackpad wants to go, in canvas units: positive is right and up.
    Vec2 wheel{};
    // What was under the finger when it came down.
    SceneObject* touched = nullptr;
};

// Something that can be touched: its element's rectangle, or in the world a rectangle of the given size around its object.
//
// The last drawn target under the finger is touched. What it does not handle itself (by returning false) goes on to the nearest target
// above it in the tree that does. A plain TouchTarget handles nothing; it keeps touches from what lies behind it, and lets those parts
// of a button be touched that reach beyond its rectangle. Texts and pictures without a target are not in the way.
class TouchTarget : public Component {
public:
    // The size counts without an element, in the object's own units; the margin is how far around it touches still count.
    void SetTouchArea(Vec2 size, float margin);

    virtual bool Contains(Vec2 world) const;
    // Names it to whoever asks what keeps a finger from something behind it.
    virtual std::string GetDescription() const;

    // A finger came down on something below this. Returning true means that it only halted a movement, and will be no click.
    virtual bool OnTouchBelow(const PointerEvent&) { return false; }
    // Whoever takes the press also hears when the finger leaves: to another place, for a drag, or up from the screen.
    virtual bool OnPointerDown(const PointerEvent&) { return false; }
    virtual void OnPointerUp(const PointerEvent&) { }
    // The finger came up over the same target, without having dragged anything.
    virtual bool OnPointerClick(const PointerEvent&) { return false; }
    virtual void OnPointerExit(const PointerEvent&) { }

    // The finger has gone so far that it can no longer mean a click. Whoever takes the drag has the finger until it leaves.
    virtual bool OnDragBegin(const PointerEvent&) { return false; }
    virtual void OnDrag(const PointerEvent&) { }
    virtual void OnDragEnd(const PointerEvent&) { }

    virtual bool OnWheel(const PointerEvent&) { return false; }

private:
    Vec2 m_touchSize;
    float m_touchMargin = 0;
    BOOST_DESCRIBE_CLASS(TouchTarget, (Component), (), (), (m_touchSize, m_touchMargin))
};

}
