/*
 * Empties a list of rows and scrolls it to a given row, working from where the window and the row
 * lie in the world.
 */
#include "ui/widgets/ScrollList.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

namespace zarn {

static const ComponentType<ScrollList> TYPE;

void ScrollList::Inject(Container& container) { container.Get(m_templates); }

void ScrollList::Clear()
{
    for (const std::unique_ptr<SceneObject>& row : m_rows->GetChildren())
        row->Destroy();
}

void ScrollList::Reveal(const SceneObject& row)
{
    Element& window = *m_view->GetObject().Get<Element>();
    // The rectangles below are only right once the layout is up to date.
    window.UpdateLayout();
    const Rect seen = window.GetWorldRect();
    const Rect wanted = row.Get<Element>()->GetWorldRect();
    // World units for one of the window's own units; dividing by it turns world distances into
    // scroll distances.
    const float unit = seen.GetSize().y / window.GetRect().GetSize().y;
    const float below = (seen.min.y - wanted.min.y) / unit;
    const float above = (wanted.max.y - seen.max.y) / unit;
    m_view->StopMovement();
    // A row that sticks out 30 below adds 30, one that sticks out 50 above takes 50 off, and one
    // in full view changes nothing.
    m_view->SetScrolled(m_view->GetScrolled() + Vec2{0, below > 0 ? below : -std::max(above, 0.0F)});
}

}
