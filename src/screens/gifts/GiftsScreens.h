#pragma once

namespace zarn {

class ServiceScreens;

// The screens that open presents, for those who ask through IServiceScreens.
void RegisterGiftsScreens(ServiceScreens& screens);

}
