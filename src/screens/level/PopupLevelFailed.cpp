#include "screens/level/PopupLevelFailed.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "services/ILocalization.h"
#include "services/IScenes.h"
#include "services/levels/GameManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupLevelFailed> TYPE;

void PopupLevelFailed::Open(Callback<> onClose)
{
    PopupGenericChoice::Open({.title = m_localization->GetString("popup.levelfailed.title"),
        .message = m_localization->GetString("popup.levelfailed.message"),
        .buttonLabel = m_localization->GetString("generic.button.retry"),
        .onAccepted = {*this,
            [this] {
                m_gameManager->HandleLevelStart();
                m_scenes->GoToLevel();
            }},
        .onClosed = std::move(onClose)});
}

void PopupLevelFailed::Inject(Container& container)
{
    PopupGenericChoice::Inject(container);
    m_gameManager = &container.Get<GameManager>();
    m_scenes = &container.Get<IScenes>();
}

}
