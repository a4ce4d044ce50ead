/*
 * Shows what a character can do, in one of two ways that share the ability row. With a level it
 * lists the stats as stars and lets those that changed grow; without one it shows a description
 * instead and takes the ability's numbers from level 1.
 */
#include "screens/team/CharacterPowerPresentation.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Text.h"
#include "meta/characters/CharacterConfig.h"
#include "screens/team/CharacterAbilityElement.h"
#include "screens/team/CharacterStatElement.h"
#include "services/ILocalization.h"
#include "ui/scene/TransformExtensions.h"

using namespace engine;

namespace zarn {

static const ComponentType<CharacterPowerPresentation> TYPE;

void CharacterPowerPresentation::Inject(Container& container) { container.Get(m_templates); }

void CharacterPowerPresentation::Setup(const CharacterConfig& config, int characterLevel, const ILocalization& localization)
{
    constexpr int STAT_COUNT = 3;
    m_descriptionText->GetObject().SetActive(false);
    // The rows are made anew each time, so those of an earlier call have to go first or they would
    // pile up.
    TransformExtensions::DestroyAllChildren(*m_statsContainer);
    for (int stat = 1; stat <= STAT_COUNT; stat++) {
        // Stats are counted from 1. The row starts with the stars of the level before: if a stat
        // goes from 2 to 3, two stars show at first and the animation adds the third.
        const int before = config.GetStatForLevel(characterLevel - 1, stat);
        auto& element = m_templates->Create<CharacterStatElement>(m_statElement, *m_statsContainer);
        element.Initialize(localization.GetString(config.GetStatName(stat)), before);
        if (config.GetStatForLevel(characterLevel, stat) != before)
            element.AnimateStatUpgrade();
    }
    ShowAbility(config, characterLevel, localization);
}

void CharacterPowerPresentation::Setup(const CharacterConfig& config, const ILocalization& localization)
{
    m_descriptionText->GetObject().SetActive(true);
    m_descriptionText->SetText(localization.GetString(config.GetCollectionAbilityDescriptionKey()));
    ShowAbility(config, 1, localization);
}

void CharacterPowerPresentation::ShowAbility(const CharacterConfig& config, int characterLevel, const ILocalization& localization)
{
    m_abilityElement->Initialize(localization.GetString(config.GetCollectionAbilityNameKey()), config.GetCollectionBubbleImage(),
        config.GetAbilityImage(), config.GetLevelConfig(characterLevel).ChargeThreshold, config.GetCollectionArrowImage());
}

}
