/*
 * Turns an item into an icon and a short amount. ShowItems hands a list out to elements that
 * already exist, SetItem looks up the icon and fills one element, and FormatAmount decides how the
 * number reads.
 */
#include "ui/widgets/ReceivableItemElement.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/IconConfig.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/ILocalization.h"
#include "services/LocalizedTime.h"

using namespace engine;

namespace zarn {

static const ComponentType<ReceivableItemElement> TYPE;

void ReceivableItemElement::Inject(Container& container) { container.Get(m_iconConfig, m_localization); }

void ReceivableItemElement::ShowItems(const std::vector<Ref<ReceivableItemElement>>& elements, const std::vector<BundleItem>& items)
{
    // The elements set the limit: with 3 elements and 5 items, the last 2 items are not shown.
    for (std::size_t i = 0; i < elements.size(); i++) {
        elements[i]->GetObject().SetActive(i < items.size());
        if (i < items.size())
            elements[i]->SetItem(items[i].type, items[i].id, items[i].amount);
    }
}

bool ReceivableItemElement::SetItem(ItemType type, std::string_view id, int amount)
{
    const IconConfig::IconMapping* icon = m_iconConfig->FindIcon(type, id);
    // The icon is switched both ways, because an element that is filled again may have been hidden
    // by an item without one.
    ShowIcon(icon != nullptr);
    if (icon)
        SetIcon(icon->sprite);
    // FormatAmount writes the units as plain letters, and they pass through LocalizeTime before
    // they are shown.
    SetAmount(LocalizeTime(*m_localization, FormatAmount(type, id, amount)));
    return icon != nullptr;
}

std::string ReceivableItemElement::FormatAmount(ItemType type, std::string_view id, int amount)
{
    constexpr int HOUR = 60;
    constexpr int DAY = 24 * HOUR;
    if (!ZarnInventory::IsUnlimitedLives(type, id))
        return std::to_string(amount);
    // Whole division drops the remainder: 2880 minutes read "2d", 1500 read "1d", 90 read "1h" and
    // 59 stay "59m".
    if (amount >= DAY)
        return std::to_string(amount / DAY) + "d";
    return amount >= HOUR ? std::to_string(amount / HOUR) + "h" : std::to_string(amount) + "m";
}

void ReceivableItemElement::SetIcon(ImageName icon) { m_icon->SetPicture(icon); }

void ReceivableItemElement::ShowIcon(bool show) { m_icon->GetObject().SetActive(show); }

void ReceivableItemElement::SetAmount(const std::string& amount) { m_amount->SetText(amount); }

}
