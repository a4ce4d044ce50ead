#pragma once
#include "engine/draw/Strip.h"
#include "engine/ui/Element.h"

namespace zarn {

// Covers its element but for a round opening in the middle.
class Iris : public engine::Strip, public engine::IElementContent {
public:
    // From 0, all is covered, to 1, nothing is.
    float GetOpening() const { return m_opening; }
    void SetOpening(float opening);

    engine::Vec2 Measure(engine::Vec2 bounds) const override { return bounds; }
    void SetRoom(const engine::Rect& room) override;

private:
    void Build();

    float m_opening = 1;
    // How wide the edge of the opening fades.
    float m_softness = 3;
    BOOST_DESCRIBE_CLASS(Iris, (Strip), (), (), (m_opening, m_softness))

    engine::Rect m_room;
};

}
