/*
 * Picks tips and common pictures at random from the config's lists. A tip is given out by
 * reference, so it must not be used longer than the config lives.
 */
#include "ui/transition/TransitionScreenConfig.h"
#include "engine/core/Random.h"

namespace zarn {

const TransitionScreenConfig::SpriteLocalizationKeyPair& TransitionScreenConfig::GetRandom(engine::Random& random) const
{
    return random.Pick(loadingTips);
}

engine::ImageName TransitionScreenConfig::GetFallBackSprite(engine::Random& random) const { return random.Pick(defaultSprites); }

}
