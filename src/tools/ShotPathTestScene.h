#pragma once
#include "engine/scene/SceneObject.h"
#include "foundation/GameRandom.h"

namespace engine {
class Container;
}

namespace zarn {

class CatapultView;
class GridView;
class ZarnGameLogic;

// Shows the grid of any level as players will see it, without play. Two buttons lead to the levels before and after it.
class ShotPathTestScene : public engine::Component {
public:
    ~ShotPathTestScene() override;

    // Before the scene starts. Throws std::invalid_argument with the names of all levels when there is none of this name.
    void SetLevelName(const std::string& name);

private:
    void Inject(engine::Container& container) override;
    void OnStarted() override;

    void LoadCatapult();
    void ShowPrevious() { ShowOther(-1); }
    void ShowNext() { ShowOther(1); }
    void ShowOther(int step);

    std::string m_levelName;
    engine::Ref<GridView> m_gridView;
    engine::Ref<CatapultView> m_catapult;
    BOOST_DESCRIBE_CLASS(ShotPathTestScene, (Component), (), (), (m_levelName, m_gridView, m_catapult, ShowPrevious, ShowNext))

    engine::Container* m_services = nullptr;
    GameRandom m_random{0};
    std::unique_ptr<ZarnGameLogic> m_logic;
};

}
