#pragma once

namespace engine {
class Container;
}

namespace zarn {

class ServiceScreens;

// Says which screen opens for what services and menus want to show. Each theme registers its own.
void RegisterScreens(ServiceScreens& screens, engine::Container& services);

}
