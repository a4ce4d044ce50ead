/*
 * Declares a scene component that takes part in the engine's life cycle through three overrides,
 * with helpers and two routines beside them. The routines take their references and the clip list
 * by value, so that these live on while a routine is suspended.
 */
#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Element;
class Figure;
class Figures;
class Image;
class Particles;
class Templates;
class Text;
}

namespace zarn {

// Shows what the engine can do, with all characters and every kind of interface element.
class SampleScene : public engine::Component {
    void Inject(engine::Container& container) override;
    void OnStarted() override;
    void OnUpdate() override;

    void BuildBelt();
    void AddQuests();
    void ThrowSparks(engine::SceneObject& from);
    void Claim(engine::SceneObject& row, int coins);
    void AddActors();
    engine::Routine CoAct(engine::Ref<engine::Figure> actor, engine::Ref<engine::Text> label, std::vector<engine::ClipName> clips);
    engine::Routine CoCharge(engine::Ref<engine::Image> ring);

    engine::Templates* m_templates = nullptr;
    engine::Figures* m_figures = nullptr;
    // Plain pointers, which do not keep the objects alive.
    std::vector<engine::SceneObject*> m_bubbles;
    int m_coins = 2350;
    BOOST_DESCRIBE_CLASS(SampleScene, (engine::Component), (), (), ())
};

}
