#pragma once
#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include "services/IScenes.h"
#include <string>
#include <string_view>

namespace engine {
class SceneLoader;
class SceneObject;
class Stage;
}

namespace zarn {

// Leads from one of the game's scenes to another, behind a curtain.
class Scenes : public engine::Object, public IScenes {
public:
    static constexpr const char* START = "StartMenu";
    static constexpr const char* MAP = "Map";
    // Every level is played in it.
    static constexpr const char* INFINITE_LEVEL = "InfiniteLevel";

    explicit Scenes(engine::Stage& stage);

    void GoToStartScreen() override;
    void GoToMap() override;
    void GoToLevel() override;

    bool IsSceneLoaded(std::string_view sceneName) const;
    // The first scene of all needs no curtain, nor does the one after the start screen. Who asks for another one while the curtain is closed gets
    // that one.
    void LoadSceneWithTransition(std::string sceneName);
    // At once, and without a curtain.
    void LoadScene(const std::string& sceneName);

private:
    void RegisterScene(const char* sceneName, const char* templateName);
    engine::Routine BuildMap(engine::SceneObject& root);
    engine::Routine BuildLevel(engine::SceneObject& root);
    engine::Routine CoSwitch();

    engine::Stage& m_stage;
    engine::SceneLoader& m_loader;
    std::string m_wanted;
    engine::RoutineHandle m_switching;
};

}
