#pragma once
#include "engine/core/OrderedMap.h"
#include "meta/gacha/GachaLootTable.h"
#include <optional>

namespace engine {
class Container;
}

namespace zarn {

class CharacterDatabase;
class ZarnInventory;

// The kinds of rewards between which the player is told the odds.
enum class GachaProbabilityCategory {
    // Not shown.
    None = 0,
    Lives = 1,
    Gems = 2,
    PowerUps = 3,
    CommonCharacterTokens = 10,
    RareCharacterTokens = 11,
    MagicalCharacterTokens = 12,
    EpicCharacterTokens = 13,
    LegendaryCharacterTokens = 14,
};
BOOST_DESCRIBE_ENUM(GachaProbabilityCategory, None, Lives, Gems, PowerUps, CommonCharacterTokens, RareCharacterTokens, MagicalCharacterTokens,
    EpicCharacterTokens, LegendaryCharacterTokens)

// Works out with what chance each kind of reward falls out of a piñata, as the player is told before opening it.
class GachaProbabilityCalculator {
public:
    // From 0 to 1, in the order in which the loot table names them.
    using Probabilities = engine::OrderedMap<GachaProbabilityCategory, float>;

    void Inject(engine::Container& services);

    // Of one draw. Presents of a fixed order are no matter of chance.
    Probabilities GetCalculatedProbabilities(const GachaLootTable& lootTable) const;

    // Whose tokens this kind of reward brings, if they are always the same character's.
    std::optional<CharacterType> FindOnlyCharacter(const GachaLootTable& lootTable, GachaProbabilityCategory category) const;

    // The unallowed ones are the tokens of characters that cannot grow any more.
    GachaProbabilityCategory GetGachaProbabilityCategory(
        const GachaItem& item, const GachaLootTable::RewardTypes& unallowedRewardTypes, UnallowedRewardTypeHandlingMode handlingMode) const;
    GachaProbabilityCategory ToLootTableProbabilityCategory(GachaRewardType type) const;
    static bool IsUnallowedReward(const GachaItem& item, const GachaLootTable::RewardTypes& unallowedRewardTypes);

    // Rounds some of them the other way, so that the whole percentages on the screen make a hundred.
    static void SanitizeToEvenHundred(Probabilities& probabilities);

private:
    struct Chance {
        GachaRewardType type = GachaRewardType::Unknown;
        GachaProbabilityCategory category = GachaProbabilityCategory::None;
        float chance = 0;
    };
    // Some alternatives, of which so many are drawn, if it comes to that at all.
    struct Draws {
        std::vector<Chance> chances;
        int count = 1;
        float probability = 1;
    };
    std::vector<Draws> GetDraws(const GachaLootTable& lootTable) const;

    const CharacterDatabase* m_characterDatabase = nullptr;
    const ZarnInventory* m_inventory = nullptr;
};

}
