#include "screens/map/MapScene.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "screens/map/PopupMainHub.h"
#include "services/ServiceSignals.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<MapScene> TYPE;

void MapScene::Inject(Container& container) { m_popupManager = &container.Get<PopupManager>(); }

void MapScene::OnStarted()
{
    Listen<GameSignals::CharacterSelectionStarted>([this] { CloseHub(); });
    Listen<GameSignals::CharacterSelectionCancelled>([this] { OpenHub(PopupMainHub::Direction::BackFromOtherMenu); });
    m_popupManager->InitializeAndShowStatusBarAndMapMenuBar();
    OpenHub(PopupMainHub::Direction::BackFromLevel);
}

void MapScene::OnDisabled()
{
    // At the end of the game it may be gone already.
    if (!m_popupManager)
        return;
    CloseHub();
    m_popupManager->HideStatusBarAndMapMenuBar();
}

void MapScene::OpenHub(PopupMainHub::Direction direction) { m_popupManager->GetPopup<PopupMainHub>().Open({.direction = direction}); }

void MapScene::CloseHub()
{
    if (auto* hub = m_popupManager->GetOpenedPopup<PopupMainHub>())
        hub->Close();
}

}
