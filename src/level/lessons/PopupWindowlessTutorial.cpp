/*
 * Lays a message over the screen as its properties ask, then watches the input each frame for a
 * release or the back key. Either is remembered in m_isRead, and the popup closes once it is fully
 * open.
 */
#include "level/lessons/PopupWindowlessTutorial.h"
#include "engine/ui/Element.h"
#include "engine/ui/Input.h"
#include "ui/widgets/LocalizedText.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupWindowlessTutorial> TYPE;

void PopupWindowlessTutorial::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_touches);
}

void PopupWindowlessTutorial::DebugOpen() { Open({.localizationKey = "popup.tutorial.tap_to_instant_charge", .showArrow = true}); }

void PopupWindowlessTutorial::UpdateView()
{
    m_text->SetLocalizationKey(m_props.localizationKey);
    // Only the height comes from the properties; the horizontal place stays as laid out.
    m_messageBox->SetAnchoredPosition({m_messageBox->GetAnchoredPosition().x, m_props.messageYPos});
    m_arrowContainer->SetActive(m_props.showArrow);
    m_bottomOverlay->SetActive(m_props.bottomOverLay);
}

void PopupWindowlessTutorial::OnUpdate()
{
    // One that is still on its way in goes as soon as it is there.
    m_isRead |= m_touches->GetPrimaryTouch().wentUp || m_touches->IsPressed(Key::Back);
    if (!m_isRead || !IsOpened())
        return;
    m_arrowContainer->SetActive(false);
    Close();
}

}
