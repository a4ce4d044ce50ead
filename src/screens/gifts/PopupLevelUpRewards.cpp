/*
 * Shows level rewards in two modes that share one row builder. In claim mode it lists just the
 * levels to be claimed, and the button books them, sends the queue to the server and closes the
 * popup. Otherwise it shows the player's progress and the rows of all levels, scrolled to the
 * current one.
 */
#include "screens/gifts/PopupLevelUpRewards.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/gifts/LevelUpRewardListElement.h"
#include "services/ILocalization.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/config/GameConfig.h"
#include "ui/widgets/ScrollList.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupLevelUpRewards> TYPE;

void PopupLevelUpRewards::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_inventory, m_gameConfig, m_networkManager);
}

void PopupLevelUpRewards::UpdateView()
{
    const bool claims = m_props.claimMode;
    // In claim mode the close and back buttons are off, which leaves the claim button as the way
    // out.
    Popup::SetProperties({.showCloseButton = !claims, .suppressBackButton = claims, .overlayType = OverlayType::Gray});
    m_title->SetText(m_localization->GetString(claims ? "popup.levelup.title" : "popup.leveluprewards.title"));
    m_claimButton->GetObject().SetActive(claims);
    m_levelProgressionPanel->SetActive(!claims);
    m_congratulationMessage->SetActive(claims);
    if (claims)
        return AddRowsToClaim();
    SetTopInfo(m_props.currentLevel);
    AddAllRows();
}

void PopupLevelUpRewards::DebugOpen() { Open({.currentLevel = 3}); }

void PopupLevelUpRewards::SetTopInfo(int currentLevel)
{
    const int xp = m_inventory->GetCount(ItemType::Experience);
    const int required = m_gameConfig->GetPlayerProfileConfig().GetRequiredXpForNextLevel(currentLevel);
    m_currentLevel->SetText(std::to_string(currentLevel));
    // Nothing comes after the highest level.
    const bool isHighest = required == 0;
    m_nextLevel->SetText(std::to_string(currentLevel + 1));
    // The parent is hidden with the text, so the number written above is not seen at the highest
    // level.
    m_nextLevel->GetObject().GetParent()->SetActive(!isHighest);
    m_progressText->SetText(isHighest ? std::to_string(xp) : FormatText("{0}/{1}", xp, required));
    // The highest level has a required amount of 0 and must not reach the division. With 50 of 200
    // the bar is at 0.25.
    m_progressBar->SetFill(isHighest ? 1 : std::clamp(static_cast<float>(xp) / static_cast<float>(required), 0.0F, 1.0F));
}

void PopupLevelUpRewards::AddRowsToClaim()
{
    // With level 3 and two levels to claim, the loop takes 3 and 4. Their rows read 4 and 5, and
    // the last is marked as current.
    const int end = m_props.currentLevel + m_props.levelsToClaim;
    for (int level = m_props.currentLevel; level < end; level++) {
        LevelUpRewardListElement& row = AddRow(level);
        row.SetIsLevelAchieved(false);
        // It has to follow SetIsLevelAchieved, which has just switched the checkbox off.
        row.SetCheckboxOn(true);
        row.SetIsCurrentPlayerLevel(level == end - 1);
    }
}

void PopupLevelUpRewards::AddAllRows()
{
    const int currentLevel = m_props.currentLevel;
    const int count = static_cast<int>(m_gameConfig->GetPlayerProfileConfig().GetData().levels.size());
    for (int level = 1; level <= count; level++) {
        LevelUpRewardListElement& row = AddRow(level);
        // With level 3, the entries 1 and 2 count as achieved, and their rows read 2 and 3.
        row.SetIsLevelAchieved(level < currentLevel);
        row.SetIsCurrentPlayerLevel(level == currentLevel);
    }
    // Rows around the player's level are in view; 0 is the top.
    ScrollView& view = m_levels->GetView();
    // The new rows must be laid out first, because the position is a fraction of the content's
    // size.
    view.GetContent().UpdateLayout();
    // With 20 levels and level 10 this is 8 / 17, about 0.47. The lower bounds keep the first
    // levels at the top and avoid dividing by zero in a list of three.
    const float scrolled = static_cast<float>(std::max(currentLevel - 2, 0)) / static_cast<float>(std::max(1, count - 3));
    view.SetNormalizedPosition({0, scrolled});
}

LevelUpRewardListElement& PopupLevelUpRewards::AddRow(int level)
{
    auto& row = m_levels->AddRow<LevelUpRewardListElement>();
    // An entry holds what reaching the next level brings, so the row shows that next level.
    row.SetElementLevel(level + 1);
    row.AddRewardElements(m_gameConfig->GetPlayerProfileConfig().GetConfigForNextLevel(level));
    return row;
}

void PopupLevelUpRewards::OnClaim()
{
    if (!IsOpened())
        return;
    // A second click must not level up and deposit again while the answer is awaited.
    m_claimButton->SetInteractable(false);
    m_inventory->LevelUpAndDepositRewards();
    // Runs as the callback of the wait, so the popup stays open until then, and listeners hear of
    // the new inventory after Close has been called.
    const auto close = [this] {
        Close();
        Dispatch<GameSignals::InventorySync>();
    };
    GameServerConnection& server = m_networkManager->GetConnection();
    server.SendOperationQueueToServer(server.WaitBriefly({*this, close}));
}

}
