#pragma once

namespace zarn {

// Shows the aiming player something of what the shot would do.
class IInputPreviewHandler {
public:
    virtual ~IInputPreviewHandler() = default;

    virtual bool IsActive() const = 0;
    // What it shows goes when it stops.
    virtual void SetActive(bool active) = 0;
    virtual void UpdateShotPreview() = 0;
    virtual void HideAllPreviewEffects() = 0;
};

}
