/*
 * Calls the components' hooks phase by phase and takes marked objects out of the scene. Refresh
 * compares whether a component should run with whether it does, and enters it into m_running or
 * leaves a gap there. New ones also wait in m_unstarted for the Start phase. The Destroy phase
 * runs last hooks, ends lives and closes the gaps. Hooks may change these lists at any moment, so
 * the loops go by index and read the size anew each round.
 */
#include "engine/scene/SceneTree.h"

namespace engine {

SceneTree::SceneTree(Runtime& runtime)
    : m_runtime(runtime)
    , m_root(*this, "")
{
    m_root.Refresh();
    const auto hang = [this](Phase phase, auto work) { m_connections.push_back(m_runtime.Listen(phase, work)); };
    hang(Phase::FixedUpdate, [this] { CallRunning(&Component::OnFixedUpdate, "OnFixedUpdate"); });
    hang(Phase::Update, [this] { CallRunning(&Component::OnUpdate, "OnUpdate"); });
    hang(Phase::Animate, [this] { CallRunning(&Component::OnAnimate, "OnAnimate"); });
    hang(Phase::Start, [this] { StartNew(); });
    hang(Phase::LateUpdate, [this] { LateUpdate(); });
    hang(Phase::Destroy, [this] { DestroyMarked(); });

    SignalHub& signals = m_runtime.GetSignals();
    m_connections.push_back(signals.Get<GamePaused>().Listen([this] { CallAll(&Component::OnPaused, "OnPaused"); }));
    m_connections.push_back(signals.Get<GameResumed>().Listen([this] { CallAll(&Component::OnResumed, "OnResumed"); }));
    m_connections.push_back(signals.Get<GameQuitting>().Listen([this] { CallAll(&Component::OnQuitting, "OnQuitting"); }));
}

SceneTree::~SceneTree()
{
    m_root.Destroy();
    DestroyMarked();
    // Those that belong to nobody may hold objects, such as a scene that is half built.
    m_runtime.GetRoutines().EndAll();
    // Destructors of components may still ask the tree for something.
    m_root.m_children.clear();
    // Left to the members' own destruction, these would go after m_running and the other lists,
    // which are declared later than m_root.
    m_root.m_components.clear();
}

std::unique_ptr<SceneObject> SceneTree::Make(std::string name) { return std::make_unique<SceneObject>(*this, std::move(name)); }

SceneObject* SceneTree::Find(std::string_view path) { return m_root.FindBelow(path); }

void SceneTree::Call(Component& component, Hook hook, const char* name)
{
    Call(component, name, [&] { (component.*hook)(); });
}

void SceneTree::LogFailure(const Component& component, const char* hook)
{
    LogException(GetTypeName(typeid(component)) + "::" + hook + " of '" + component.GetObject().GetPath() + "'");
}

void SceneTree::Inject(Component& component, Container& container)
{
    // Marked before the call, so a component is injected once at most, even if its hook throws.
    if (std::exchange(component.m_isInjected, true))
        return;
    // Call swallows exceptions, so this flag is what tells of one: it stays false when Inject
    // throws, and the component is then neither created nor run.
    bool isComplete = false;
    Call(component, "Inject", [&] {
        component.Inject(container);
        isComplete = true;
    });
    // What it misses could only crash later.
    component.m_isIncomplete = !isComplete;
}

void SceneTree::Create(Component& component)
{
    // The exchange comes last, so an inactive component is not marked and can still be created by
    // a later refresh.
    if (component.m_object->IsActive() && !component.m_isIncomplete && !std::exchange(component.m_isCreated, true))
        Call(component, &Component::OnCreated, "OnCreated");
}

void SceneTree::CallRunning(Hook hook, const char* name)
{
    const long frame = m_runtime.GetClock().GetFrame();
    // One that began to run in frame 10 is first called here in frame 11. LateUpdate has no such
    // test and can reach it in frame 10, once it is started.
    for (std::size_t i = 0; i < m_running.size(); i++)
        if (Component* component = m_running[i]; component && component->m_isStarted && component->m_runsSince < frame)
            Call(*component, hook, name);
}

void SceneTree::CallAll(Hook hook, const char* name)
{
    for (std::size_t i = 0; i < m_running.size(); i++)
        if (m_running[i])
            Call(*m_running[i], hook, name);
}

void SceneTree::Refresh(const SceneObject& object)
{
    // A nested call appends behind this range and cuts back to its own begin. If this one holds 0
    // to 3, a nested one with two components uses 3 to 5 and leaves 3 entries.
    const std::size_t begin = m_changing.size();
    object.GatherComponents(m_changing);
    const std::size_t end = m_changing.size();
    for (std::size_t i = begin; i < end; i++)
        Create(*m_changing[i]);
    // A second pass, so that OnCreated has had its turn throughout the tree before the first
    // OnEnabled.
    for (std::size_t i = begin; i < end; i++)
        Refresh(*m_changing[i]);
    m_changing.resize(begin);
}

void SceneTree::Refresh(Component& component)
{
    Create(component);
    const bool shouldRun = component.m_object->IsActive() && component.m_isEnabled && !component.m_isIncomplete;
    if (shouldRun != component.m_isRunning)
        SetRunning(component, shouldRun);
    else if (!shouldRun)
        // One that was created and switched off again in the same breath may have begun some.
        component.StopRoutines();
}

void SceneTree::SetRunning(Component& component, bool running)
{
    // Set before the hooks, so that a refresh from inside one finds the new state and does not
    // switch again.
    component.m_isRunning = running;
    if (!running) {
        // Erasing would shift the entries behind it, and with them the stored indexes and any loop
        // under way.
        m_running[component.m_runningIndex] = nullptr;
        component.StopRoutines();
        Call(component, &Component::OnDisabled, "OnDisabled");
        return;
    }
    component.m_runningIndex = m_running.size();
    component.m_runsSince = m_runtime.GetClock().GetFrame();
    m_running.push_back(&component);
    if (!component.m_isStarted)
        m_unstarted.push_back(&component);
    Call(component, &Component::OnEnabled, "OnEnabled");
}

void SceneTree::StartNew()
{
    for (std::size_t i = 0; i < m_unstarted.size(); i++) {
        Component* component = m_unstarted[i].Get();
        // One switched off and on again before its start stands here twice, and the mark lets
        // OnStarted run once. One that is off now loses its entry, but SetRunning enters it again
        // when it comes back.
        if (component && component->m_isRunning && !std::exchange(component->m_isStarted, true))
            Call(*component, &Component::OnStarted, "OnStarted");
    }
    m_unstarted.clear();
}

void SceneTree::LateUpdate()
{
    for (std::size_t i = 0; i < m_running.size(); i++)
        if (Component* component = m_running[i]; component && component->m_isStarted)
            Call(*component, &Component::OnLateUpdate, "OnLateUpdate");
}

void SceneTree::DestroyMarked()
{
    if (!m_destroyed.empty())
        EndMarked();
    CloseGaps();
}

void SceneTree::EndMarked()
{
    // The last hooks may mark others, or put them under one that goes; all of them go in the same step.
    for (bool isQuiet = false; !isQuiet;) {
        // A pass in which some OnDestroyed ran is followed by another over the whole list, since
        // that hook may have added to it.
        isQuiet = true;
        for (std::size_t i = 0; i < m_destroyed.size(); i++)
            if (SceneObject* object = m_destroyed[i].Get(); object && RunLastHooks(*object))
                isQuiet = false;
    }

    // Whatever is marked while lives end and memory goes has its turn in the next frame.
    std::vector<std::unique_ptr<SceneObject>> dead;
    for (const Ref<SceneObject>& marked : std::exchange(m_destroyed, {})) {
        SceneObject* object = marked.Get();
        if (!object)
            continue;
        object->EndLives();
        // The root has no parent and stays; the tree's destructor empties it. The others are freed
        // on return, after EndDead.
        if (object->m_parent)
            dead.push_back(object->m_parent->TakeChild(*object));
    }
    // Leaving a routine runs its scope guards, which may look at the object once more.
    m_runtime.GetRoutines().EndDead();
}

void SceneTree::CloseGaps()
{
    std::size_t kept = 0;
    for (Component* component : m_running) {
        if (!component)
            continue;
        // With A, a gap and B, B moves from 2 to 1, and its index must follow, or switching it off
        // would clear the wrong entry.
        component->m_runningIndex = kept;
        m_running[kept++] = component;
    }
    m_running.resize(kept);
}

bool SceneTree::RunLastHooks(SceneObject& dying)
{
    dying.m_isDying = true;
    dying.Refresh();
    const std::size_t begin = m_changing.size();
    dying.GatherComponents(m_changing);
    const std::size_t end = m_changing.size();
    bool hasRun = false;
    for (std::size_t i = begin; i < end; i++) {
        // Clearing the mark gives each creation one OnDestroyed. What was not created gets none,
        // and a second pass over the same object returns false.
        if (!std::exchange(m_changing[i]->m_isCreated, false))
            continue;
        hasRun = true;
        Call(*m_changing[i], &Component::OnDestroyed, "OnDestroyed");
    }
    m_changing.resize(begin);
    return hasRun;
}

}
