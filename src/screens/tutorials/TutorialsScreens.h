/*
 * Declares the call that registers the tutorials' screens with ServiceScreens.
 */
#pragma once

namespace zarn {

class ServiceScreens;

void RegisterTutorialsScreens(ServiceScreens& screens);

}
