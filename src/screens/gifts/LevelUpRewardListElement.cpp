#include "screens/gifts/LevelUpRewardListElement.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "foundation/definitions/IconConfig.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/profile/PlayerProfileConfig.h"
#include "ui/widgets/ReceivableItemElement.h"

using namespace engine;

namespace zarn {

static const ComponentType<LevelUpRewardListElement> TYPE;

void LevelUpRewardListElement::Inject(Container& container)
{
    m_templates = &container.Get<Templates>();
    m_inventory = &container.Get<ZarnInventory>();
    m_iconConfig = &container.Get<IconConfig>();
}

void LevelUpRewardListElement::SetElementLevel(int level) { m_level->SetText(std::to_string(level)); }
void LevelUpRewardListElement::SetCheckboxOn(bool on) { m_checkbox->SetActive(on); }

void LevelUpRewardListElement::SetIsLevelAchieved(bool achieved)
{
    SetCheckboxOn(achieved);
    m_completedBackground->SetActive(achieved);
    m_completedOverlay->SetActive(achieved);
    m_notCompletedBackground->SetActive(!achieved);
}

void LevelUpRewardListElement::SetIsCurrentPlayerLevel(bool current) { m_currentBackground->SetActive(current); }

void LevelUpRewardListElement::AddRewardElements(const PlayerLevelConfig& levelConfig)
{
    for (const BundleItem& reward : m_inventory->GetRewardsWithMaxedOutCharactersExchanged(levelConfig.rewards)) {
        auto& element = m_templates->Create<ReceivableItemElement>(m_reward, *m_rewards);
        if (const IconConfig::IconMapping* icon = m_iconConfig->FindIcon(reward.type, reward.id))
            element.SetIcon(icon->sprite);
        element.SetAmount(reward.amount);
    }
}

}
