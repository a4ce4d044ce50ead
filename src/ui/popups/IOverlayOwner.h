#pragma once
#include "engine/core/Describe.h"

namespace engine {
class SceneObject;
}

namespace zarn {

// What lies between a screen and everything behind it.
enum class OverlayType {
    // Catches taps, and is not seen.
    Invisible,
    // Catches taps, and darkens what is behind.
    Gray,
    // Taps reach what is behind.
    None,
};
BOOST_DESCRIBE_ENUM(OverlayType, Invisible, Gray, None)

// A screen or tooltip that can have an overlay behind it.
class IOverlayOwner {
public:
    virtual ~IOverlayOwner() = default;

    virtual OverlayType GetOverlayType() const = 0;
    // The player tapped beside it.
    virtual void OnOverlayTapped() = 0;
    // The overlay lies directly behind this object.
    virtual engine::SceneObject& GetForeground() = 0;
};

}
