#pragma once
#include <string>

namespace engine {
class Stage;
}

namespace zarn::CoreInstaller {

// Makes what lives as long as the application, connects it, and lets everybody ask for it.
void Install(engine::Stage& stage, const std::string& contentFolder);

}
