#pragma once
#include "engine/core/Easing.h"
#include "engine/core/Name.h"
#include <string>

namespace zarn {

// How tiles of one kind sound, burst and leave; many templates share one.
struct TileObjectViewConfig {
    // Particles.
    engine::TemplateName destroyEffect = {};
    // The same effect serves when there is no electric one.
    engine::TemplateName destroyEffectElectric = {};
    engine::TemplateName destroyEffectCollected = {};
    engine::TemplateName recolorEffect = {};

    std::string destroyAudioEvent = {};
    // With each damage too.
    std::string hitAudioEvent = {};

    // Otherwise it pops where it is.
    bool fallWhenDisconnected = true;
    bool spawnDestroyEffectWhenFalling = false;
    bool cameraShakeWhenDestroyed = false;
    float cameraShakeMagnitude = 0.2F;
    // The view is turned as its object points.
    bool rotateByDirection = false;

    engine::ClipName disposeAnimationName = {};
    float disposeDuration = 0.5F;
    engine::ClipName hitAnimationName = {};
    // How far beyond its size it springs when a shot bounces off, from 0 to 1 of that time.
    engine::Curve curve1 = {};

    bool HasDisposeAnimation() const { return !disposeAnimationName.IsEmpty(); }
};
BOOST_DESCRIBE_STRUCT(TileObjectViewConfig, (),
    (destroyEffect, destroyEffectElectric, destroyEffectCollected, recolorEffect, destroyAudioEvent, hitAudioEvent, fallWhenDisconnected,
        spawnDestroyEffectWhenFalling, cameraShakeWhenDestroyed, cameraShakeMagnitude, rotateByDirection, disposeAnimationName, disposeDuration,
        hitAnimationName, curve1))

}
