#pragma once
#include "services/IServiceScreens.h"
#include <functional>
#include <typeindex>
#include <unordered_map>

namespace engine {
class Container;
}

namespace zarn {

class Popup;
class PopupManager;

// Opens the screens that services ask for.
class ServiceScreens : public IServiceScreens {
public:
    ServiceScreens();
    void Inject(engine::Container& services) { m_services = &services; }

    void Show(std::any screen, engine::Callback<> onClosed = {}) override;

private:
    // Opens the screen, or puts it into the queue, and tells which one it is.
    template <class Wish> using Opener = std::function<Popup&(PopupManager& popups, const Wish& wish)>;
    template <class Wish> void Register(Opener<Wish> open);

    engine::Container* m_services = nullptr;
    std::unordered_map<std::type_index, Opener<std::any>> m_openers;
};

}
