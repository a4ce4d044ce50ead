/*
 * Lays out what a bought product contains. Places prepared in m_fixedElements light up for the
 * items they match, while character tokens get an element made for them, with a small card inside.
 * An item that fits neither way gets no element.
 */
#include "screens/shop/PopupPurchaseSuccess.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "meta/shop/ShopManager.h"
#include "screens/shop/CardOfferConfig.h"
#include "screens/shop/ProductPicture.h"
#include "ui/widgets/ReceivableItemElement.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupPurchaseSuccess> TYPE;

void PopupPurchaseSuccess::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_cardOffers, m_shopManager, m_templates);
}

void PopupPurchaseSuccess::DebugOpen() { Open(*m_shopManager->GetConfig().FindProduct("offer_party_040")); }

void PopupPurchaseSuccess::UpdateView()
{
    m_picture->Show(m_props);
    // All places go dark first, so only those matched below are seen, whatever was shown before.
    for (const FixedElement& fixed : m_fixedElements)
        fixed.element->GetObject().SetActive(false);
    for (const BundleItem& item : m_props.bundleItems) {
        if (item.type == ItemType::CharacterTokens)
            ShowCharacterTokens(item);
        for (const FixedElement& fixed : m_fixedElements) {
            // Type and id both have to match, so two items of one type can have separate places.
            if (fixed.type != item.type || fixed.id != item.id)
                continue;
            fixed.element->GetObject().SetActive(true);
            fixed.element->SetItem(item.type, item.id, item.amount);
        }
    }
}

void PopupPurchaseSuccess::ShowCharacterTokens(const BundleItem& item)
{
    auto& element = m_templates->Create<ReceivableItemElement>(m_characterTokens, *m_itemsContainer);
    // Tokens go before the other elements. With tokens of two characters, the later one ends up in
    // front.
    element.GetObject().SetAsFirstSibling();
    // The card stands in place of the icon, which only keeps room for it.
    element.GetImage().SetEnabled(false);
    // The card becomes a child of the icon's object. That is why only the image is disabled above
    // and the object stays active.
    m_cardOffers->InstantiateRewardCard(CharacterTypeMethods::GetCharacterType(item.id), element.GetImage().GetObject());
    element.SetAmount(item.amount);
}

}
