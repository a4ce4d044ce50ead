/*
 * Slides an element between the place it had at construction and one offset from it. A flag holds
 * the direction last asked for.
 */
#include "level/hud/HudElement.h"

using namespace engine;

namespace zarn {

HudElement::HudElement(Component& owner, Element& target, Vec2 wayOut)
    : m_owner(owner)
    , m_target(&target)
    , m_visiblePos(target.GetAnchoredPosition())
    , m_hiddenPos(m_visiblePos + wayOut)
{
}

void HudElement::Set(bool hidden, Callback<> onDone)
{
    if (hidden == m_hidden) {
        onDone();
        return;
    }
    // Flips before the movement ends, so the same request on the way gets its callback at once.
    m_hidden = hidden;
    // A way back must not fight with the way out.
    m_moving.CancelAsDone();
    m_moving = m_owner.ChangeTo(*m_target, &Element::GetAnchoredPosition, &Element::SetAnchoredPosition, hidden ? m_hiddenPos : m_visiblePos,
        {.seconds = 0.6F, .easing = Easing::InSine, .onDone = [onDone = std::move(onDone)] { onDone(); }});
}

}
