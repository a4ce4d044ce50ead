#pragma once
#include "engine/scene/SceneTree.h"
#include <deque>
#include <map>

namespace engine {

// Switches between the scenes of the game by name. A scene is built asleep, over as many frames as it
// takes, while the old one goes on; then, between two frames, the old one ends and the new one wakes.
// A load that has begun comes to its end, whatever happens to those who wait for it.
class SceneLoader : public Object {
public:
    // Fills the scene's root. What has no need to wait returns an empty routine, `return {};`.
    using Build = std::function<Routine(SceneObject& root)>;

    explicit SceneLoader(SceneTree& tree);

    void Register(std::string name, Build build);
    // What every scene waits for when it is built, before it wakes.
    void SetPreparation(std::function<Routine(const SceneObject& root)> prepare) { m_prepare = std::move(prepare); }

    // Replaces all scenes.
    void Load(std::string name);
    // The same, and waits until the new scene is awake. Only a routine that belongs to no scene sees that.
    Routine CoLoad(std::string name);
    // Puts one more scene beside those that stand.
    void Add(std::string name);
    Routine CoAdd(std::string name);
    // Takes a scene away at the end of the frame.
    void Remove(std::string_view name);

    // From now on the object belongs to no scene, and survives every switch.
    void Keep(SceneObject& object);

    // The scene that was loaded last, not one that was added; none before the first.
    SceneObject* GetScene() const { return m_scene.Get(); }
    bool IsLoading() const { return !m_requests.empty(); }

private:
    enum class Others { End, Stay };
    struct Request;

    Routine CoWait(std::shared_ptr<Request> request);
    std::shared_ptr<Request> Begin(std::string name, Others others);
    Routine CoBuildRequested();
    void WakeBuilt();

    SceneTree& m_tree;
    std::map<std::string, Build, std::less<>> m_builds;
    std::function<Routine(const SceneObject& root)> m_prepare;
    std::deque<std::shared_ptr<Request>> m_requests;
    RoutineHandle m_building;
    std::vector<Ref<SceneObject>> m_scenes;
    Ref<SceneObject> m_scene;
    Connection m_frames;
};

}
