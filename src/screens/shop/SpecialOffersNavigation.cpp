/*
 * Leads from one active offer to its neighbours, round in a circle. Init takes a snapshot of the
 * active offers and finds the popup's own among them, so the popup must have its offer by then. A
 * drag closes that popup and passes the opening of the next one along.
 */
#include "screens/shop/SpecialOffersNavigation.h"
#include "engine/scene/ComponentType.h"
#include "meta/offers/TargetedOfferManager.h"
#include "screens/shop/PopupSpecialOffer.h"
#include "ui/popups/PopupManager.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<SpecialOffersNavigation> TYPE;

void SpecialOffersNavigation::Inject(Container& container) { container.Get(m_popupManager, m_offerManager, m_templates); }

void SpecialOffersNavigation::Init(PopupSpecialOffer& rootPopup)
{
    m_rootPopup = &rootPopup;
    m_offers = m_offerManager->GetActiveOffers();
    const int count = static_cast<int>(m_offers.size());
    // Found by pointer: it must be the very same offer object, not an equal one.
    const auto current = std::ranges::find(m_offers, rootPopup.GetCurrentOffer());
    m_currentIndex = current == m_offers.end() ? -1 : static_cast<int>(current - m_offers.begin());
    m_dots->SetActive(count > 1);
    for (int i = 0; i < count; i++)
        m_templates->Create(i == m_currentIndex ? m_activeDot : m_dot, *m_dots);
}

void SpecialOffersNavigation::HandleDrag(float deltaX)
{
    if (m_hasTurned || std::abs(deltaX) < m_dragThreshold || !m_rootPopup->IsResponsive())
        return;
    m_hasTurned = true;
    // With a threshold of 10, a step of 9 does nothing, 12 goes back and -12 goes forward.
    if (deltaX > 0)
        OpenPrevious();
    else
        OpenNext();
}

void SpecialOffersNavigation::OpenNext()
{
    m_rootPopup->SetCloseAnimationSequence(m_closeLeft);
    OpenOther((m_currentIndex + 1) % static_cast<int>(m_offers.size()), m_openRight);
}

void SpecialOffersNavigation::OpenPrevious()
{
    m_rootPopup->SetCloseAnimationSequence(m_closeRight);
    // From index 0 this wraps to the last offer. An index of -1 leads there too, while OpenNext
    // turns it into 0.
    OpenOther(m_currentIndex > 0 ? m_currentIndex - 1 : static_cast<int>(m_offers.size()) - 1, m_openLeft);
}

void SpecialOffersNavigation::OpenOther(int offerIndex, const std::shared_ptr<const UIAnimSequence>& openSequence)
{
    // Captures copies and not this, because the navigation may be gone with its popup by the time
    // this runs.
    const auto open = [popupManager = m_popupManager, offer = m_offers[static_cast<std::size_t>(offerIndex)], openSequence] {
        PopupSpecialOffer& other = PopupSpecialOffer::GetPopup(*popupManager, *offer);
        other.SetOpenAnimationSequence(openSequence);
        other.Open({.offer = offer, .originScreen = "offer"});
    };
    m_rootPopup->Close({*m_popupManager, open});
}

}
