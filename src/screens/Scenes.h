#pragma once

namespace engine {
class Container;
class SceneLoader;
class Stage;
}

namespace zarn {

// Leads from one of the game's scenes to another.
class Scenes {
public:
    // Every level is played in it.
    static constexpr const char* INFINITE_LEVEL = "InfiniteLevel";

    explicit Scenes(engine::Stage& stage);

    // Into the level that was prepared.
    void GoToLevel();

private:
    engine::SceneLoader& m_loader;
};

}
