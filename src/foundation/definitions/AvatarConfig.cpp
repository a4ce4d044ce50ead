/*
 * Turns an avatar identifier into a picture and draws a random identifier, both from one map keyed
 * by character.
 */
#include "foundation/definitions/AvatarConfig.h"
#include "engine/core/RecordCode.h"
#include <iterator>

template struct engine::Record<zarn::AvatarConfig>;

namespace zarn {

engine::ImageName AvatarConfig::GetImage(std::string_view avatarId) const
{
    // An unknown identifier becomes CharacterType::None here and normally ends at the fallback
    // below.
    const auto found = m_avatars.find(CharacterTypeMethods::GetCharacterType(avatarId));
    if (found != m_avatars.end())
        return found->second;
    return m_avatars.empty() ? engine::ImageName() : m_avatars.begin()->second;
}

std::string AvatarConfig::GetRandomAvatarId(IGameRandom& random) const
{
    if (m_avatars.empty())
        return {};
    // The index must stay below the size: with 3 pictures, 3 would reach end(), which has no key
    // to read.
    const int index = random.Range(0, static_cast<int>(m_avatars.size()));
    return CharacterTypeMethods::GetId(std::next(m_avatars.begin(), index)->first);
}

}
