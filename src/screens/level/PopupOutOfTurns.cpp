#include "screens/level/PopupOutOfTurns.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupOutOfTurns> TYPE;

void PopupOutOfTurns::Open(const Properties& properties)
{
    constexpr int MORE_TURNS = 5;
    PopupGenericChoice::Open({.title = m_localization->GetString("popup.outofturns.title"),
        .message = std::to_string(properties.goalAchieved) + "/" + std::to_string(properties.goalTarget),
        .buttonLabel = "+" + std::to_string(MORE_TURNS),
        .onAccepted = {*this, [call = properties.onRestartWithMoreTurns] { call(MORE_TURNS, ExtraTurnSource::None); }},
        .onClosed = properties.onFinishLevel});
}

}
