/*
 * Declares the special offer popup for characters, which replaces single steps of its base class
 * and leaves the rest of the course to it. Two fields carry data from step to step: UpdateView
 * fills m_characterItem, OnBeginPurchase uses it to fill m_stateBefore, and ShowPurchase needs
 * both.
 */
#pragma once
#include "meta/offers/BundleItem.h"
#include "screens/gifts/PopupRewardScene.h"
#include "screens/shop/PopupSpecialOffer.h"

namespace engine {
class Image;
}

namespace zarn {

class AssetBundleManager;
class CardOfferConfig;
class CharacterConfig;
class CharacterDatabase;
class IconConfig;
struct ItemBundle;

// Sells tokens of a character, who is there in person. Afterwards the player sees what has become of the character.
class PopupCharacterOffer : public PopupSpecialOffer {
public:
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    // The base class shows the amount of this type in the main place and leaves the other types to
    // ShowOtherItems.
    ItemType GetMainItem() const override { return ItemType::CharacterTokens; }
    void ShowOtherItems(const std::vector<BundleItem>& items) override;
    void OnBeginPurchase() override;
    void PurchaseSuccessful(const ShopProduct& product) override;

    void ShowCharacter(const CharacterConfig& character);
    // Null when no bundle waits to be claimed, which PurchaseSuccessful takes as a normal case.
    const ItemBundle* FindBundle() const;
    void ShowPurchase(const ShopProduct& product);

    // After ShowOtherItems exactly one of the two anchors is active.
    engine::Ref<engine::SceneObject> m_singleOfferAnchor;
    engine::Ref<engine::SceneObject> m_multiOfferAnchor;
    engine::Ref<engine::Image> m_tokenIcon;
    engine::Ref<engine::Image> m_characterImage;
    engine::Ref<engine::SceneObject> m_animationRoot;
    BOOST_DESCRIBE_CLASS(
        PopupCharacterOffer, (PopupSpecialOffer), (), (), (m_singleOfferAnchor, m_multiOfferAnchor, m_tokenIcon, m_characterImage, m_animationRoot))

    AssetBundleManager* m_assetBundleManager = nullptr;
    const CardOfferConfig* m_cardOffers = nullptr;
    const IconConfig* m_icons = nullptr;
    CharacterDatabase* m_characterDatabase = nullptr;
    // The tokens that are for sale.
    BundleItem m_characterItem;
    PopupRewardScene::CharacterState m_stateBefore;
};

}
