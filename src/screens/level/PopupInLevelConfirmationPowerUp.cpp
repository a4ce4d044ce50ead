/*
 * Keeps two callbacks and hands one of them to Close(), depending on whether the player cancels or
 * confirms.
 */
#include "screens/level/PopupInLevelConfirmationPowerUp.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<PopupInLevelConfirmationPowerUp> TYPE;

void PopupInLevelConfirmationPowerUp::Open(engine::Callback<> onCancel, engine::Callback<> onConfirm)
{
    // Stored before opening, so that an answer finds the callbacks of this call.
    m_onCancel = std::move(onCancel);
    m_onConfirm = std::move(onConfirm);
    Open();
}

void PopupInLevelConfirmationPowerUp::Cancel()
{
    // Without this check, a press on a popup that is not open would pass on an answer.
    if (!IsOpened())
        return;
    Close(m_onCancel);
    PlaySound("sfx/ui/ui_back");
}

void PopupInLevelConfirmationPowerUp::Confirm()
{
    if (!IsOpened())
        return;
    Close(m_onConfirm);
    PlaySound("sfx/ui/ui_select");
}

}
