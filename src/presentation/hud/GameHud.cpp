/*
 * Slides the two halves of the display out and in, and tells where gained things fly. OnCreated
 * makes the two sliding elements, so the methods that hide and show may be called only after it;
 * they hand their callbacks on. The score goes back to 0 whenever the state is reset.
 */
#include "presentation/hud/GameHud.h"
#include "engine/draw/View.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "foundation/signals/AnimatedlyGainableType.h"
#include "presentation/hud/BoosterChargeBar.h"
#include "presentation/hud/LevelStarBar.h"
#include "ui/effects/CounterValueAnimator.h"

using namespace engine;

namespace zarn {

static const ComponentType<GameHud> TYPE;

namespace {

// Far enough to leave every screen, in world units.
constexpr float WAY_OUT = 5;

}

void GameHud::OnCreated()
{
    // The opposite signs send the upper half up and the lower half down, 5 units each.
    m_topHudElement.emplace(*this, *m_topHud, Vec2{0, WAY_OUT});
    m_bottomHudElement.emplace(*this, *m_bottomHud, Vec2{0, -WAY_OUT});
}

void GameHud::ResetToInitialState(const GameStateObject&) { m_scoreCounter->SetValueImmediately(0); }

// These four dereference an optional without asking, which is undefined while it is empty.
void GameHud::HideBottomHud(Callback<> onDone) { m_bottomHudElement->Hide(std::move(onDone)); }
void GameHud::ShowBottomHud(Callback<> onDone) { m_bottomHudElement->Show(std::move(onDone)); }
void GameHud::HideTopHud(Callback<> onDone) { m_topHudElement->Hide(std::move(onDone)); }
void GameHud::ShowTopHud(Callback<> onDone) { m_topHudElement->Show(std::move(onDone)); }

Vec2 GameHud::GetFlyTarget(AnimatedlyGainableType type) const
{
    if (type == AnimatedlyGainableType::TirloBooster)
        return m_leftChargeBar->GetObject().GetWorldPosition();
    if (type == AnimatedlyGainableType::GrobBooster)
        return m_rightChargeBar->GetObject().GetWorldPosition();
    // Takes in whatever is neither booster, the same split by which GameFxPools picks its white
    // effects.
    return m_goalBar->GetWorldPosition();
}

}
