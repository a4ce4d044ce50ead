#pragma once
#include "engine/ui/ScrollMotion.h"
#include "engine/ui/TouchTarget.h"

namespace engine {

class Element;

// A window onto content that is larger than itself, moved by finger, wheel and trackpad. The content is an element below it, anchored
// to where it begins: its upper edge, or its left one. Put a ClipArea beside the view to cut off what sticks out.
class ScrollView : public TouchTarget {
public:
    ScrollView() = default;
    explicit ScrollView(Element& content);

    // 0 shows the beginning, left or top, and 1 the end. Set beyond that, the content comes back by itself.
    Vec2 GetNormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);

    // How far the content has moved from its beginning, in the view's units, and how far it can.
    Vec2 GetScrolled() const;
    void SetScrolled(Vec2 scrolled);
    Vec2 GetRange() const;

    // As near to the middle as the ends allow.
    void ShowInMiddle(const SceneObject& below);

    void StopMovement();
    bool IsMoving() const;

    Element& GetContent() const { return *m_content; }

private:
    void OnUpdate() override;

    bool OnTouchBelow(const PointerEvent& event) override;
    bool OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;
    bool OnWheel(const PointerEvent& event) override;

    Vec2 GetViewSize() const;
    void ShowShades();

    Ref<Element> m_content;
    bool m_horizontal = false;
    bool m_vertical = true;
    // Shades at the view's ends, seen while there is more of the content beyond them.
    OptionalRef<SceneObject> m_beginShade;
    OptionalRef<SceneObject> m_endShade;
    BOOST_DESCRIBE_CLASS(ScrollView, (TouchTarget), (), (), (m_content, m_horizontal, m_vertical, m_beginShade, m_endShade))

    ScrollMotion m_across;
    ScrollMotion m_down;
    // The last finger that began to drag; others do not count.
    int m_pointer = 0;
    // Where the content would be if it followed the finger beyond its ends.
    Vec2 m_pulled;
};

}
