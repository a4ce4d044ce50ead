#pragma once
#include "ui/scene/SceneInstaller.h"

namespace zarn {

// For what stands on the map.
class MapInstaller : public SceneInstaller {
    void Compose(engine::Container& services) override;
    BOOST_DESCRIBE_CLASS(MapInstaller, (SceneInstaller), (), (), ())
};

}
