#include "screens/gifts/PopupLevelUpScene.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Templates.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/GameConfig.h"
#include "services/player/GameProgress.h"
#include "ui/widgets/LevelIcon.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupLevelUpScene> TYPE;

void PopupLevelUpScene::Inject(Container& container)
{
    PopupRewardScene::Inject(container);
    m_gameConfig = &container.Get<GameConfig>();
    m_gameProgress = &container.Get<GameProgress>();
    m_analytics = &container.Get<AnalyticsEvents>();
}

void PopupLevelUpScene::Open()
{
    PopupRewardScene::Open();
    BeginRoutine(CoShowLevel());
}

void PopupLevelUpScene::LevelUpAndDepositRewards()
{
    const PlayerProfileConfig& config = m_gameConfig->GetPlayerProfileConfig();
    const int level = m_gameProgress->GetPlayerLevel();
    if (level >= config.GetMaxPlayerLevel())
        return;
    // A copy: the configuration may be replaced by whoever hears of the rewards.
    const PlayerLevelConfig step = config.GetConfigForNextLevel(level);
    if (m_inventory->GetCount(ItemType::Experience) < step.xpRequired)
        return;
    m_levelBefore = level;
    auto levelUp = std::make_unique<OperationPlayerLevelUp>(step.xpRequired, level + 1);
    levelUp->desc = FormatText("LevelUp {0} to {1}", level, level + 1);
    const std::int64_t levelUpId = m_inventory->ApplyOperation(std::move(levelUp));
    m_analytics->CurrencyUse(ItemType::Experience, "", step.xpRequired, "player_lvl_up");
    m_analytics->ItemGainFromLevelUp(level + 1, 1);
    const std::vector<BundleItem> rewards = m_inventory->GetRewardsWithMaxedOutCharactersExchanged(step.rewards);
    for (const BundleItem& reward : rewards)
        m_analytics->GainBundleItem(reward, "reward_player_lvl_up");
    DepositItemsAndPrepareEffects(rewards, "LevelUp", levelUpId);
}

Routine PopupLevelUpScene::CoShowLevel()
{
    m_levelUpText->SetActive(false);
    co_await RealSeconds(m_changeLevelDelay);
    auto& icon = m_templates->Create<LevelIcon>(m_levelIcon, *m_flyingAnimationRoot);
    icon.GetObject().SetWorldPosition(m_cardPosition->GetWorldPosition());
    icon.SetLevel(m_levelBefore);
    icon.SubscribeOnLevelNumberChanged({*this, [this] { m_levelUpText->SetActive(true); }});
    co_await RealSeconds(m_levelIconLifeTime);
    icon.PlayOutAnimation();
    m_levelUpText->SetActive(false);
    co_await RealSeconds(m_outTransitionTime);
    icon.GetObject().Destroy();
    StartNextRewardAnimation();
}

}
