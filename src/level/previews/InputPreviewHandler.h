/*
 * Keeps the active flag of a preview and clears its effects when it is switched off.
 */
#pragma once
#include "level/previews/IInputPreviewHandler.h"

namespace zarn {

// What all previews have in common.
class InputPreviewHandler : public IInputPreviewHandler {
public:
    bool IsActive() const override { return m_isActive; }
    void SetActive(bool active) override
    {
        if (m_isActive && !active)
            HideAllPreviewEffects();
        m_isActive = active;
    }

private:
    // Starts true, so a first SetActive(false) also hides.
    bool m_isActive = true;
};

}
