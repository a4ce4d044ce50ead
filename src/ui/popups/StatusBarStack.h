#pragma once
#include "ui/bars/StatusBar.h"
#include <vector>

namespace zarn {

class Popup;

// Remembers what each open screen wants of the status bar. The uppermost screen has its way, and when it closes, the one below it;
// without any, the bar shows what the scene wants.
class StatusBarStack {
public:
    struct Wish {
        StatusBar::Buttons buttons = StatusBar::Buttons::None;
        bool interactive = true;
        // Directly over the screen, not behind the map's menu bar.
        bool onTop = false;
        BOOST_DESCRIBE_CLASS(Wish, (), (buttons, interactive, onTop), (), ())
    };

    // True when the bar now has to change.
    bool Ask(Popup& popup, int layer, const Wish& wish);
    bool Forget(const Popup& popup);
    // Also takes the place of what the uppermost screen wanted, until that screen asks again.
    void AskForScene(StatusBar::Buttons buttons, bool interactive);

    const Wish& GetWish() const { return m_records.empty() ? m_scene : m_records.back().wish; }
    // None when no screen is open.
    const Popup* GetPopup() const { return m_records.empty() ? nullptr : m_records.back().popup; }

private:
    struct Record {
        const Popup* popup = nullptr;
        int layer = 0;
        Wish wish{};
    };

    // Lower layers first.
    std::vector<Record> m_records;
    Wish m_scene;
};

}
