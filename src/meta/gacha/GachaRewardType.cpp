/*
 * Translates gacha reward types into the characters, power-ups and inventory items that the rest
 * of the game works with. Two constant tables pair the enumerators, and the lookups scan them from
 * top to bottom; the character table serves both directions. ToInventoryItem builds on these
 * lookups: it sorts a reward by the number ranges in the header first, and then asks the tables
 * for the details. Nothing here holds state, so the functions can be called in any order.
 */
#include "meta/gacha/GachaRewardType.h"
#include "engine/core/Enumeration.h"
#include "engine/core/TextFormatter.h"
#include "meta/inventory/ZarnInventory.h"
#include <stdexcept>

namespace zarn::GachaExtensionMethods {

namespace {

// A character needs both a row here and an enumerator from 10 to 29, because IsCharacterTokens
// goes by number and ToCharacterType by this table. A number in the range without a row, such as
// 18, passes the first and makes the second throw.
constexpr std::pair<GachaRewardType, CharacterType> CHARACTERS[] = {
    {GachaRewardType::CharacterTokensTirloKavu, CharacterType::TirloKavu},
    {GachaRewardType::CharacterTokensTirloDris, CharacterType::TirloDris},
    {GachaRewardType::CharacterTokensTirloUmbek, CharacterType::TirloUmbek},
    {GachaRewardType::CharacterTokensTirloQuenna, CharacterType::TirloQuenna},
    {GachaRewardType::CharacterTokensTirloTriska, CharacterType::TirloTriska},
    {GachaRewardType::CharacterTokensTirloPirra, CharacterType::TirloPirra},
    {GachaRewardType::CharacterTokensTirloBorum, CharacterType::TirloBorum},
    {GachaRewardType::CharacterTokensTirloNavra, CharacterType::TirloNavra},
    {GachaRewardType::CharacterTokensGrobTolk, CharacterType::GrobTolk},
    {GachaRewardType::CharacterTokensGrobRuvo, CharacterType::GrobRuvo},
    {GachaRewardType::CharacterTokensGrobHesk, CharacterType::GrobHesk},
    {GachaRewardType::CharacterTokensGrobDunmo, CharacterType::GrobDunmo},
    {GachaRewardType::CharacterTokensGrobBrukk, CharacterType::GrobBrukk},
    {GachaRewardType::CharacterTokensGrobKaldo, CharacterType::GrobKaldo},
    {GachaRewardType::CharacterTokensGrobWistro, CharacterType::GrobWistro},
    {GachaRewardType::CharacterTokensGrobVorrik, CharacterType::GrobVorrik},
};

// A number from 30 up without a row here ends as PowerUp::None and raises no exception, unlike a
// missing character.
constexpr std::pair<GachaRewardType, PowerUp> POWER_UPS[] = {
    {GachaRewardType::BoosterHammer, PowerUp::Hammer},
    {GachaRewardType::BoosterRainbow, PowerUp::Rainbow},
    {GachaRewardType::BoosterSuperSwap, PowerUp::SuperSwap},
    {GachaRewardType::BoosterExtraMoves, PowerUp::ExtraMoves},
    {GachaRewardType::BoosterSuperCharge, PowerUp::SuperCharge},
};

template <class E> std::string ToText(E value)
{
    // A value without an enumerator has an empty name, so the error text shows its number instead,
    // such as "18".
    const std::string_view name = engine::GetEnumeratorName(value);
    return name.empty() ? std::to_string(static_cast<int>(value)) : std::string(name);
}

}

CharacterType ToCharacterType(GachaRewardType type)
{
    for (const auto& [rewardType, character] : CHARACTERS)
        if (rewardType == type)
            return character;
    throw std::invalid_argument("Reward type " + ToText(type) + " is not character");
}

GachaRewardType ToRewardType(CharacterType character)
{
    for (const auto& [rewardType, itsCharacter] : CHARACTERS)
        if (itsCharacter == character)
            return rewardType;
    throw std::invalid_argument("Character Type " + ToText(character) + " doesn't have a corresponding reward type");
}

PowerUp ToPowerUp(GachaRewardType type)
{
    for (const auto& [rewardType, powerUp] : POWER_UPS)
        if (rewardType == type)
            return powerUp;
    return PowerUp::None;
}

std::string ToPowerUpId(GachaRewardType type) { return PowerUpMethods::GetId(ToPowerUp(type)); }

BundleItem ToInventoryItem(GachaRewardType type, int amount)
{
    // The two ranges come before the switch, which therefore only has to tell apart the numbers
    // below 10. Unknown ends in the default. Both exceptions that can leave here are a
    // std::logic_error, as invalid_argument derives from it.
    if (IsCharacterTokens(type))
        return {ItemType::CharacterTokens, CharacterTypeMethods::GetId(ToCharacterType(type)), amount};
    if (IsPowerUp(type))
        return {ItemType::PowerUp, ToPowerUpId(type), amount};
    switch (type) {
    case GachaRewardType::SoftCurrency:
        return {ItemType::SoftCurrency, "", amount};
    case GachaRewardType::HardCurrency:
        return {ItemType::HardCurrency, "", amount};
    case GachaRewardType::Lives:
        return {ItemType::Lives, "", amount};
    // Shares its item type with plain lives; only the identifier keeps the minutes of unlimited
    // lives apart from a number of lives.
    case GachaRewardType::UnlimitedLives:
        return {ItemType::Lives, ZarnInventory::UNLIMITED_LIVES_ITEM_ID, amount};
    default:
        throw std::logic_error(engine::FormatText("Cannot convert {0} to inventory type", ToText(type)));
    }
}

UnallowedRewardTypeHandlingMode GetUnAllowedRewardHandlingMode(LootTableCategory category)
{
    // Only Premium leaves such tokens out of the draw. The free daily piñata and the star one
    // convert them, just as Basic does.
    return category == LootTableCategory::Premium ? UnallowedRewardTypeHandlingMode::ExclusionFromLootTable
                                                  : UnallowedRewardTypeHandlingMode::ConversionToGems;
}

}
