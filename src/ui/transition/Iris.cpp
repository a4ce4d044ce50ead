/*
 * Draws the cover as a mesh of three rings around the middle of the room: the inner edge of the
 * fade, its outer edge, and one beyond the corners. Nothing is drawn within the innermost ring,
 * which is the opening. Every change of opening or room builds the whole mesh anew from both
 * values.
 */
#include "ui/transition/Iris.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>
#include <array>
#include <numbers>

using namespace engine;

namespace zarn {

static const ComponentType<Iris> TYPE;

void Iris::SetOpening(float opening)
{
    m_opening = opening;
    Build();
}

void Iris::SetRoom(const Rect& room)
{
    m_room = room;
    Build();
}

void Iris::Build()
{
    constexpr int SIDES = 96;
    m_corners.clear();
    m_indices.clear();
    // Fully open needs no mesh at all, so the emptied lists stay empty.
    if (m_opening >= 1)
        return;
    // Half the diagonal, and the fade on top, so that the fade too has left the corners when it is
    // open. A room of 800 by 600 gives 500 + 3 = 503; at an opening of 0.5 the fade then runs from
    // 248.5 to 251.5.
    const float whole = m_room.GetSize().GetLength() / 2 + m_softness;
    const float edge = whole * m_opening;
    // A closed one has no edge.
    const float rim = m_opening > 0 ? 0.0F : 1.0F;
    struct Ring {
        float radius;
        float alpha;
    };
    // The outermost one reaches a little further, because it has corners.
    const std::array rings{Ring{std::max(edge - m_softness, 0.0F), rim}, Ring{edge, 1}, Ring{whole * 1.01F, 1}};
    for (int side = 0; side < SIDES; side++) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(side) / SIDES;
        for (const Ring& ring : rings)
            m_corners.push_back({.position = m_room.GetCenter() + Vec2{std::cos(angle), std::sin(angle)} * ring.radius,
                .texture = {0.5F, 0.5F},
                .color = Color().WithAlpha(ring.alpha)});
    }
    const int count = static_cast<int>(rings.size());
    for (int side = 0; side < SIDES; side++)
        for (int ring = 0; ring + 1 < count; ring++) {
            // Corners lie side by side, three to each. The remainder joins the last side to the
            // first: for side 95 and ring 0, here is 285 and next is 0. Two triangles fill each
            // field between two rings.
            const int here = side * count + ring;
            const int next = (side + 1) % SIDES * count + ring;
            m_indices.insert(m_indices.end(), {here, here + 1, next + 1, here, next + 1, next});
        }
}

}
