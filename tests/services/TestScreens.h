#pragma once
#include "services/IServiceScreens.h"
#include <typeindex>
#include <vector>

namespace zarn {

// Remembers what services want to show, and leaves it open until the test closes it.
class TestScreens : public IServiceScreens {
public:
    void Show(std::any screen, engine::Callback<> onClosed = {}) override { m_open.push_back({std::move(screen), std::move(onClosed)}); }

    bool CanOpen(const std::any& screen) const override { return missing != screen.type(); }

    // A kind of screen that the game does not have.
    std::type_index missing = typeid(void);

    // What is open and comes first, if it is such a screen.
    template <class Screen> const Screen* GetFirst() const { return m_open.empty() ? nullptr : std::any_cast<Screen>(&m_open.front().screen); }
    const std::type_info& GetFirstType() const { return m_open.front().screen.type(); }
    std::size_t GetOpenCount() const { return m_open.size(); }
    void CloseFirst()
    {
        const Open closed = std::move(m_open.front());
        m_open.erase(m_open.begin());
        closed.onClosed();
    }

private:
    struct Open {
        std::any screen;
        engine::Callback<> onClosed;
    };
    std::vector<Open> m_open;
};

}
