#include "screens/level/PopupInLevelConfirmationPowerUp.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "services/ILocalization.h"

namespace zarn {

static const engine::ComponentType<PopupInLevelConfirmationPowerUp> TYPE;

void PopupInLevelConfirmationPowerUp::Open(engine::Callback<> onCancel, engine::Callback<> onConfirm)
{
    PopupGenericChoice::Open({.title = m_localization->GetString("popup.confirmpowerup.title"),
        .buttonLabel = m_localization->GetString("popup.confirmpowerup.button"),
        .onAccepted = std::move(onConfirm),
        .onClosed = std::move(onCancel)});
}

}
