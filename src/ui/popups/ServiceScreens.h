#pragma once
#include "services/IServiceScreens.h"
#include "ui/popups/PopupManager.h"
#include <functional>
#include <typeindex>
#include <unordered_map>

namespace engine {
class Container;
}

namespace zarn {

// Opens the screens that services ask for. Each theme registers its own, in src/screens/THEME/THEMEScreens.cpp.
class ServiceScreens : public IServiceScreens {
public:
    void Inject(engine::Container& services) { m_services = &services; }

    void Show(std::any screen, engine::Callback<> onClosed = {}) override;
    // For those who go on with the popup; there may be none. Warns if nobody has registered this screen.
    Popup* Open(const std::any& screen);
    bool CanOpen(const std::any& screen) const override { return m_openers.contains(screen.type()); }

    // Opens the screen, or puts it into the queue, and tells which one it is.
    template <class Wish> using Opener = std::function<Popup&(PopupManager& popups, const Wish& wish)>;
    template <class Wish> void Register(Opener<Wish> open)
    {
        m_openers[typeid(Wish)]
            = [open = std::move(open)](PopupManager& popups, const std::any& wish) { return &open(popups, std::any_cast<const Wish&>(wish)); };
    }
    // Most popups need no more than the record, or not even that.
    template <class Wish, class Screen> void Register()
    {
        Register<Wish>([](PopupManager& popups, const Wish& wish) -> Popup& {
            auto& popup = popups.GetPopup<Screen>();
            if constexpr (requires { popup.Open(wish); })
                popup.Open(wish);
            else
                popup.Open();
            return popup;
        });
    }
    // Leads somewhere for which nobody waits: whoever showed it goes on at once.
    template <class Wish> void RegisterPlace(std::function<void(PopupManager& popups, const Wish& wish)> go)
    {
        m_openers[typeid(Wish)] = [go = std::move(go)](PopupManager& popups, const std::any& wish) -> Popup* {
            go(popups, std::any_cast<const Wish&>(wish));
            return nullptr;
        };
    }

private:
    engine::Container* m_services = nullptr;
    std::unordered_map<std::type_index, std::function<Popup*(PopupManager&, const std::any&)>> m_openers;
};

}
