#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Name.h"
#include "engine/core/OrderedMap.h"
#include "foundation/IGameRandom.h"
#include "foundation/definitions/CharacterType.h"
#include <string>
#include <string_view>

namespace zarn {

// The pictures that players can show beside their names: one for each character, known by the character's identifier.
class AvatarConfig {
public:
    // The first picture for an identifier without one.
    engine::ImageName GetImage(std::string_view avatarId) const;
    // For a player who has not chosen yet. Empty when there is no picture at all.
    std::string GetRandomAvatarId(IGameRandom& random) const;

private:
    engine::OrderedMap<CharacterType, engine::ImageName> m_avatars;

    BOOST_DESCRIBE_CLASS(AvatarConfig, (), (), (), (m_avatars))
};

}
