#pragma once
#include "engine/scene/Templates.h"
#include "level/effects/GameViewEffect.h"

namespace zarn {

// Makes the larger effects of a level, each from the template that has a component of its class.
class GameViewEffectFactory : public engine::Component {
public:
    // T counts, not what derives from it. Throws std::invalid_argument when no template has it.
    template <std::derived_from<GameViewEffect> T> T& Create() { return static_cast<T&>(Create(typeid(T))); }

private:
    void Inject(engine::Container& container) override;
    GameViewEffect& Create(const std::type_info& type);

    std::vector<engine::TemplateName> m_templates;
    BOOST_DESCRIBE_CLASS(GameViewEffectFactory, (Component), (), (), (m_templates))

    engine::Templates* m_allTemplates = nullptr;
    engine::Container* m_container = nullptr;
};

}
