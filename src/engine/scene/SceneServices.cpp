/*
 * Builds a scene's own container from the root's, hands it to the scene, and initializes and ticks
 * it once created.
 */
#include "engine/scene/SceneServices.h"
#include "engine/scene/SceneTree.h"

namespace engine {

SceneServices::SceneServices(SceneObject& scene)
    : m_container(scene.GetTree().GetRoot().GetContainer())
{
    scene.SetContainer(m_container);
}

void SceneServices::OnCreated()
{
    m_container.Initialize();
    m_ticking = GetRuntime().Listen(Phase::Services, [this] { m_container.Tick(); });
}

}
