/*
 * Fills the container of a level's scene with the services that its classes ask for. Most stand in
 * the scene and are offered from there, while the variables, the highlighting and the power-up
 * handler are added directly.
 */
#include "level/GameInstaller.h"
#include "engine/scene/ComponentType.h"
#include "gridview/GridView.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/effects/GameViewEffectFactory.h"
#include "level/effects/GameViewEffects.h"
#include "level/effects/GridHighlighting.h"
#include "level/hud/GameHud.h"
#include "level/powerups/PowerUpHandler.h"
#include "presentation/BackgroundScroller.h"
#include "presentation/GameCamera.h"
#include "presentation/ScreenBounds.h"
#include "presentation/crew/CatapultView.h"

using namespace engine;

namespace zarn {

static const ComponentType<GameInstaller> TYPE;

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
    // The same effects object is also offered as IGridEffects, so whoever asks for the interface
    // shares it. In a scene without these effects, the interface is not offered either.
    if (auto* effects = services.Find<GameViewEffects>())
        services.Offer<IGridEffects>(*effects);
    OfferFromScene<GameCamera>(services);
    OfferFromScene<ScreenBounds>(services);
    OfferFromScene<GameViewEffectFactory>(services);
}

}
