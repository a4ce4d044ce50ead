#pragma once
#include "engine/scene/SceneTree.h"
#include <map>

namespace engine {

// Switches between the scenes of the game by name. A scene is built asleep, over as many frames as it
// takes, while the old one goes on; then, between two frames, the old one ends and the new one wakes.
//
//     Routine CoGoToMap()
//     {
//         Routine loading = m_loader.CoLoad("Map");
//         co_await loading;
//     }
class SceneLoader {
public:
    // Fills the scene's root. What has no need to wait returns an empty routine, `return {};`.
    using Build = std::function<Routine(SceneObject& root)>;

    explicit SceneLoader(SceneTree& tree);

    void Register(std::string name, Build build);

    // Replaces all scenes. A routine that belongs to one of them ends with it, and sees no end of the load.
    void Load(const std::string& name);
    Routine CoLoad(std::string name);
    // Puts one more scene beside those that stand.
    void Add(const std::string& name);
    Routine CoAdd(std::string name);
    // Takes an added scene away again, at the end of the frame.
    void Remove(std::string_view name);

    // From now on the object belongs to no scene, and survives every switch.
    void Keep(SceneObject& object);

    // The scene that was loaded last, not one that was added; none before the first.
    SceneObject* GetScene() const { return m_scene.Get(); }
    bool IsLoading() const { return m_isLoading; }

private:
    Routine CoBuild(std::string name, bool replaces);
    void Wake();

    SceneTree& m_tree;
    std::map<std::string, Build, std::less<>> m_builds;
    std::vector<Ref<SceneObject>> m_scenes;
    Ref<SceneObject> m_scene;
    std::unique_ptr<SceneObject> m_ready;
    bool m_readyReplaces = false;
    bool m_isLoading = false;
    Connection m_frames;
};

}
