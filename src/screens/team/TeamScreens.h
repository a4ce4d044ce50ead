#pragma once

namespace zarn {

class ServiceScreens;

// The screens that show the player's characters, for those who ask through IServiceScreens.
void RegisterTeamScreens(ServiceScreens& screens);

}
