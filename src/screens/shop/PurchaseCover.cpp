/*
 * Opens the loading popup for a purchase and closes it afterwards; the reference kept in between
 * also serves as the answer of IsShown.
 */
#include "screens/shop/PurchaseCover.h"
#include "services/ILocalization.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/dialogs/PopupLoading.h"
#include "ui/popups/PopupManager.h"

namespace zarn {

void PurchaseCover::Show(PopupManager& popupManager)
{
    m_loading = &popupManager.GetPopup<PopupLoading>();
    m_loading->Open();
}

void PurchaseCover::Hide()
{
    if (m_loading)
        m_loading->Close();
    // Emptied so that IsShown turns false and a second Hide does nothing.
    m_loading = {};
}

void PurchaseCover::HideAfterFailure(PopupManager& popupManager, const ILocalization& localization)
{
    Hide();
    popupManager.GetPopup<PopupGenericMessage>().Open(
        {.title = localization.GetString("popup.purchasefailed.title"), .message = localization.GetString("popup.purchasefailed.message")});
}

}
