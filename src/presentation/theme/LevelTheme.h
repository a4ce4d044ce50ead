#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"

namespace zarn {

// What a level's scenery brings along besides its layers: the posts at which shots turn, and the platform of the crew, which stays with the
// catapult.
class LevelTheme : public engine::Component {
private:
    void Inject(engine::Container& container) override;

    engine::ImageName m_platform;
    engine::ImageName m_side;
    // Everything below it shows the side.
    engine::Ref<engine::SceneObject> m_posts;
    BOOST_DESCRIBE_CLASS(LevelTheme, (Component), (), (), (m_platform, m_side, m_posts))
};

}
