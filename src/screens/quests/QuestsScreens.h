#pragma once

namespace zarn {

class ServiceScreens;

// The day's quests, for those who ask through IServiceScreens.
void RegisterQuestsScreens(ServiceScreens& screens);

}
