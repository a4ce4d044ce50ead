/*
 * Declares a decorator that answers a hit with two effects, one made from a template and one that
 * is already there.
 */
#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "gridview/ITileObjectViewDecorator.h"

namespace engine {
class Particles;
}

namespace zarn {

// Sets a rocket's tail on fire when it is lit.
class FireworkDecorator : public engine::Component, public ITileObjectViewDecorator {
public:
    void OnObjectHit(TileObjectView& view) override;

private:
    engine::TemplateName m_hitEffect;
    // Played in place and not spawned, so it must be set beforehand.
    engine::Ref<engine::Particles> m_rocketEffect;
    BOOST_DESCRIBE_CLASS(FireworkDecorator, (Component), (), (), (m_hitEffect, m_rocketEffect))
};

}
