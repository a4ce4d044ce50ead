#pragma once
#include <string>

namespace engine {

// Shows a page of the web in the player's browser. Anything but a web address is refused. A run without a window only notes it in the log.
void OpenWebPage(const std::string& address);

}
