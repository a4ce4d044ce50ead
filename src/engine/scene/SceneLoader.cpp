/*
 * Builds requested scenes one after another and swaps them in at a fixed phase of the frame. Begin
 * queues a request with a root that stands outside the tree, CoBuildRequested fills the root of
 * the front request, and WakeBuilt moves it into the tree. The flags of the shared Request tie
 * these together: isBuilt hands it to WakeBuilt, and isDone frees both the builder and whoever
 * waits in CoWait.
 */
#include "engine/scene/SceneLoader.h"
#include <stdexcept>

namespace engine {

struct SceneLoader::Request {
    const Build& build;
    Others others;
    std::unique_ptr<SceneObject> root;
    bool isBuilt = false;
    bool isDone = false;
    std::exception_ptr error{};
};

SceneLoader::SceneLoader(SceneTree& tree)
    : m_tree(tree)
    , m_frames(tree.GetRuntime().Listen(Phase::Requests, [this] { WakeBuilt(); }))
{
}

void SceneLoader::Register(std::string name, Build build) { m_builds[std::move(name)] = std::move(build); }

void SceneLoader::Load(std::string name) { m_tree.GetRuntime().GetRoutines().Begin(CoLoad(std::move(name))); }

Routine SceneLoader::CoLoad(std::string name) { return CoWait(Begin(std::move(name), Others::End)); }

void SceneLoader::Add(std::string name) { m_tree.GetRuntime().GetRoutines().Begin(CoAdd(std::move(name))); }

Routine SceneLoader::CoAdd(std::string name) { return CoWait(Begin(std::move(name), Others::Stay)); }

void SceneLoader::Remove(std::string_view name)
{
    for (const Ref<SceneObject>& scene : m_scenes)
        if (scene && !scene->IsDestroyed() && scene->GetName() == name)
            return scene->Destroy();
}

void SceneLoader::Keep(SceneObject& object) { object.SetParentKeepingWorld(m_tree.GetRoot()); }

std::shared_ptr<SceneLoader::Request> SceneLoader::Begin(std::string name, Others others)
{
    const auto build = m_builds.find(name);
    if (build == m_builds.end())
        throw std::logic_error("there is no scene '" + name + "'");
    const auto request = std::make_shared<Request>(Request{.build = build->second, .others = others, .root = m_tree.Make(std::move(name))});
    m_requests.push_back(request);
    // One routine serves the whole queue, so a request made while it runs is only queued.
    if (!m_building.IsRunning())
        m_building = m_tree.GetRuntime().GetRoutines().Begin(CoBuildRequested());
    return request;
}

Routine SceneLoader::CoWait(std::shared_ptr<Request> request)
{
    // The routine's own parameter keeps the request alive while the condition looks at it through
    // a plain pointer.
    const Request* awaited = request.get();
    co_await Until([awaited] { return awaited->isDone; });
    if (request->error)
        std::rethrow_exception(request->error);
}

Routine SceneLoader::CoBuildRequested()
{
    while (!m_requests.empty()) {
        const std::shared_ptr<Request> request = m_requests.front();
        try {
            Routine building = request->build(*request->root);
            co_await building;
            if (m_prepare) {
                Routine preparing = m_prepare(*request->root);
                co_await preparing;
            }
            request->isBuilt = true;
        } catch (...) {
            // A failed request leaves the queue here, because WakeBuilt takes only built ones. The
            // standing scenes are not touched, and CoWait throws the error on to its caller.
            request->error = std::current_exception();
            request->isDone = true;
            m_requests.pop_front();
        }
        const Request* awaited = request.get();
        // A built request stays at the front until WakeBuilt takes it; without this wait the loop
        // would build it a second time.
        co_await Until([awaited] { return awaited->isDone; });
    }
}

void SceneLoader::WakeBuilt()
{
    if (m_requests.empty() || !m_requests.front()->isBuilt)
        return;
    const std::shared_ptr<Request> request = std::move(m_requests.front());
    m_requests.pop_front();
    std::erase_if(m_scenes, [](const Ref<SceneObject>& scene) { return !scene; });
    if (request->others == Others::End) {
        // The list is emptied before the walk, so nothing that the old scenes set off can change
        // it underway. Destroy only queues an object, hence SetActive puts each to sleep at once.
        for (const Ref<SceneObject>& scene : std::exchange(m_scenes, {})) {
            scene->SetActive(false);
            scene->Destroy();
        }
        m_scene = request->root.get();
    }
    // The pointer has to be read before the next line moves the root away.
    m_scenes.push_back(request->root.get());
    m_tree.GetRoot().Adopt(std::move(request->root));
    request->isDone = true;
}

}
