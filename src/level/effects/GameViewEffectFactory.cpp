/*
 * Finds the template for an effect class by making each in turn and looking at what component it
 * has; the first that fits goes to the GameViewEffects object, which then owns it.
 */
#include "level/effects/GameViewEffectFactory.h"
#include "engine/core/TypeName.h"
#include "engine/scene/ComponentType.h"
#include "level/effects/GameViewEffects.h"
#include <stdexcept>

using namespace engine;

namespace zarn {

static const ComponentType<GameViewEffectFactory> TYPE;

void GameViewEffectFactory::Inject(Container& container)
{
    container.Get(m_allTemplates);
    m_container = &container;
}

GameViewEffect& GameViewEffectFactory::Create(const std::type_info& type)
{
    for (const TemplateName& name : m_templates) {
        std::unique_ptr<SceneObject> effect = m_allTemplates->Make(name);
        GameViewEffect* found = effect->Get<GameViewEffect>();
        // typeid of the object gives its real class, so a derived effect doesn't match; the copy
        // goes with its unique_ptr.
        if (!found || typeid(*found) != type)
            continue;
        m_container->Get<GameViewEffects>().GetObject().Adopt(std::move(effect));
        return *found;
    }
    throw std::invalid_argument("No template was found for the effect '" + GetTypeName(type) + "'");
}

}
