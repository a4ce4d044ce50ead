/*
 * Declares the one call that makes the shop's screens known.
 */
#pragma once

namespace zarn {

class ServiceScreens;

void RegisterShopScreens(ServiceScreens& screens);

}
