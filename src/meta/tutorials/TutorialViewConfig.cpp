/*
 * Finds the popup for a character's charging or charged lesson by a linear search, in which the
 * first entry for the character wins.
 */
#include "meta/tutorials/TutorialViewConfig.h"
#include "engine/core/RecordCode.h"
#include <algorithm>

template struct engine::Record<zarn::TutorialViewConfig>;

namespace zarn {

const TutorialViewConfig::PopupConfig* TutorialViewConfig::GetPopupConfig(CharacterType characterType, bool charged) const
{
    const auto config = std::ranges::find(m_configs, characterType, &Config::characterType);
    if (config == m_configs.end())
        return nullptr;
    // The pointer leads into m_configs, so it must not outlive this object or a change to that
    // vector.
    return charged ? &config->chargedTutorial : &config->chargingTutorial;
}

}
