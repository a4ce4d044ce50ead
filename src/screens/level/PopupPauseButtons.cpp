#include "screens/level/PopupPauseButtons.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupPauseButtons> TYPE;

void PopupPauseButtons::Open(const Properties& properties)
{
    PopupGenericChoice::Open({.buttonLabel = m_localization->GetString("popup.pause.quit"),
        .onAccepted = properties.onQuit,
        .onClosed = properties.onContinue,
        .deviceBackButtonTriggersCancel = true});
}

}
