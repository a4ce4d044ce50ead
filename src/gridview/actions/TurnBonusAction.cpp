#include "gridview/actions/TurnBonusAction.h"
#include "gridview/GridView.h"
#include "gridview/IGridEffects.h"
#include "gridview/TileObjectView.h"

namespace zarn {

// The animation tells its end. Should it be cut short, the turn goes on all the same.
static constexpr float LONGEST_ANIMATION = 4;

TurnBonusAction::TurnBonusAction(int amount)
    : GridObjectAction(nullptr)
    , m_amount(amount)
{
}

void TurnBonusAction::OnStart()
{
    if (IGridEffects* effects = GetGridView().FindEffects())
        effects->ExtraTurnsAnimation(m_amount, {*this, [this] { Complete(); }});
    else
        Complete();
}

void TurnBonusAction::Update(float seconds)
{
    m_elapsed += seconds;
    if (m_elapsed >= LONGEST_ANIMATION)
        Complete();
}

}
