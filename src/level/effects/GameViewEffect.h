#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace zarn {

// A larger piece of the level's presentation that is made for one occasion; see GameViewEffectFactory.
class GameViewEffect : public engine::Component {
public:
    virtual void Begin(engine::Callback<> onDone, engine::Callback<> onCancel) = 0;
    virtual void Cancel() = 0;

private:
    BOOST_DESCRIBE_CLASS(GameViewEffect, (Component), (), (), ())
};

}
