#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Templates;
class View;
}

namespace zarn {

// Throws gems up, lets them fall, and then steers them into a target such as the gem counter.
class FlyingGems : public engine::Component {
public:
    struct Shower {
        int gemsToSpawn = 0;
        // What each gem is worth to whoever counts them.
        int incrementPerGem = 1;
        // In the world.
        engine::Vec2 source{};
        engine::Vec2 target{};
        // Which of the templates fly; each gem takes one of these.
        std::vector<int> templateIndices{0};
        engine::Callback<> onClosed{};
        engine::Callback<int> onGemReachedTarget{};
    };

    void Open(Shower shower);
    // Whether its object goes when the shower is over.
    void SetSelfDestructWhenComplete(bool selfDestruct) { m_selfDestructWhenComplete = selfDestruct; }

private:
    struct FlyingGem {
        engine::Ref<engine::SceneObject> object;
        engine::Vec2 velocity{};
        float lifetime = 0;
    };

    void Inject(engine::Container& container) override;
    void OnFixedUpdate() override;
    engine::Routine CoShower();
    void Spawn();
    // False when it has arrived.
    bool Fly(FlyingGem& gem, float step) const;

    std::vector<engine::TemplateName> m_gems;
    bool m_selfDestructWhenComplete = false;
    BOOST_DESCRIBE_CLASS(FlyingGems, (Component), (), (), (m_gems, m_selfDestructWhenComplete))

    engine::Templates* m_templates = nullptr;
    const engine::View* m_view = nullptr;
    Shower m_shower;
    std::vector<FlyingGem> m_flyingGems;
    engine::RoutineHandle m_running;
};

}
