#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class GameConfig;
class LevelUpRewardListElement;
class NetworkManager;
class ScrollList;
class ZarnInventory;

struct LevelUpRewardsProperties {
    int currentLevel = 1;
    int levelsToClaim = 0;
    // The player can only take the rewards, and cannot leave without them.
    bool claimMode = false;
};

// What each of the player's levels brings. When several were reached at once, it hands their rewards over.
class PopupLevelUpRewards : public PopupWith<LevelUpRewardsProperties> {
public:
    void OnClaim();
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;

    void SetTopInfo(int currentLevel);
    void AddRowsToClaim();
    void AddAllRows();
    LevelUpRewardListElement& AddRow(int level);

    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Text> m_currentLevel;
    engine::Ref<engine::Text> m_nextLevel;
    engine::Ref<engine::Text> m_progressText;
    engine::Ref<engine::Image> m_progressBar;
    engine::Ref<ScrollList> m_levels;
    engine::Ref<engine::Button> m_claimButton;
    engine::Ref<engine::SceneObject> m_levelProgressionPanel;
    engine::Ref<engine::SceneObject> m_congratulationMessage;
    BOOST_DESCRIBE_CLASS(PopupLevelUpRewards, (Popup), (), (),
        (m_title, m_currentLevel, m_nextLevel, m_progressText, m_progressBar, m_levels, m_claimButton, m_levelProgressionPanel,
            m_congratulationMessage, OnClaim))

    ZarnInventory* m_inventory = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    NetworkManager* m_networkManager = nullptr;
};

}
