#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Name.h"
#include "foundation/definitions/CharacterLevel.h"
#include "foundation/definitions/CharacterType.h"
#include "foundation/definitions/ExplosionPatternConfig.h"
#include "foundation/definitions/GachaTier.h"
#include "puzzle/boosters/ChargingBoosterConfig.h"
#include <string>
#include <vector>

namespace zarn {

// What one character is like: its looks, its price, and what it can do at each of its levels.
class CharacterConfig {
public:
    using CharacterLevel = zarn::CharacterLevel;

    CharacterType GetCharacter() const { return m_type; }
    std::string GetCharacterID() const;
    // The part of the identifier that stands in the keys of texts: "kavu".
    std::string GetCharacterLocalizationID() const;
    GachaTier GetRarity() const { return m_rarity; }
    // In tokens of this character.
    int GetUnlockPrice() const { return m_unlockPrice; }
    bool GetShowInCollection() const { return m_showInCollection; }

    std::string GetDisplayNameKey() const;
    std::string GetCollectionAbilityNameKey() const;
    std::string GetCollectionAbilityDescriptionKey() const;

    // Bundle and template, as in "character_kavu:templates/characters/kavu-level".
    const std::string& GetIngameTemplatePath() const { return m_ingameTemplatePath; }
    const std::string& GetUITemplatePath() const { return m_uiTemplatePath; }
    const std::string& GetLevelUpAudio() const { return m_levelUpAudio; }
    const std::string& GetUnlockAudio() const { return m_unlockAudio; }
    engine::ImageName GetCollectionImage() const { return m_collectionImage; }
    engine::ImageName GetCollectionDetailImage() const { return m_collectionDetailImage; }
    float GetCollectionDetailAnimScale() const { return m_collectionDetailAnimScale; }
    float GetCollectionDetailAnimYOffset() const { return m_collectionDetailAnimYOffset; }
    engine::ImageName GetCollectionBubbleImage() const { return m_bubbleIcon; }
    engine::ImageName GetCollectionArrowImage() const { return m_arrowImage; }
    engine::ImageName GetAbilityImage() const { return m_abilityImage; }
    // The usual image for a character with only one.
    engine::ImageName GetAbilityImageAlternative() const;

    // The first entry is level 1.
    const std::vector<CharacterLevel>& GetLevels() const { return m_levels; }
    int GetMaxLevel() const { return static_cast<int>(m_levels.size()); }
    // The nearest level there is. Throws for a character without levels.
    const CharacterLevel& GetLevelConfig(int level) const;
    // None for a character without levels.
    const CharacterLevel* GetMaxLevelConfig() const;
    const ChargingBoosterConfig& GetBoosterConfig() const { return m_boosterConfig; }

    // Players see three stats, area, power and charge, counted from 1. Each shows how many of the upgrades so far have
    // made it better.
    int GetStatForLevel(int level, int stat) const;
    int GetAreaForLevel(int level) const;
    int GetPowerForLevel(int level) const;
    // The key of the stat's name.
    std::string GetStatName(int stat) const;

private:
    CharacterType m_type = CharacterType::None;
    GachaTier m_rarity = GachaTier::Common;
    int m_unlockPrice = 0;
    bool m_showInCollection = true;
    std::string m_ingameTemplatePath;
    std::string m_uiTemplatePath;
    std::string m_levelUpAudio;
    std::string m_unlockAudio;
    engine::ImageName m_collectionImage;
    engine::ImageName m_collectionDetailImage;
    float m_collectionDetailAnimScale = 1;
    float m_collectionDetailAnimYOffset = 0;
    engine::ImageName m_abilityImage;
    engine::ImageName m_abilityImageAlternative;
    engine::ImageName m_bubbleIcon;
    engine::ImageName m_arrowImage;
    std::vector<std::string> m_statNames;
    std::vector<CharacterLevel> m_levels;
    ChargingBoosterConfig m_boosterConfig;
    ExplosionPatternConfig m_explosionPattern;

    BOOST_DESCRIBE_CLASS(CharacterConfig, (), (), (),
        (m_type, m_rarity, m_unlockPrice, m_showInCollection, m_ingameTemplatePath, m_uiTemplatePath, m_levelUpAudio, m_unlockAudio,
            m_collectionImage, m_collectionDetailImage, m_collectionDetailAnimScale, m_collectionDetailAnimYOffset, m_abilityImage,
            m_abilityImageAlternative, m_bubbleIcon, m_arrowImage, m_statNames, m_levels, m_boosterConfig, m_explosionPattern))
};

// All characters of the game, in the order in which screens show them.
struct Characters {
    std::vector<CharacterConfig> characters;
};
BOOST_DESCRIBE_STRUCT(Characters, (), (characters))

}
