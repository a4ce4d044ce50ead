#pragma once
#include "ui/scene/SceneInstaller.h"

namespace zarn {

// For what stands in the start menu.
class MainMenuInstaller : public SceneInstaller {
    void Compose(engine::Container& services) override;
    BOOST_DESCRIBE_CLASS(MainMenuInstaller, (SceneInstaller), (), (), ())
};

}
