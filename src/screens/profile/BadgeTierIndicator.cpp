/*
 * Turns a tier's state into two switches: a cover for upcoming tiers, a highlight for the current
 * one, and neither for completed tiers.
 */
#include "screens/profile/BadgeTierIndicator.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<BadgeTierIndicator> TYPE;

void BadgeTierIndicator::Initialize(BadgeTierState state, engine::Callback<> onTappedAction)
{
    m_state = state;
    m_onTappedAction = std::move(onTappedAction);
    m_lockedOverlay->SetActive(state == BadgeTierState::Upcoming);
    m_currentTierHighlight->SetActive(state == BadgeTierState::Current);
}

}
