#include "level/GameInstaller.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/SceneServices.h"
#include "gridview/GridView.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/powerups/PowerUpHandler.h"
#include "presentation/BackgroundScroller.h"
#include "presentation/GameCamera.h"
#include "presentation/ScreenBounds.h"
#include "presentation/crew/CatapultView.h"
#include "presentation/effects/GameViewEffectFactory.h"
#include "presentation/effects/GameViewEffects.h"
#include "presentation/effects/GridHighlighting.h"
#include "presentation/hud/GameHud.h"

using namespace engine;

namespace zarn {

static const ComponentType<GameInstaller> TYPE;

void GameInstaller::Inject(Container&)
{
    Container& services = GetObject().Add<SceneServices>(GetObject()).GetContainer();
    Compose(services);
    services.Connect();
}

void GameInstaller::Compose(Container& services)
{
    services.Add<Variables>(m_variables);
    OfferFromScene<LevelManager>(services);
    OfferFromScene<GridView>(services);
    OfferFromScene<GridInput>(services);
    OfferFromScene<GameHud>(services);
    services.Add<GridHighlighting>();
    services.Add<PowerUpHandler>(GetRuntime());
    OfferFromScene<CatapultView>(services);
    OfferFromScene<BackgroundScroller>(services);
    OfferFromScene<GameViewEffects>(services);
    OfferFromScene<GameCamera>(services);
    OfferFromScene<ScreenBounds>(services);
    OfferFromScene<GameViewEffectFactory>(services);
}

template <class T> void GameInstaller::OfferFromScene(Container& services)
{
    if (T* found = GetObject().GetInChildren<T>())
        services.Offer(*found);
}

}
