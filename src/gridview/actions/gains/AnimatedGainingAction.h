#pragma once
#include "engine/scene/SceneObject.h"
#include "gridview/actions/TweenAction.h"

namespace zarn {

enum class AnimatedlyGainableType;

// What a tile brings flies as a light from its cell to its counter, in an arc.
class AnimatedGainingAction : public TweenAction {
public:
    AnimatedGainingAction(TileObjectView& view, AnimatedlyGainableType type);
    // From a place in the world, for a tile that was never shown.
    AnimatedGainingAction(engine::Vec2 from, AnimatedlyGainableType type);

protected:
    // How the light flies; times the length of the way, the bend is how far it leaves the straight line.
    struct Flight {
        float bend = 0;
        engine::TweenOptions options = {};
    };

    void OnStart() override;
    void OnComplete() override;
    // In the world.
    virtual engine::Vec2 GetTargetLocation() const;
    virtual void ShowAt(engine::Vec2 place);
    void Fly(const Flight& flight);

private:
    engine::Vec2 StayOnScreen(engine::Vec2 bend, engine::Vec2 halfWay) const;

    AnimatedlyGainableType m_gainType;
    engine::Ref<engine::SceneObject> m_activeEffect;
    engine::Vec2 m_flyFrom;
};

}
