/*
 * Shows one step of the lesson as a popup with arrows and blockers. UpdateView sets them from
 * m_props.state and looks for the target; OnEnterOpened closes the popup again if none was found.
 * While it is open, OnUpdate keeps to the target, and OnPopupOpened moves the lesson on from Menu
 * to Select and from Select to Purchase as the player opens the matching popups. m_hasTarget is
 * shared by these steps and decides in the end whether onClose is called.
 */
#include "screens/tutorials/PopupPinataTutorialForceCollect.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "screens/gifts/PinataOfferButton.h"
#include "screens/gifts/PopupPinata.h"
#include "screens/gifts/PopupPinataOffers.h"
#include "ui/PopupSignals.h"
#include "ui/popups/PopupManager.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupPinataTutorialForceCollect> TYPE;

void PopupPinataTutorialForceCollect::Open(Properties properties)
{
    // The properties must be in place before the popup opens, since UpdateView reads the state and
    // the category from them.
    m_props = std::move(properties);
    Open();
}

void PopupPinataTutorialForceCollect::DebugOpen() { Open({.state = State::Menu}); }

void PopupPinataTutorialForceCollect::OnCreated()
{
    Listen<GameSignals::PopupOpened>([this](const Popup& popup) {
        if (IsOpened())
            OnPopupOpened(popup);
    });
}

void PopupPinataTutorialForceCollect::UpdateView()
{
    PopupGenericTutorial::UpdateView();
    const State state = m_props.state;
    const bool blocksAround = state == State::Select && m_props.forceSelection;
    m_fullBlocker->SetActive(state == State::Menu);
    m_upperBlocker->SetActive(blocksAround);
    m_lowerBlocker->SetActive(blocksAround || state == State::Purchase);
    m_narrowLowerBlocker->SetActive(state == State::Menu);
    m_selectArrow->SetActive(state == State::Select);
    m_purchaseArrow->SetActive(state == State::Purchase);
    m_pinataButtonArrow->SetActive(state == State::Menu);
    // The step in the menu looks up no target and always counts as having one. The other two start
    // from false and must find theirs, or OnEnterOpened closes the popup.
    m_hasTarget = state == State::Menu;
    if (state == State::Select)
        PointAtOffer();
    else if (state == State::Purchase)
        ListenToPrice();
}

void PopupPinataTutorialForceCollect::PointAtOffer()
{
    const std::vector<PinataOfferButton*> offers = m_popupManager->GetPopupRoot().GetAllInChildren<PinataOfferButton>();
    // The first active offer of the category wins. With none, m_hasTarget stays false and no other
    // offer is disabled.
    const auto offer = std::ranges::find_if(offers, [this](const PinataOfferButton* button) {
        return button->GetObject().IsActive() && button->GetOffer().pinata.category == m_props.pinataCategory;
    });
    if (offer == offers.end())
        return;
    m_hasTarget = true;
    m_target = &(*offer)->GetArrowTarget();
    if (m_props.forceSelection)
        DisableOtherOffers(offers);
}

void PopupPinataTutorialForceCollect::DisableOtherOffers(const std::vector<PinataOfferButton*>& offers)
{
    for (const PinataOfferButton* offer : offers) {
        Button& button = offer->GetOfferButton();
        // Buttons that were already disabled are not recorded, so OnDisabled does not enable what
        // somebody else had turned off, and a second pass adds nothing twice.
        if (offer->GetOffer().pinata.category == m_props.pinataCategory || !button.IsInteractable())
            continue;
        button.SetInteractable(false);
        m_disabledOffers.push_back(&button);
    }
}

void PopupPinataTutorialForceCollect::ListenToPrice()
{
    auto* pinata = m_popupManager->GetOpenedPopup<PopupPinata>();
    SceneObject* price = pinata ? pinata->GetObject().FindBelow("PriceButton") : nullptr;
    if (!price)
        return;
    m_hasTarget = true;
    m_target = price->Get<Element>();
    Listen(price->Get<Button>()->GetClicked(), [this] { OnPurchasePinata(); });
}

void PopupPinataTutorialForceCollect::OnUpdate()
{
    // In the menu the opening of PopupPinataOffers ends the step, so there is no target to watch.
    if (m_props.state == State::Menu || !IsOpened())
        return;
    if (m_target && m_target->IsRunning())
        return FollowTarget();
    // The player has gone to another screen, and will come back.
    m_hasTarget = false;
    Close();
}

void PopupPinataTutorialForceCollect::FollowTarget() { m_selectArrow->SetWorldPosition(m_target->GetWorldCenter()); }

void PopupPinataTutorialForceCollect::OnEnterOpened()
{
    if (!m_hasTarget)
        Close();
    else if (m_target)
        FollowTarget();
}

void PopupPinataTutorialForceCollect::OnPopupOpened(const Popup& popup)
{
    if (dynamic_cast<const PopupPinata*>(&popup) && m_props.state == State::Select) {
        Close();
        // Without forcePurchase the lesson ends here, with the offer's popup open.
        if (m_props.forcePurchase)
            GoOn(State::Purchase);
    } else if (dynamic_cast<const PopupPinataOffers*>(&popup) && m_props.state == State::Menu) {
        Close();
        GoOn(State::Select);
    }
}

void PopupPinataTutorialForceCollect::GoOn(State state)
{
    // Only the state and the category travel on. The other properties take their defaults: both
    // force flags are true and onClose is empty.
    m_popupManager->GetPopup<PopupPinataTutorialForceCollect>().Open({.state = state, .pinataCategory = m_props.pinataCategory});
}

void PopupPinataTutorialForceCollect::OnExitClosing()
{
    PopupGenericTutorial::OnExitClosing();
    // OnUpdate clears the flag before it closes a popup whose target is gone, so that this does
    // not count as a lesson given.
    if (m_hasTarget)
        m_props.onClose();
}

void PopupPinataTutorialForceCollect::OnDisabled()
{
    // The list is emptied before the loop, so a second call changes nothing. Offers that no longer
    // exist are skipped.
    for (const Ref<Button>& offer : std::exchange(m_disabledOffers, {}))
        if (offer)
            offer->SetInteractable(true);
}

}
