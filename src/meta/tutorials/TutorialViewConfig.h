#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Name.h"
#include "foundation/definitions/CharacterType.h"
#include <string>
#include <vector>

namespace zarn {

// What the player sees when a character charges, and when it is charged, for the first time.
class TutorialViewConfig {
public:
    struct PopupConfig {
        engine::ImageName image = {};
        std::string localizationKey = {};
    };
    struct Config {
        CharacterType characterType = CharacterType::None;
        PopupConfig chargingTutorial = {};
        PopupConfig chargedTutorial = {};
    };

    // None for a character that explains itself.
    const PopupConfig* GetPopupConfig(CharacterType characterType, bool charged) const;

private:
    std::vector<Config> m_configs;
    BOOST_DESCRIBE_CLASS(TutorialViewConfig, (), (), (), (m_configs))
};
BOOST_DESCRIBE_STRUCT(TutorialViewConfig::PopupConfig, (), (image, localizationKey))
BOOST_DESCRIBE_STRUCT(TutorialViewConfig::Config, (), (characterType, chargingTutorial, chargedTutorial))

}
