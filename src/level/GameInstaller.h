#pragma once
#include "foundation/Variables.h"
#include "ui/scene/SceneInstaller.h"

namespace zarn {

// For what stands in a level.
class GameInstaller : public SceneInstaller {
    void Compose(engine::Container& services) override;

    // What every level begins to count with.
    Variables m_variables;
    BOOST_DESCRIBE_CLASS(GameInstaller, (SceneInstaller), (), (), (m_variables))
};

}
