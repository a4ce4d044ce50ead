/*
 * Gives the sprite tag for an item type, and puts it with a space before a price.
 */
#include "ui/widgets/TextSprite.h"

namespace zarn::TextSprite {

std::string_view GetSprite(ItemType type)
{
    switch (type) {
    case ItemType::Experience:
        return XP_SPRITE;
    case ItemType::HardCurrency:
        return GEM_SPRITE;
    case ItemType::SoftCurrency:
        return COIN_SPRITE;
    default:
        return {};
    }
}

std::string FormatPrice(ItemType type, int amount)
{
    // Experience has a sprite too, but as a price it is written as a bare number.
    const bool hasIcon = type == ItemType::HardCurrency || type == ItemType::SoftCurrency;
    return hasIcon ? std::string(GetSprite(type)) + " " + std::to_string(amount) : std::to_string(amount);
}

}
