#include "screens/level/PopupLevelCompleted.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupLevelCompleted> TYPE;

void PopupLevelCompleted::Open(const Properties& properties)
{
    PopupGenericChoice::Open({.title = m_localization->GetString("popup.levelcompleted.title"),
        .message = std::to_string(properties.starRating) + "/3\n" + std::to_string(properties.scoreGained),
        .buttonLabel = m_localization->GetString("generic.button.continue"),
        .onAccepted = properties.onContinue,
        .onClosed = properties.onContinue});
}

}
