#include "engine/scene/SceneLoader.h"
#include <stdexcept>

namespace engine {

SceneLoader::SceneLoader(SceneTree& tree)
    : m_tree(tree)
    , m_frames(tree.GetRuntime().Listen(Phase::Requests, [this] { Wake(); }))
{
}

void SceneLoader::Register(std::string name, Build build) { m_builds[std::move(name)] = std::move(build); }

void SceneLoader::Load(const std::string& name) { m_tree.GetRuntime().GetRoutines().Begin(CoLoad(name)); }

Routine SceneLoader::CoLoad(std::string name) { return CoBuild(std::move(name), true); }

void SceneLoader::Add(const std::string& name) { m_tree.GetRuntime().GetRoutines().Begin(CoAdd(name)); }

Routine SceneLoader::CoAdd(std::string name) { return CoBuild(std::move(name), false); }

void SceneLoader::Remove(std::string_view name)
{
    for (const Ref<SceneObject>& scene : m_scenes)
        if (scene && scene->GetName() == name)
            return scene->Destroy();
}

void SceneLoader::Keep(SceneObject& object) { object.SetParentKeepingWorld(m_tree.GetRoot()); }

Routine SceneLoader::CoBuild(std::string name, bool replaces)
{
    const auto build = m_builds.find(name);
    if (build == m_builds.end())
        throw std::logic_error("there is no scene '" + name + "'");
    co_await Until([this] { return !m_isLoading; });
    m_isLoading = true;
    std::unique_ptr<SceneObject> root = m_tree.Make(name);
    std::exception_ptr error;
    try {
        Routine building = build->second(*root);
        co_await building;
    } catch (...) {
        error = std::current_exception();
    }
    if (error) {
        m_isLoading = false;
        std::rethrow_exception(error);
    }
    m_ready = std::move(root);
    m_readyReplaces = replaces;
    co_await Until([this] { return !m_ready; });
}

void SceneLoader::Wake()
{
    if (!m_ready)
        return;
    std::erase_if(m_scenes, [](const Ref<SceneObject>& scene) { return !scene; });
    if (m_readyReplaces) {
        for (const Ref<SceneObject>& scene : m_scenes) {
            scene->SetActive(false);
            scene->Destroy();
        }
        m_scenes.clear();
    }
    SceneObject& woken = *m_ready;
    m_scenes.push_back(&woken);
    if (m_readyReplaces)
        m_scene = &woken;
    m_isLoading = false;
    m_tree.GetRoot().Adopt(std::move(m_ready));
}

}
