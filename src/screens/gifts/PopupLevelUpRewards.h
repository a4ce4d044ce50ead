#pragma once
#include "engine/core/Name.h"
#include "ui/popups/Popup.h"

namespace engine {
class Image;
class ScrollView;
class Templates;
class Text;
}

namespace zarn {

class GameConfig;
class LevelUpRewardListElement;
class NetworkManager;
class ZarnInventory;

// What each of the player's levels brings. When several were reached at once, it hands their rewards over.
class PopupLevelUpRewards : public Popup {
public:
    using Popup::Open;
    struct Properties {
        int currentLevel = 1;
        int levelsToClaim = 0;
        // The player can only take the rewards, and cannot leave without them.
        bool claimMode = false;
    };

    void Open(const Properties& properties);
    void OnClaim();
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;

    void SetTopInfo(int currentLevel);
    void AddRowsToClaim(int currentLevel, int levelsToClaim);
    void AddAllRows(int currentLevel);
    LevelUpRewardListElement& AddRow(int level);

    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Text> m_currentLevel;
    engine::Ref<engine::Text> m_nextLevel;
    engine::Ref<engine::Text> m_progressText;
    engine::Ref<engine::Image> m_progressBar;
    engine::Ref<engine::ScrollView> m_scrollView;
    engine::TemplateName m_row;
    engine::Ref<engine::SceneObject> m_claimButton;
    engine::Ref<engine::SceneObject> m_levelProgressionPanel;
    engine::Ref<engine::SceneObject> m_congratulationMessage;
    BOOST_DESCRIBE_CLASS(PopupLevelUpRewards, (Popup), (), (),
        (m_title, m_currentLevel, m_nextLevel, m_progressText, m_progressBar, m_scrollView, m_row, m_claimButton, m_levelProgressionPanel,
            m_congratulationMessage, OnClaim))

    engine::Templates* m_templates = nullptr;
    ZarnInventory* m_inventory = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    NetworkManager* m_networkManager = nullptr;
};

}
