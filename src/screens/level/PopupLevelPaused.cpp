#include "screens/level/PopupLevelPaused.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupLevelPaused> TYPE;

void PopupLevelPaused::Open(const Properties&, Callback<> onQuit, Callback<> onContinue)
{
    PopupGenericChoice::Open({.title = m_localization->GetString("popup.levelpaused.title"),
        .buttonLabel = m_localization->GetString("popup.levelpaused.quit"),
        .onAccepted = std::move(onQuit),
        .onClosed = std::move(onContinue),
        .deviceBackButtonTriggersCancel = true});
}

}
