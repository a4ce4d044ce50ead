/*
 * Fills one row of a level list with its number, its look and its rewards. The setters only switch
 * parts on or off and keep no state, so the last call wins.
 */
#include "screens/gifts/LevelUpRewardListElement.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Text.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/profile/PlayerProfileConfig.h"
#include "ui/widgets/ReceivableItemElement.h"

using namespace engine;

namespace zarn {

static const ComponentType<LevelUpRewardListElement> TYPE;

void LevelUpRewardListElement::Inject(Container& container) { container.Get(m_templates, m_inventory); }

void LevelUpRewardListElement::SetElementLevel(int level) { m_level->SetText(std::to_string(level)); }
void LevelUpRewardListElement::SetCheckboxOn(bool on) { m_checkbox->SetActive(on); }

// This sets the checkbox too, so a caller who wants it to differ calls SetCheckboxOn afterwards.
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
    // Elements are added without removing earlier ones, so a second call on the same row would
    // show both sets.
    for (const BundleItem& reward : m_inventory->GetRewardsWithMaxedOutCharactersExchanged(levelConfig.rewards))
        m_templates->Create<ReceivableItemElement>(m_reward, *m_rewards).SetItem(reward.type, reward.id, reward.amount);
}

}
