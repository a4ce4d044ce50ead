#pragma once
#include "engine/scene/Component.h"
#include "tools/menu/DebugControls.h"
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Container;
class DebugGui;
class Input;
}

namespace zarn {

class DebugPage;
class LogCollector;
struct GameStateObject;

// The menu of those who make the game: it lies over every scene and cheats, starts any level, opens any screen, and shows what services
// know. Builds for players do not have it. The button "D" at the top opens and closes it, and so does the key D.
class DebugUI : public engine::Component {
public:
    struct DebugTab {
        std::string name;
        DebugPage* page = nullptr;
    };

    bool IsOpen() const;
    void SetOpen(bool isOpen);
    // The tab to show when the menu is next seen; the first one if none has this name.
    void SetTabNameToOpen(std::string name) { m_tabNameToOpen = std::move(name); }
    // None when there is no such tab.
    const DebugTab* FindTabByName(std::string_view name) const;
    const DebugTab* GetCurrentTab() const { return m_currentTab; }

    // Leaves everything for this level of the saga, and closes the menu.
    void GotoLevel(int targetSagaLevel);
    // The same for the level that was prepared.
    void GoToPreparedLevel();
    // Without the usual transition. The dialogs of the scene before go first.
    void LoadScene(const std::string& sceneName) { BeginRoutine(CoLoadScene(sceneName)); }

    // Paints over the game in every frame, also while the menu is closed.
    void SetOverlay(std::function<void()> paint) { m_paintOverlay = std::move(paint); }

    // What is seen of the menu's page at the moment.
    const DebugControls& GetControls() const { return m_controls; }

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnQuitting() override;
    void OnDisabled() override;

    engine::Routine CoLoadScene(std::string sceneName);
    void HandleKeys();
    void ShowUnreportedException();
    void ChooseTab();
    void DescribeTabs(const std::vector<DebugTab>& tabs);
    void DescribeBuild();
    void Paint();

    engine::Container* m_services = nullptr;
    engine::DebugGui* m_gui = nullptr;
    engine::Input* m_input = nullptr;
    // None where nobody collects the log.
    LogCollector* m_logCollector = nullptr;
    GameStateObject* m_gameState = nullptr;

    std::vector<DebugTab> m_tabPages1;
    std::vector<DebugTab> m_tabPages2;
    const DebugTab* m_currentTab = nullptr;
    std::string m_tabNameToOpen;
    // The pages have not looked since the menu was closed.
    bool m_dirty = true;
    DebugControls m_tabs;
    DebugControls m_controls;
    // What was pressed waits for the next frame, because a scene that is being drawn must not change.
    std::function<void()> m_pressed;
    std::function<void()> m_paintOverlay;
};

}
