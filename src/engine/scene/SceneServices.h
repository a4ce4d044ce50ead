#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Container.h"

namespace engine {

// Gives a scene services of its own, which stand on those of the application. It is the first component of the scene's root:
//
//     Container& services = root.Add<SceneServices>(root).GetContainer();
//
// When the scene wakes, the services are connected before other components get them, and initialized before the first hook of those.
class SceneServices : public Component {
public:
    explicit SceneServices(SceneObject& scene);

    Container& GetContainer() { return m_container; }

private:
    void Inject(Container&) override { m_container.Connect(); }
    void OnCreated() override;
    void OnDestroyed() override { m_container.Dispose(); }

    Container m_container;
    Connection m_ticking;
    BOOST_DESCRIBE_CLASS(SceneServices, (Component), (), (), ())
};

}
