/*
 * Declares the function that adds the level's popup to a given ServiceScreens.
 */
#pragma once

namespace zarn {

class ServiceScreens;

void RegisterLevelScreens(ServiceScreens& screens);

}
