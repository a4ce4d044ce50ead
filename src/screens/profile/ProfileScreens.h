#pragma once

namespace zarn {

class ServiceScreens;

// The player's profile, badges and what is new to the player, for those who ask through IServiceScreens.
void RegisterProfileScreens(ServiceScreens& screens);

}
