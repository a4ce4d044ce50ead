#pragma once
#include "engine/scene/Component.h"

namespace engine {

// What fills an element: a text, a picture, or a row of other elements.
class IElementContent {
public:
    virtual ~IElementContent() = default;

    // The room that it would like. Bounds of 0 are none.
    virtual Vec2 Measure(Vec2 bounds) const = 0;
    // The room that it has, in its object's own units.
    virtual void SetRoom(const Rect&) { }
};

// Gives its object a rectangle in the interface.
//
// The anchors are points of the parent's rectangle, from (0, 0) in its lower left corner to (1, 1) in its upper right one. Where
// both are the same, the element keeps its size; where they lie apart, it stretches with its parent, and the size is what it has
// more than that (less, if negative). The object's position is that of the pivot, measured from the anchors; in a row, column or
// grid it is measured from the place that the element is given there.
//
// A change shows after the frame's layout step, or at once with UpdateLayout.
class Element : public Component {
public:
    // In the object's own units, with the pivot at (0, 0).
    const Rect& GetRect() const { return m_rect; }
    // Around the rectangle in the world.
    Rect GetWorldRect() const;
    Vec2 GetWorldCenter() const;
    bool Contains(Vec2 world) const;

    // Where the pivot is, seen from the anchors. Tweens may as well move the object.
    Vec2 GetAnchoredPosition() const;
    void SetAnchoredPosition(Vec2 position);
    Vec2 GetSize() const { return m_size; }
    void SetSize(Vec2 size);
    Vec2 GetPivot() const { return m_pivot; }
    void SetPivot(Vec2 pivot);
    Vec2 GetAnchorMin() const { return m_anchorMin; }
    Vec2 GetAnchorMax() const { return m_anchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    // Whether it takes the size that its content would like.
    void SetFit(bool width, bool height);

    // Lays out the whole canvas now, so that places can be read.
    void UpdateLayout();

    // Something that the layout depends on has changed.
    void MarkChanged();
    // The same for an object whose content would like another size; nothing happens if its element does not care.
    static void MarkContentChanged(const SceneObject& object);

private:
    friend class Canvas;
    friend class LayoutGroup;

    void OnCreated() override;
    void OnEnabled() override { MarkChanged(); }
    void OnDisabled() override { MarkChanged(); }
    void OnHierarchyChanged() override;

    // Takes its place within the parent's rectangle, and lays out what is below if anything changed there.
    void LayOut(const Rect& room);
    void LayOutAsTop();
    static void LayOutBelow(const SceneObject& object, const Rect& room);
    void Place(Vec2 origin, Vec2 size);
    void MoveOrigin(Vec2 origin);
    Vec2 GetAnchor(const Rect& room) const;
    Vec2 GetWantedSize(Vec2 stretched) const;
    Vec2 MeasureContent(Vec2 bounds) const;
    // Whether a row, column or grid gives it its place.
    bool IsArranged() const;
    Element* FindParent() const;

    Vec2 m_anchorMin{0.5F, 0.5F};
    Vec2 m_anchorMax{0.5F, 0.5F};
    Vec2 m_pivot{0.5F, 0.5F};
    Vec2 m_size{100, 100};
    bool m_fitWidth = false;
    bool m_fitHeight = false;
    // Its share of what a row or column has left over.
    float m_grow = 0;
    // Stands by its anchors, though its parent arranges the others.
    bool m_stayOutside = false;
    // Where the anchors have put the pivot. It is part of the object's position, so a copy needs it too.
    Vec2 m_origin;
    BOOST_DESCRIBE_CLASS(
        Element, (Component), (), (), (m_anchorMin, m_anchorMax, m_pivot, m_size, m_fitWidth, m_fitHeight, m_grow, m_stayOutside, m_origin))

    Rect m_rect;
    Ref<Element> m_parent;
    bool m_isChanged = false;
};

}
