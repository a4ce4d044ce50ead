#pragma once

namespace zarn {

class ServiceScreens;

// The map's tabs, for those who ask through IServiceScreens.
void RegisterMapScreens(ServiceScreens& screens);

}
