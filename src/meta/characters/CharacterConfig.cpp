/*
 * Answers questions about one character from its configured data: the keys of its texts, its
 * levels and its three stats. A stat is not stored but counted, by comparing each level with the
 * one before it in the fields that matter for the character's type. Levels and stats count from 1
 * while the lists behind them start at 0, so the lookups subtract one.
 */
#include "meta/characters/CharacterConfig.h"
#include "engine/core/RecordCode.h"
#include <algorithm>
#include <stdexcept>

// Stands outside zarn because a template may be explicitly instantiated only in a namespace that
// encloses it.
template struct engine::Record<zarn::Characters>;

namespace zarn {

namespace {

// Counts the upgrades up to a level that changed what the selector picks from each level.
template <class Selector> int CountUpgrades(const std::vector<CharacterLevel>& levels, int level, Selector select)
{
    int upgrades = 0;
    // The first level is the base and counts as no upgrade, and a level past the last counts like
    // the last. For damage of 10, 10, 12 and 15, level 4 gives 2. Any change counts, whichever way
    // the value goes.
    for (int i = 1; i < std::min(level, static_cast<int>(levels.size())); i++)
        upgrades += select(levels[i]) != select(levels[i - 1]) ? 1 : 0;
    return upgrades;
}

}

std::string CharacterConfig::GetCharacterID() const { return CharacterTypeMethods::GetId(m_type); }

std::string CharacterConfig::GetDisplayNameKey() const { return "character.name." + GetCharacterLocalizationID(); }

std::string CharacterConfig::GetCollectionAbilityNameKey() const { return "character.ability.name." + GetCharacterLocalizationID(); }

std::string CharacterConfig::GetCollectionAbilityDescriptionKey() const { return "character.ability." + GetCharacterLocalizationID(); }

std::string CharacterConfig::GetCharacterLocalizationID() const
{
    const std::string id = GetCharacterID();
    // Drops everything up to the first underscore. Without one, find gives npos, which wraps to 0
    // when one is added, so the whole identifier stays.
    return id.substr(id.find('_') + 1);
}

engine::ImageName CharacterConfig::GetAbilityImageAlternative() const
{
    return m_abilityImageAlternative.IsEmpty() ? m_abilityImage : m_abilityImageAlternative;
}

const CharacterLevel& CharacterConfig::GetLevelConfig(int level) const
{
    // This check has to come first, since std::clamp needs an upper bound that is not below 1. Of
    // five levels, 0 gives the first and 9 the fifth.
    if (m_levels.empty())
        throw std::logic_error("the character " + GetCharacterID() + " has no levels");
    return m_levels[std::clamp(level, 1, GetMaxLevel()) - 1];
}

const CharacterLevel* CharacterConfig::GetMaxLevelConfig() const { return m_levels.empty() ? nullptr : &m_levels.back(); }

int CharacterConfig::GetStatForLevel(int level, int stat) const
{
    // An unknown stat counts as having no upgrades instead of failing.
    switch (stat) {
    case 1:
        return GetAreaForLevel(level);
    case 2:
        return GetPowerForLevel(level);
    case 3:
        return CountUpgrades(m_levels, level, [](const CharacterLevel& l) { return l.InitialCharge; });
    default:
        return 0;
    }
}

int CharacterConfig::GetAreaForLevel(int level) const
{
    // What makes the area bigger depends on the type, so a new character needs a case here, or its
    // area stays at 0 unless IsGrob accepts it.
    switch (m_type) {
    case CharacterType::TirloKavu:
    case CharacterType::TirloUmbek:
    case CharacterType::TirloQuenna:
        return CountUpgrades(m_levels, level, [](const CharacterLevel& l) { return l.explosionPattern; });
    case CharacterType::TirloTriska:
    case CharacterType::TirloPirra:
    case CharacterType::TirloNavra:
        // The pair makes a level that changes both patterns count once, not twice.
        return CountUpgrades(m_levels, level, [](const CharacterLevel& l) { return std::pair(l.explosionPattern, l.explosionPatternSecondary); });
    case CharacterType::TirloDris:
    case CharacterType::TirloBorum:
        return CountUpgrades(m_levels, level, [](const CharacterLevel& l) { return l.PenetrationDistance; });
    default:
        if (!CharacterTypeMethods::IsGrob(m_type))
            return 0;
        return CountUpgrades(m_levels, level, [](const CharacterLevel& l) { return l.ShotCount; });
    }
}

int CharacterConfig::GetPowerForLevel(int level) const
{
    // Both members have the same type, so one pointer to member can stand for either, and the
    // lambda reads whichever was chosen.
    const auto power = m_type == CharacterType::GrobRuvo ? &CharacterLevel::EffectPercent : &CharacterLevel::DamagePerShot;
    return CountUpgrades(m_levels, level, [power](const CharacterLevel& l) { return l.*power; });
}

std::string CharacterConfig::GetStatName(int stat) const
{
    // The list may hold fewer names than there are stats, so a missing one gives a visible
    // placeholder.
    if (stat < 1 || stat > static_cast<int>(m_statNames.size()))
        return "[MISSING]";
    return m_statNames[stat - 1];
}

}
