/*
 * Turns the special offer popup into one for character tokens. UpdateView finds the tokens in the
 * product and keeps them in m_characterItem, on which all later steps rely. A purchase starts in
 * OnBeginPurchase, which notes the character's state, claims the matching bundle in
 * PurchaseSuccessful and goes on to ShowPurchase. From there the success popup opens, this popup
 * closes after it, and the player ends up in the reward scene or the collection.
 */
#include "screens/shop/PopupCharacterOffer.h"
#include "engine/core/Log.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/AssetUtility.h"
#include "foundation/definitions/IconConfig.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/shop/ShopConfig.h"
#include "screens/shop/CardOfferConfig.h"
#include "screens/shop/PopupPurchaseSuccess.h"
#include "screens/shop/ProductPicture.h"
#include "screens/shop/SpecialOfferBackground.h"
#include "screens/shop/SpecialOffersNavigation.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/bundles/AssetBundleManager.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/ReceivableItemElement.h"
#include "ui/widgets/ValueToText.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupCharacterOffer> TYPE;

namespace {

void ShowCollection(PopupManager& popupManager) { popupManager.GetMapMenuBar().OpenCharactersMenu(); }

}

void PopupCharacterOffer::Inject(Container& container)
{
    PopupSpecialOffer::Inject(container);
    container.Get(m_assetBundleManager, m_cardOffers, m_characterDatabase, m_icons);
}

void PopupCharacterOffer::DebugOpen()
{
    OpenExample({.offerType = OfferType::CharacterToken, .iapID = "offer_friend_quenna", .backgroundId = "tree-village-night"});
}

void PopupCharacterOffer::UpdateView()
{
    // The base class calls ShowOtherItems on the way, so the right anchor is already active when
    // the cards are made below.
    PopupSpecialOffer::UpdateView();
    const auto tokens = std::ranges::find(m_product->bundleItems, ItemType::CharacterTokens, &BundleItem::type);
    if (tokens == m_product->bundleItems.end())
        return LogError("Offer did not contain any character tokens");
    // A copy, because it is needed again when the purchase begins, when the bundle is looked up
    // and after this popup has closed.
    m_characterItem = *tokens;
    if (const IconConfig::IconMapping* icon = m_icons->FindIcon(tokens->type, tokens->id))
        m_tokenIcon->SetPicture(icon->sprite);
    const CharacterType type = CharacterTypeMethods::GetCharacterType(tokens->id);
    // Both anchors get a card, and the one that is active decides which card is seen.
    for (const Ref<SceneObject>& anchor : {m_singleOfferAnchor, m_multiOfferAnchor})
        m_cardOffers->InstantiateCard(type, *anchor);
    if (const CharacterConfig* character = m_characterDatabase->FindByType(type))
        ShowCharacter(*character);
}

void PopupCharacterOffer::ShowOtherItems(const std::vector<BundleItem>& items)
{
    PopupSpecialOffer::ShowOtherItems(items);
    // The items come without the tokens. An offer of tokens alone therefore uses the single
    // anchor, and one of tokens and coins the other.
    m_singleOfferAnchor->SetActive(items.empty());
    m_multiOfferAnchor->SetActive(!items.empty());
}

void PopupCharacterOffer::ShowCharacter(const CharacterConfig& character)
{
    // The still picture goes up first and remains if the bundles are not ready or the character's
    // bundle does not arrive.
    m_characterImage->SetPicture(character.GetCollectionDetailImage());
    if (!m_assetBundleManager->IsInitialized() || m_assetBundleManager->RequiresDownload())
        return;
    // The character is held by reference until the bundle arrives, so its config has to live that
    // long.
    const auto show = [this, &character](const AssetBundle* bundle) {
        if (!bundle)
            return;
        m_characterImage->GetObject().SetActive(false);
        m_templates->Create(AssetUtility::GetTemplate(character.GetUITemplatePath()), *m_animationRoot);
        m_assetBundleManager->UnloadBundle(bundle);
    };
    m_assetBundleManager->GetBundle(AssetUtility::GetBundleName(character.GetUITemplatePath()), {*this, show});
}

void PopupCharacterOffer::OnBeginPurchase()
{
    // This has to happen before the purchase, since ShowPurchase compares the level from here with
    // the one afterwards.
    m_stateBefore = PopupRewardScene::GetCharacterState(*m_characterDatabase, m_characterItem.id);
    PopupSpecialOffer::OnBeginPurchase();
}

// The first unclaimed bundle from a store purchase that has an item with the tokens' id. Only the
// id is compared, not the item's type.
const ItemBundle* PopupCharacterOffer::FindBundle() const
{
    for (const auto& [id, bundle] : m_inventory->GetUnclaimedBundles())
        if (bundle.source == ItemBundleSource::IAP && std::ranges::count(bundle.items, m_characterItem.id, &BundleItem::id))
            return &bundle;
    return nullptr;
}

void PopupCharacterOffer::PurchaseSuccessful(const ShopProduct& product)
{
    // A login on the way has claimed it already, and after a lost answer it comes with the next one.
    if (const ItemBundle* bundle = FindBundle())
        m_inventory->Claim(std::string(bundle->id));
    else
        LogWarning("Unclaimed bundle " + product.productId + " not found");
    GameServerConnection& server = m_networkManager->GetConnection();
    // The claim goes out with the queue, and the purchase is shown from the callback. The product
    // is copied into it, as the callback may run after this method has returned.
    server.SendOperationQueueToServer(server.WaitBriefly({*this, [this, product] { ShowPurchase(product); }}));
}

void PopupCharacterOffer::ShowPurchase(const ShopProduct& product)
{
    m_analytics->ItemGainsFromShopProduct(product);
    m_cover.Hide();
    Dispatch<GameSignals::InventorySync>();
    // Runs when this popup closes, so it holds copies of all it needs and does not touch the popup
    // itself.
    const auto showCharacter = [popupManager = m_popupManager, characters = m_characterDatabase, item = m_characterItem, before = m_stateBefore] {
        const PopupRewardScene::CharacterState after = PopupRewardScene::GetCharacterState(*characters, item.id);
        // Only a higher level is worth the scene. From level 2 to 3 it opens, while tokens that
        // leave the character at level 2 lead straight to the collection.
        if (after.level <= before.level)
            return ShowCollection(*popupManager);
        auto& scene = popupManager->GetPopup<PopupRewardScene>();
        scene.SetClaimScreen(false);
        scene.SubscribeOnExitClosing({*popupManager, [popupManager] { ShowCollection(*popupManager); }});
        scene.OpenCharacterScene(item, before, after);
    };
    auto& success = m_popupManager->GetPopup<PopupPurchaseSuccess>();
    success.Open(product);
    // The order is success popup, then this popup, then the character. The last callback is given
    // the popup manager instead of this popup, which is closing by then.
    success.SubscribeOnExitClosing({*this, [this, showCharacter] { Close({*m_popupManager, showCharacter}); }});
}

}
