/*
 * Builds one long rich text from the sections and moves it upwards frame by frame. UpdateView
 * notes the start position that OnUpdate returns to.
 */
#include "ui/dialogs/PopupCredits.h"
#include "engine/core/RecordCode.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

using namespace engine;

template struct engine::Record<zarn::Credits>;

namespace zarn {

static const ComponentType<PopupCredits> TYPE;

void PopupCredits::UpdateView()
{
    std::string text;
    for (const Credits::Section& section : m_credits->sections) {
        text += "<color=#9B5DE5><size=120%>" + section.title + "</size></color>\n";
        for (const std::string& line : section.lines)
            text += line + "\n";
        text += "\n";
    }
    m_creditsText->SetText(text);
    m_startY = m_creditsObject->GetAnchoredPosition().y;
}

void PopupCredits::OnUpdate()
{
    const float y = m_creditsObject->GetAnchoredPosition().y + (m_isFast ? m_speedFast : m_speedNormal) * GetClock().GetDelta();
    // Over once y passes the height of the text: from 0, with 2200 units at 110 per second, after
    // about 20 seconds.
    const bool isOver = y > m_creditsObject->GetRect().GetSize().y;
    m_creditsObject->SetAnchoredPosition({0, isOver ? m_startY : y});
    // At normal speed the text starts again instead.
    if (isOver && m_isFast)
        Close();
}

}
