/*
 * Fills one shop shelf from a product. Setup stores the product and the callback, then hands over
 * to the helpers for bundle items, title and badge, which read the stored product and so must run
 * after it is set. The callback is kept for a later tap.
 */
#include "screens/shop/ShopItem.h"
#include "engine/core/Log.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "screens/shop/ProductPicture.h"
#include "services/ILocalization.h"
#include "ui/widgets/ReceivableItemElement.h"

using namespace engine;

namespace zarn {

static const ComponentType<ShopItem> TYPE;

void ShopItem::Inject(Container& container) { container.Get(m_localization); }

void ShopItem::Setup(ShopConfig::Product product, const std::string& price, BeginPurchase onTapped)
{
    m_product = std::move(product);
    m_onTapped = std::move(onTapped);
    m_picture->Show(*m_product);
    m_price->SetText(price);
    ShowBundleItems();
    ShowTitle();
    ShowBadge();
    // A product from a newer catalog may want one that this game does not have.
    const auto background = static_cast<std::size_t>(m_product->background);
    // A golden frame outranks the background number. Otherwise the number is an index: with three
    // backgrounds, 0 to 2 pick a picture, and 3 leaves the present one in place.
    if (m_product->goldenFrame)
        m_background->SetPicture(m_goldenBackground);
    else if (background < m_backgrounds.size())
        m_background->SetPicture(m_backgrounds[background]);
}

void ShopItem::ShowBundleItems() const
{
    const std::vector<BundleItem>& items = m_product->bundleItems;
    if (items.size() > m_bundleItems.size())
        LogError("Not enough view elements to show all " + std::to_string(items.size()) + " bundle items");
    ReceivableItemElement::ShowItems(m_bundleItems, items);
}

void ShopItem::ShowTitle() const
{
    // Either title may be absent. Where both exist, both get the text, but only the one that
    // matches goldenFrame is active.
    for (const bool isGolden : {false, true}) {
        const OptionalRef<Text>& title = isGolden ? m_goldenTitle : m_title;
        if (!title)
            continue;
        title->SetText(m_localization->GetString(m_product->name));
        title->GetObject().SetActive(m_product->goldenFrame == isGolden);
    }
}

void ShopItem::ShowBadge() const
{
    // Zero or less means no badge; 2 shows the text under "popup.shop.badge2".
    m_badge->SetActive(m_product->badge > 0);
    if (m_product->badge > 0)
        m_badgeText->SetText(m_localization->GetString("popup.shop.badge" + std::to_string(m_product->badge)));
}

}
