/*
 * Keeps one record for each popup, sorted by layer, and the wish of the last record is the one in
 * force. Ask and Forget both report whether that last record was concerned, so their caller knows
 * when the bar has to be set anew.
 */
#include "ui/popups/StatusBarStack.h"
#include <algorithm>

namespace zarn {

bool StatusBarStack::Ask(Popup& popup, int layer, const Wish& wish)
{
    auto record = std::ranges::find(m_records, &popup, &Record::popup);
    // A newcomer goes above those of its own layer: 5 put into 1, 5, 8 lands before the 8. A popup
    // already known keeps its place.
    if (record == m_records.end())
        record = m_records.insert(std::ranges::upper_bound(m_records, layer, {}, &Record::layer), {.popup = &popup, .layer = layer});
    record->wish = wish;
    return &*record == &m_records.back();
}

bool StatusBarStack::Forget(const Popup& popup)
{
    // Has to be read before the erasing, which changes who is last.
    const bool isUppermost = GetPopup() == &popup;
    std::erase_if(m_records, [&](const Record& record) { return record.popup == &popup; });
    return isUppermost;
}

void StatusBarStack::AskForScene(StatusBar::Buttons buttons, bool interactive)
{
    m_scene = {.buttons = buttons, .interactive = interactive};
    if (!m_records.empty())
        m_records.back().wish = {.buttons = buttons, .interactive = interactive, .onTop = m_records.back().wish.onTop};
}

}
