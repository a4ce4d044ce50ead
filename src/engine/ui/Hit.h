#pragma once
#include "engine/draw/View.h"
#include "engine/ui/TouchTarget.h"

namespace engine {

// What lies uppermost under a finger.
struct Hit {
    TouchTarget* target = nullptr;
    // The one that shows it.
    CameraKind camera = CameraKind::Interface;

    static Hit Find(const SceneObject& root, const View& view, Vec2 screen);

    // Whether it is this target, or something below that.
    bool IsOn(const TouchTarget& other) const;
    // Whether a group around it lets nothing have an effect.
    bool IsCaught() const;
};

}
