#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Name.h"
#include <string>
#include <vector>

namespace engine {
class Random;
}

namespace zarn {

// What players read while the next scene loads.
struct TransitionScreenConfig {
    struct SpriteLocalizationKeyPair {
        // May be empty; then one of the others stands there.
        engine::ImageName sprite = {};
        std::string localisationKey = {};
    };

    std::vector<engine::ImageName> defaultSprites = {};
    std::vector<SpriteLocalizationKeyPair> loadingTips = {};

    const SpriteLocalizationKeyPair& GetRandom(engine::Random& random) const;
    engine::ImageName GetFallBackSprite(engine::Random& random) const;
};
BOOST_DESCRIBE_STRUCT(TransitionScreenConfig::SpriteLocalizationKeyPair, (), (sprite, localisationKey))
BOOST_DESCRIBE_STRUCT(TransitionScreenConfig, (), (defaultSprites, loadingTips))

}
