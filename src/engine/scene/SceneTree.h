#pragma once
#include "engine/scene/SceneObject.h"

namespace engine {

// Everything that stands in the scene, and the frame's share of it: the components' hooks and the
// destruction of what was marked.
class SceneTree {
public:
    explicit SceneTree(Runtime& runtime);
    SceneTree(const SceneTree&) = delete;
    SceneTree& operator=(const SceneTree&) = delete;
    ~SceneTree();

    Runtime& GetRuntime() const { return m_runtime; }
    SceneObject& GetRoot() { return m_root; }

    // An object that sleeps, with all that is put into it, until a living one adopts it.
    std::unique_ptr<SceneObject> Make(std::string name);

    // The first object of that name, or at the end of that path, which is not about to be destroyed; inactive ones count.
    SceneObject* Find(std::string_view path);

private:
    friend class Component;
    friend class SceneObject;
    using Hook = void (Component::*)();

    // An error stops at the hook, and the game goes on.
    template <class Work> static void Call(const Component& component, const char* hook, Work work);
    static void Call(Component& component, Hook hook, const char* name);
    static void LogFailure(const Component& component, const char* hook);
    void CallRunning(Hook hook, const char* name);
    void CallAll(Hook hook, const char* name);

    static void Inject(Component& component, Container& container);
    static void Create(Component& component);
    // Brings components up to date after the activity of their objects, or their own, has changed.
    void Refresh(const SceneObject& object);
    void Refresh(Component& component);
    void SetRunning(Component& component, bool running);

    void StartNew();
    void LateUpdate();
    void DestroyMarked();
    void EndMarked();
    void CloseGaps();
    // False when nobody was left to hear one.
    bool RunLastHooks(SceneObject& dying);

    Runtime& m_runtime;
    SceneObject m_root;
    // In order of beginning; one that stops leaves a gap until the frame ends.
    std::vector<Component*> m_running;
    std::vector<Ref<Component>> m_unstarted;
    std::vector<Ref<SceneObject>> m_destroyed;
    // A stack: a hook may change the activity of others while a change is under way.
    std::vector<Component*> m_changing;
    std::vector<Connection> m_connections;
};

template <class Work> void SceneTree::Call(const Component& component, const char* hook, Work work)
{
    try {
        work();
    } catch (...) {
        LogFailure(component, hook);
    }
}

}
