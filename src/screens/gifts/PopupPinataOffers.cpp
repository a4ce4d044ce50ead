/*
 * Builds the piñata menu: one button per configured offer, made in OnCreated and kept in
 * m_offerButtons for the refreshes. Refresh brings the whole menu up to date, while the
 * FreeGachaStateUpdated signal only touches the offers that can be free. A tap leads to
 * PopupPinata or PopupPinataInfo, and Refresh runs again when PopupPinata closes.
 */
#include "screens/gifts/PopupPinataOffers.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "foundation/AssetUtility.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/gacha/GachaManager.h"
#include "screens/gifts/PinataOfferButton.h"
#include "screens/gifts/PinataOfferDecorators.h"
#include "screens/gifts/PopupPinata.h"
#include "screens/gifts/PopupPinataInfo.h"
#include "services/ILocalization.h"
#include "services/ServiceSignals.h"
#include "services/bundles/AssetBundleDownloader.h"
#include "services/bundles/AssetBundleManager.h"
#include "ui/bars/StarPinataProgressBar.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/PopupManager.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupPinataOffers> TYPE;

void PopupPinataOffers::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_templates, m_gachaManager, m_assetBundleManager, m_assetBundleDownloader, m_characterDatabase);
}

void PopupPinataOffers::OnCreated()
{
    for (const PinataOffer& offer : m_gachaManager->GetConfig().GetData().pinataMenuOffers) {
        const bool isPremium = offer.pinata.category == LootTableCategory::Premium;
        auto& button = m_templates->Create<PinataOfferButton>(isPremium ? m_premiumButton : m_basicButton, *m_offersContainer);
        button.Setup(offer);
        // The offer is copied into each listener, because a tap comes long after the loop's
        // reference is gone.
        Listen(button.GetOfferButton().GetClicked(), [this, offer] { OpenPinataOffer(offer); });
        Listen(button.GetInfoButton().GetClicked(), [this, offer] { OpenPinataInfo(offer); });
        m_offerButtons.push_back(&button);
    }
    Listen<GameSignals::FreeGachaStateUpdated>([this] { RefreshFreeGacha(); });
}

// RefreshPrice must come before the steps that override it: RefreshLock hides the price of a
// locked premium piñata, and RefreshFreeGacha puts the free label in its place.
void PopupPinataOffers::Refresh()
{
    for (PinataOfferButton* button : m_offerButtons) {
        button->RefreshPrice();
        button->RefreshTokensProgress();
        if (button->GetOffer().pinata.category == LootTableCategory::Premium)
            RefreshLock(*button);
    }
    RefreshFreeGacha();
    m_starPinataBar->Setup();
    m_starPinataBar->RefreshBarProgress(m_starPinataBar->GetObject().GetWorldPosition());
}

void PopupPinataOffers::RefreshLock(PinataOfferButton& button) const
{
    int unlockLevel = 0;
    const bool isUnlocked = m_gachaManager->GetPremiumPinataUnlocked(unlockLevel);
    button.GetOfferButton().SetInteractable(isUnlocked);
    if (isUnlocked)
        return button.GetOfferLockedDecorator()->Unlock();
    button.HidePrice();
    button.GetOfferLockedDecorator()->AttachLock(unlockLevel, *m_localization);
}

void PopupPinataOffers::RefreshFreeGacha()
{
    for (PinataOfferButton* button : m_offerButtons) {
        if (!button->GetOffer().freeGacha)
            continue;
        FreePinataOfferDecorator* decorator = button->GetFreeOfferDecorator();
        if (!decorator) {
            LogError("Free offer decorator not attached to button " + button->GetObject().GetName());
        } else if (m_gachaManager->HasFreeGacha()) {
            decorator->SetGetForFreeMode();
            button->SetPriceTagText(m_localization->GetString("generic.free"));
        } else {
            decorator->EnableFreeGachaTimer(m_gachaManager->GetFreeGachaTime());
            // The price is put back here as well, because the signal calls this method without
            // Refresh.
            button->RefreshPrice();
        }
    }
}

// Coins come first, so that no download is offered for a basic piñata that is not affordable.
// After the download the method runs again from the top, and so checks both conditions anew.
void PopupPinataOffers::OpenPinataOffer(const PinataOffer& offer)
{
    if (offer.pinata.category == LootTableCategory::Basic && !m_gachaManager->GetAffordableBasicGachaAvailable())
        return m_popupManager->GetPopup<PopupGenericMessage>().Open(
            {.title = m_localization->GetString("popup.outofcoins.title"), .message = m_localization->GetString("popup.outofcoins.message")});
    if (NeedsDownload(offer.pinata))
        return m_assetBundleManager->OpenAssetDownloadPopup({*this, [this, offer] { OpenPinataOffer(offer); }});
    auto& pinata = m_popupManager->GetPopup<PopupPinata>();
    // Opening a piñata can change the tokens and the free offer, so the menu is refreshed on the
    // way back.
    pinata.SubscribeOnExitClosing({*this, [this] { Refresh(); }});
    pinata.Open(offer);
    PlaySound("sfx/ui/ui_select");
}

// One character is enough: if a table has three and only the last has its bundle at that location,
// the download comes first. Without a table, or when the manager requires no download, the piñata
// opens directly. Characters unknown to the database do not count.
bool PopupPinataOffers::NeedsDownload(const Pinata& pinata) const
{
    const std::shared_ptr<const GachaLootTable> table = m_gachaManager->GetLootTable(pinata.category);
    if (!table || !m_assetBundleManager->RequiresDownload())
        return false;
    return std::ranges::any_of(table->GetPossibleCharacters(), [this](CharacterType type) {
        const CharacterConfig* character = m_characterDatabase->FindByType(type);
        return character
            && m_assetBundleDownloader->GetConfigs().CheckLocation(
                AssetUtility::GetBundleName(character->GetUITemplatePath()), AssetBundleConfigs::Location::Orvel);
    });
}

void PopupPinataOffers::OpenPinataInfo(const PinataOffer& offer)
{
    // Whether it is free is asked at the tap and not when the button is made, since the free one
    // may have been used in between.
    m_popupManager->GetPopup<PopupPinataInfo>().Open({.offer = offer.pinata, .isFree = offer.freeGacha && m_gachaManager->HasFreeGacha()});
}

}
