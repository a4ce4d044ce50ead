#pragma once
#include "engine/scene/SceneObject.h"
#include "foundation/definitions/CharacterType.h"

namespace zarn {

struct GameStateObject;

// On the effect of a character's booster: shows as much as the character's level is worth.
class BoosterEffectPlayer : public engine::Component {
public:
    void PlayEffect();

protected:
    // The stats that players see of a character.
    virtual void PlayEffect(int area, int power) = 0;

private:
    void Inject(engine::Container& container) override;

    CharacterType m_characterType = CharacterType::None;
    BOOST_DESCRIBE_CLASS(BoosterEffectPlayer, (Component), (), (), (m_characterType))

    const GameStateObject* m_gameStateObject = nullptr;
};

}
