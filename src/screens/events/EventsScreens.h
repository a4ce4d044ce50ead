#pragma once

namespace zarn {

class ServiceScreens;

// The screens of live events, for those who ask through IServiceScreens.
void RegisterEventsScreens(ServiceScreens& screens);

}
