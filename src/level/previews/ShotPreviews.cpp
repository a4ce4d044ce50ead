/*
 * Passes updates and hiding on to the active handlers, and swaps the shot previews for the
 * hammer's.
 */
#include "level/previews/ShotPreviews.h"
#include "level/previews/AimLinePreviewHandler.h"
#include "level/previews/DamagePreviewHandler.h"
#include "level/previews/GameHudFadingHandler.h"
#include "level/previews/HammerPreviewHandler.h"

namespace zarn {

// All four handlers must have been added before, as GetPreviewHandler returns null for a missing
// one.
void ShotPreviews::SetShotPreviewsActive(bool active)
{
    GetPreviewHandler<GameHudFadingHandler>()->SetActive(active);
    GetPreviewHandler<DamagePreviewHandler>()->SetActive(active);
    GetPreviewHandler<AimLinePreviewHandler>()->SetActive(active);
    GetPreviewHandler<HammerPreviewHandler>()->SetActive(!active);
}

void ShotPreviews::UpdateShotPreview()
{
    for (const std::unique_ptr<IInputPreviewHandler>& handler : m_handlers)
        if (handler->IsActive())
            handler->UpdateShotPreview();
}

void ShotPreviews::HideAllPreviewEffects()
{
    // Inactive handlers can be skipped, since they hid their effects when they were switched off.
    for (const std::unique_ptr<IInputPreviewHandler>& handler : m_handlers)
        if (handler->IsActive())
            handler->HideAllPreviewEffects();
}

}
