/*
 * Shows the borders and the two bars when the map starts and hides them when it is disabled, both
 * through the PopupManager that Inject has to fetch first.
 */
#include "screens/map/MapScene.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<MapScene> TYPE;

void MapScene::Inject(Container& container) { m_popupManager = &container.Get<PopupManager>(); }

void MapScene::OnStarted()
{
    m_popupManager->SetBordersVisible(true);
    m_popupManager->InitializeAndShowStatusBarAndMapMenuBar();
}

void MapScene::OnDisabled()
{
    // At the end of the game it may be gone already.
    if (!m_popupManager)
        return;
    m_popupManager->SetBordersVisible(false);
    m_popupManager->HideStatusBarAndMapMenuBar();
}

}
