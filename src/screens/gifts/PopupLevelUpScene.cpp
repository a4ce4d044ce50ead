/*
 * Shows a level badge on the reward stage, counts it up and only then starts the reward effects.
 * Open starts the routine, and LevelUpAndDepositRewards has to follow during the first delay,
 * because it sets the level that the badge starts from and prepares the effects.
 */
#include "screens/gifts/PopupLevelUpScene.h"
#include "engine/scene/Templates.h"
#include "screens/gifts/LevelIcon.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/player/GameProgress.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupLevelUpScene> TYPE;

void PopupLevelUpScene::Inject(Container& container)
{
    PopupRewardScene::Inject(container);
    container.Get(m_gameProgress, m_analytics);
}

void PopupLevelUpScene::Open()
{
    PopupRewardScene::Open();
    BeginRoutine(CoShowLevel());
}

void PopupLevelUpScene::LevelUpAndDepositRewards()
{
    // Read before LevelUp, so that it is the old level: from 4, the badge starts at 4 and
    // analytics gets 5.
    const int level = m_gameProgress->GetPlayerLevel();
    const std::optional<ZarnInventory::Gains> gains = m_inventory->LevelUp(GetGrowthCalls());
    if (!gains)
        return;
    m_levelBefore = level;
    m_analytics->ItemGainFromLevelUp(level + 1, 1);
    PrepareEffects(*gains);
}

Routine PopupLevelUpScene::CoShowLevel()
{
    m_levelUpText->SetActive(false);
    co_await RealSeconds(m_changeLevelDelay);
    auto& icon = m_templates->Create<LevelIcon>(m_levelIcon, *m_flyingAnimationRoot);
    icon.GetObject().SetWorldPosition(m_cardPosition->GetWorldPosition());
    icon.SetLevel(m_levelBefore);
    icon.SubscribeOnLevelNumberChanged({*this, [this] { m_levelUpText->SetActive(true); }});
    // The badge's count-up falls within this time too.
    co_await RealSeconds(m_levelIconLifeTime);
    icon.PlayOutAnimation();
    m_levelUpText->SetActive(false);
    co_await RealSeconds(m_outTransitionTime);
    icon.GetObject().Destroy();
    StartNextRewardAnimation();
}

}
