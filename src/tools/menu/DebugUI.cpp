/*
 * Keeps the development menu alive over the scenes, in three steps per frame. OnUpdate handles the
 * keys and then runs the press that was stored last; OnLateUpdate describes the tabs and the
 * current page anew in m_tabs and m_controls; Paint, which the DebugGui calls back, draws those
 * two lists and stores what was pressed in m_pressed for the next OnUpdate. Whether the menu is
 * open is kept in the shared game state, not here.
 */
#include "tools/menu/DebugUI.h"
#include "engine/ui/DebugGui.h"
#include "engine/ui/Input.h"
#include "screens/Scenes.h"
#include "services/BuildConfig.h"
#include "services/LogCollector.h"
#include "services/Orvel.h"
#include "services/levels/GameManager.h"
#include "tools/automation/OddrikAutomationController.h"
#include "tools/menu/AnimationsPage.h"
#include "tools/menu/BotPage.h"
#include "tools/menu/CheatsPage.h"
#include "tools/menu/CrashPage.h"
#include "tools/menu/DebugPainter.h"
#include "tools/menu/InputPage.h"
#include "tools/menu/LevelCheats.h"
#include "tools/menu/LevelsPage.h"
#include "tools/menu/LogsPage.h"
#include "tools/menu/MapCheats.h"
#include "tools/menu/OddrikPage.h"
#include "tools/menu/OrvelPage.h"
#include "tools/menu/PopupsPage.h"
#include "tools/menu/QuestTester.h"
#include "tools/menu/ScreenShotSequence.h"
#include "tools/menu/SoundsPage.h"
#include "tools/menu/StatsPage.h"
#include "ui/popups/PopupManager.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

// Of the screen's shorter side.
constexpr float OPENER_SIZE = 0.08F;
// In units: what stays free above the menu, and above and below it together.
constexpr float TOP = 30;
// Taken from the longer side, while TOP is taken from the height as the device is held. With sides
// of 360 and 780 units, upright gives min(680, 750) = 680, and on its side min(680, 330) = 330.
constexpr float MARGINS = 100;

}

void DebugUI::Inject(Container& container)
{
    m_services = &container;
    container.Get(m_gui, m_input);
    m_logCollector = container.Find<LogCollector>();
    container.Get(m_gameState);
    // A touch beside the menu is none for the game.
    m_input->AddLock([menu = Ref<const DebugUI>(this)] { return menu && menu->IsOpen(); });
}

bool DebugUI::IsOpen() const { return m_gameState->isDebugMenuOpen; }
void DebugUI::SetOpen(bool isOpen) { m_gameState->isDebugMenuOpen = isOpen; }

void DebugUI::OnCreated()
{
    SceneObject& object = GetObject();
    // These stand on the first page.
    object.Add<LevelCheats>();
    object.Add<MapCheats>();
    object.Add<ScreenShotSequence>();
    // The names are also keys for FindTabByName: ShowUnreportedException looks for "Logs". Both
    // lists must stay unchanged after this, because m_currentTab and the tab buttons point at
    // their elements.
    m_tabPages1 = {
        {"Cheats", &object.Add<CheatsPage>()},
        {"Popups", &object.Add<PopupsPage>()},
        {"Orvel", &object.Add<OrvelPage>()},
        {"Bot", &object.Add<BotPage>()},
        {"Oddrik", &object.Add<OddrikPage>()},
        {"Sounds", &object.Add<SoundsPage>()},
        {"Stats", &object.Add<StatsPage>()},
    };
    m_tabPages2 = {
        {"Logs", &object.Add<LogsPage>()},
        {"Quests", &object.Add<QuestTester>()},
        {"Levels", &object.Add<LevelsPage>()},
        {"Animations", &object.Add<AnimationsPage>()},
        {"Crashes", &object.Add<CrashPage>()},
        {"Input", &object.Add<InputPage>()},
    };
}

void DebugUI::OnEnabled()
{
    m_gui->Open([this] { Paint(); });
}

void DebugUI::OnDisabled() { m_gui->Close(); }

void DebugUI::OnQuitting()
{
    if (m_logCollector)
        m_logCollector->FlushToFile();
}

// Searches the first row of tabs, then the second, so the earlier one wins if a name occurs twice.
// The result points into those lists and is not a copy.
const DebugUI::DebugTab* DebugUI::FindTabByName(std::string_view name) const
{
    for (const std::vector<DebugTab>* tabs : {&m_tabPages1, &m_tabPages2})
        if (const auto found = std::ranges::find(*tabs, name, &DebugTab::name); found != tabs->end())
            return &*found;
    return nullptr;
}

// The number is not checked here. GoToPreparedLevel afterwards judges by levelSequenceName, so the
// preparation must come first.
void DebugUI::GotoLevel(int targetSagaLevel)
{
    m_services->Get<GameManager>().PrepareSagaLevel(targetSagaLevel);
    GoToPreparedLevel();
}

void DebugUI::GoToPreparedLevel()
{
    // Closed before the check, so the menu also goes away when there is no level to start.
    SetOpen(false);
    if (m_gameState->levelSequenceName.empty())
        return LogWarning("There is no such level.");
    m_services->Get<PopupManager>().CloseAllPopups();
    m_services->Get<GameManager>().HandleLevelStart();
    m_services->Get<Scenes>().GoToLevel();
}

