#pragma once
#include "engine/ui/Arrangement.h"
#include "engine/ui/Element.h"
#include <vector>

namespace engine {

// Gives the elements directly below it their places in a row, a column or a grid. Inactive ones take no room.
class LayoutGroup : public Component, public Arrangement, public IElementContent {
public:
    void SetSpacing(Vec2 spacing);

    Vec2 Measure(Vec2 bounds) const override;
    void SetRoom(const Rect& room) override;

private:
    // A column that stretches its elements gives them this width before they choose their height; 0 is not known yet.
    void Gather(float width) const;

    // Kept, so that arranging anew takes no memory.
    mutable std::vector<Element*> m_elements;
    mutable std::vector<Item> m_items;
    BOOST_DESCRIBE_CLASS(LayoutGroup, (Component, Arrangement), (), (), ())
};

}
