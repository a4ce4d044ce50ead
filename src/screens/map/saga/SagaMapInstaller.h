#pragma once
#include "ui/scene/SceneInstaller.h"

namespace zarn {

// For what stands on the saga map.
class SagaMapInstaller : public SceneInstaller {
    void Compose(engine::Container& services) override;
    BOOST_DESCRIBE_CLASS(SagaMapInstaller, (SceneInstaller), (), (), ())
};

}