// The name is taken by value because the routine goes on after its caller has returned, when a
// reference might no longer hold.
Routine DebugUI::CoLoadScene(std::string sceneName)
{
    auto& popups = m_services->Get<PopupManager>();
    popups.CloseAllPopups();
    // Otherwise the map's menu bar would wait for ever for the tab that was taken away.
    co_await NextFrame();
    co_await Until([&popups] { return !popups.IsAnyPopupOpen(); });
    m_services->Get<Scenes>().LoadScene(sceneName);
}

void DebugUI::OnUpdate()
{
    HandleKeys();
    ShowUnreportedException();
    // Emptied before it is called, so an action runs once, and one that stores a new press does
    // not lose it.
    if (m_pressed)
        std::exchange(m_pressed, nullptr)();
}

// Works with the menu open or closed. The level keys count from the level in the game state: at
// 12, PageUp goes to 13 and PageDown to 11.
void DebugUI::HandleKeys()
{
    if (m_input->IsPressed(Key('d')))
        SetOpen(!IsOpen());
    if (m_input->IsPressed(Key::PageUp))
        GotoLevel(m_gameState->levelSequenceNumber + 1);
    if (m_input->IsPressed(Key::PageDown))
        GotoLevel(m_gameState->levelSequenceNumber - 1);
    if (m_input->IsPressed(Key('x')))
        GetObject().Get<LevelCheats>()->CheatClearCurrentScreen();
}

void DebugUI::ShowUnreportedException()
{
    // These returns leave the mark in the collector, so an exception that comes while the menu is
    // open is shown after it has been closed.
    if (IsOpen() || !m_logCollector || !m_logCollector->HasUnreportedException())
        return;
    // It would keep the automation from playing on.
    if (m_services->Get<OddrikAutomationController>().IsOddrikActive())
        return;
    SetOpen(true);
    m_currentTab = FindTabByName("Logs");
    // Without this the menu would open again in the frame after it was closed.
    m_logCollector->SetHasUnreportedException(false);
}

// Both lists begin empty in each frame, so nothing old is left in GetControls while the menu is
// closed. The tab must be chosen before the tabs are described, which mark it, and before its page
// is drawn.
void DebugUI::OnLateUpdate()
{
    m_tabs = {};
    m_controls = {};
    if (!IsOpen()) {
        m_dirty = true;
        return;
    }
    ChooseTab();
    // Set during the closed frames and taken back here, so the pages refresh once per opening.
    // Pages other than the current one are included, because changing the tab does not refresh.
    if (std::exchange(m_dirty, false))
        for (DebugPage* page : GetObject().GetAllInChildren<DebugPage>())
            page->Refresh();
    DescribeTabs(m_tabPages1);
    DescribeTabs(m_tabPages2);
    m_currentTab->page->Draw(m_controls);
    DescribeBuild();
}

void DebugUI::ChooseTab()
{
    // The wish is used up here; otherwise it would pull the menu back to that tab in every frame.
    // An unknown name gives null, and the first tab steps in below.
    if (!m_tabNameToOpen.empty())
        m_currentTab = FindTabByName(std::exchange(m_tabNameToOpen, {}));
    if (!m_currentTab)
        m_currentTab = &m_tabPages1.front();
}

void DebugUI::DescribeTabs(const std::vector<DebugTab>& tabs)
{
    m_tabs.Row();
    for (const DebugTab& tab : tabs)
        m_tabs.SimpleButton(tab.name, [this, &tab] { m_currentTab = &tab; }).Select(&tab == m_currentTab);
}

void DebugUI::DescribeBuild()
{
    const BuildConfig& build = m_services->Get<BuildConfig>();
    m_controls.Row().Label(build.buildVersion + " " + build.gitCommit);
    if (const Orvel& orvel = m_services->Get<Orvel>(); orvel.GetSession())
        m_controls.Row().Label(orvel.GetAccountId()).Row().Label(orvel.GetFBUserId());
}

void DebugUI::Paint()
{
    if (m_paintOverlay)
        m_paintOverlay();
    // Nothing of the menu is on the photographs that it takes.
    if (m_gameState->screenShotSequenceActive && !IsOpen())
        return;
    const DebugPainter::Sizes sizes = DebugPainter::GetSizes();
    // PaintButton wants pixels. With 360 units at 3 pixels each this is 1080, the button is 86.4
    // wide, and it begins at 496.8.
    const float shorterSide = sizes.Sw * sizes.scale;
    const float side = OPENER_SIZE * shorterSide;
    if (DebugPainter::PaintButton("D", {.x = (shorterSide - side) / 2, .width = side, .height = side}))
        m_pressed = [this] { SetOpen(!IsOpen()); };
    // The menu may have been opened after the last OnLateUpdate; then there are no rows to paint
    // yet.
    if (!IsOpen() || m_tabs.GetRows().empty())
        return;
    // Also within a screen that is wider than high.
    const DebugPainter::Area area{.y = TOP, .width = sizes.Sw, .height = std::min(sizes.Sh - MARGINS, sizes.height - TOP)};
    // An empty function means that nothing was touched, and must not overwrite a press on the
    // opener above.
    if (std::function<void()> pressed = DebugPainter::PaintWindow("DebugUI", area, m_tabs, m_controls))
        m_pressed = std::move(pressed);
}

}
