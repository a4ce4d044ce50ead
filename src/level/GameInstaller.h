#pragma once
#include "foundation/scene/SceneInstaller.h"

namespace zarn {

// For what stands in a level.
class GameInstaller : public SceneInstaller {
    void Compose(engine::Container& services) override;
    BOOST_DESCRIBE_CLASS(GameInstaller, (SceneInstaller), (), (), ())
};

}
