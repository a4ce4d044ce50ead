/*
 * Shows a newly won badge and, on closing, hands its view over to the callback in m_props, along
 * with the point of the profile entry to which it is to go.
 */
#include "screens/tutorials/PopupBadgeUnlockTutorial.h"
#include "meta/badges/BadgeManager.h"
#include "screens/profile/BadgeItemView.h"
#include "ui/bars/PlayerProfileEntryPoint.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupBadgeUnlockTutorial> TYPE;

void PopupBadgeUnlockTutorial::DebugOpen()
{
    const std::vector<const Badge*> badges = m_badgeManager->GetConfig().GetAllBadges();
    // Nobody waits for the badge here, so the callback simply destroys it.
    Open({.badgeViewData = {.badge = m_badgeManager->GetConfig().FindBadge(badges.front()->type), .unlocked = true},
        .onBadgeItemDetached = {*m_popupManager, [](SceneObject& item, Vec2) { item.Destroy(); }}});
}

void PopupBadgeUnlockTutorial::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_badgeManager);
}

void PopupBadgeUnlockTutorial::UpdateView()
{
    // A reference, so that a state created below is also kept in m_props.
    BadgeViewData& shown = m_props.badgeViewData;
    // A new configuration may have come without it.
    m_badge->GetObject().SetActive(shown.badge != nullptr);
    if (!shown.badge)
        return;
    // Nobody has counted anything for it yet.
    if (!shown.badgeState)
        shown.badgeState = m_badgeManager->GetOrCreateBadgeState(shown.badge->type);
    m_badge->Initialize(shown);
}

BadgeItemView& PopupBadgeUnlockTutorial::DetachBadgeItemView()
{
    // It moves up to the popup's own parent and keeps its place on the screen.
    m_badge->GetObject().SetParentKeepingWorld(*GetObject().GetParent());
    return *m_badge;
}

void PopupBadgeUnlockTutorial::OnExitClosing()
{
    // The badge is detached before the base class goes on with closing, while it is still in
    // place.
    m_props.onBadgeItemDetached(
        DetachBadgeItemView().GetObject(), m_popupManager->GetStatusBar().GetProfileEntryPoint().GetParticlesAttractionPoint());
    Popup::OnExitClosing();
}

}
