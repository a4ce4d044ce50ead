/*
 * Drives the game from two sides. Signals about popups and levels keep m_screens and
 * m_levelOngoing up to date and call GoOn, which answers the newest screen, wakes the bot or
 * presses some button. OnUpdate measures the time without progress: after a short wait it calls
 * GoOn again, and after a long one it ends the run as stuck. Start chooses the play style that
 * weighs the buttons, and Stop cleans up and writes the logs. End turns the outcome and the error
 * log into one result.
 */
#include "tools/automation/OddrikAutomationController.h"
#include "engine/core/UserFolder.h"
#include "engine/draw/Painter.h"
#include "engine/scene/ComponentType.h"
#include "foundation/signals/BotSetup.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/bot/Bot.h"
#include "meta/tutorials/TutorialManager.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/gifts/PopupPinata.h"
#include "screens/level/PopupLevelCompleted.h"
#include "screens/map/PopupMainHub.h"
#include "screens/quests/PopupDailyQuest.h"
#include "screens/quests/PopupMissedQuests.h"
#include "screens/quests/QuestView.h"
#include "services/BuildConfig.h"
#include "services/LogCollector.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "ui/PopupSignals.h"
#include "ui/popups/PopupManager.h"
#include "ui/transition/TransitionEffect.h"
#include <algorithm>
#include <array>
#include <filesystem>
#include <typeindex>
#include <unordered_map>

using namespace engine;

namespace zarn {

static const ComponentType<OddrikAutomationController> TYPE;

namespace {

using Element = OddrikAutomationButton::Element;

// In seconds of the game's time. Whoever waits longer for the game to go on thinks that it has stopped.
constexpr float INACTIVE_TIMEOUT = 30;
// Leaves several further tries before INACTIVE_TIMEOUT: they begin after 5 seconds and may go on
// until 30.
constexpr float PATIENCE = 5;
// A player looks at a screen before the first tap, and waits for what a tap does.
constexpr float SETTLING = 1;
constexpr float BOT_SPEED = 10;

}

void OddrikAutomationController::Inject(Container& container)
{
    m_services = &container;
    container.Get(m_bot, m_gameStateObject, m_popupManager);
}

void OddrikAutomationController::OnCreated()
{
    // Wraps a handler so that it does nothing while the automation is off. The listeners stay
    // registered for good, and the player's own game passes them by.
    const auto whileActive = [this](auto call) {
        return [this, call](auto&&... what) {
            if (m_isActive)
                call(what...);
        };
    };
    Listen<GameSignals::TutorialStepStarted>(whileActive([this](const auto& parameters) { m_funnel.AddToFunnelSequence(parameters); }));
    Listen<GameSignals::PopupOpened>(whileActive([this](Popup& popup) { OnPopupOpened(popup); }));
    Listen<GameSignals::PopupClosed>(whileActive([this](const Popup& popup) { OnPopupClosed(popup); }));
    Listen<GameSignals::GameStarted>(whileActive([this](StartCondition) { OnLevelStarted(); }));
    Listen<GameSignals::LevelCompleted>(whileActive([this](const LevelWinCondition& end) { OnLevelEnded(end, "completed"); }));
    Listen<GameSignals::LevelFailed>(whileActive([this](const LevelWinCondition& end) { OnLevelEnded(end, "failed"); }));
    // As long as there are turns, also those of an opponent's booster, the game goes on.
    Listen<GameSignals::MovesLeftChanged>([this] { m_timeFromPreviousClick = 0; });
}

// The result is what ToggleActive expects as its selection. If two styles share a name, the first
// one counts.
int OddrikAutomationController::FindConfig(const std::string& name) const
{
    const auto found = std::ranges::find(m_configs, name, &Config::name);
    if (found != m_configs.end())
        return static_cast<int>(found - m_configs.begin());
    std::string names;
    for (const Config& config : m_configs)
        names += (names.empty() ? "" : ", ") + config.name;
    throw std::invalid_argument("there is no play style '" + name + "', only " + names);
}

void OddrikAutomationController::ToggleActive(int selection)
{
    if (m_isActive)
        Stop();
    else
        Start(selection);
}

// Presses nothing itself. The first action comes from a popup that opens or a level that starts,
// or else from OnUpdate once PATIENCE has passed.
void OddrikAutomationController::Start(int selection)
{
    m_isActive = true;
    // Points into m_configs, so that list must not change while a style is in use.
    m_currentConfig = &m_configs.at(static_cast<std::size_t>(selection));
    m_timeFromPreviousClick = 0;
    m_outcome = Outcome::Unfinished;
    m_funnel = {};
    // Whoever has come some way before takes only the rest of it.
    const bool isNewPlayer
        = m_services->Get<TutorialManager>().GetFunnelTutorialStep() == 0 && !m_services->Get<GameProgress>().LevelPlayedBefore(1, 1);
    // Decided once at the start, because the run itself moves the tutorial and the levels on, and
    // the player would no longer count as new at the end.
    m_validatesFunnel = m_currentConfig->validateFunnel && m_services->Get<BuildConfig>().autoRunOddrik && isNewPlayer;
    LogInfo("[Oddrik] Started with mode: " + m_currentConfig->name);
}

void OddrikAutomationController::Stop()
{
    // Comes first, so that signals sent during the cleanup no longer reach the guarded handlers.
    m_isActive = false;
    m_answering.Stop();
    m_screens.clear();
    m_levelOngoing = false;
    // Also brings the clock back to normal speed, which would otherwise stay at that of the bot.
    ToggleBot(false);
    m_bot->WriteFinalLogs();
    m_funnel.WriteTutorialSequenceLog();
    if (!m_validatesFunnel)
        return;
    const bool isValid = m_funnel.ValidateFunnel();
    LogInfo(std::string("Valid funnel: ") + (isValid ? "True" : "False"));
}

void OddrikAutomationController::Quit(Outcome outcome)
{
    // Stop leaves the outcome alone, so End can still read it after the runtime has quit. A run
    // that is stopped by hand keeps Unfinished from Start.
    m_outcome = outcome;
    Stop();
    GetRuntime().Quit();
}

OddrikAutomationController::Outcome OddrikAutomationController::End()
{
    if (m_isActive)
        Stop();
    // A wrong funnel stands among them.
    const auto* log = m_services->Find<LogCollector>();
    const bool hasErrors = log && !log->GetErrorLog(0).empty();
    // Stuck outranks errors, and errors outrank the rest: a finished run with a filled error log
    // gives Failed, a stuck one stays Stuck. Without a log collector there are no errors to count.
    return hasErrors && m_outcome != Outcome::Stuck ? Outcome::Failed : m_outcome;
}

void OddrikAutomationController::OnUpdate()
{
    if (!m_isActive)
        return;
    m_timeFromPreviousClick += GetClock().GetDelta();
    if (m_timeFromPreviousClick > INACTIVE_TIMEOUT) {
        // Both records must be made before Quit, since Stop empties the list of screens that the
        // description names.
        DescribeStandstill();
        CaptureScreenShot();
        return Quit(Outcome::Stuck);
    }
    // GoOn does not reset the time by itself; a click or a signal does. If it finds nothing to
    // press, it is called again on the following frames until the timeout. A running answer is
    // left to finish its waits, but the timeout still counts for it.
    if (m_timeFromPreviousClick > PATIENCE && !m_gameStateObject->isDebugMenuOpen && !m_bot->IsAiming() && !m_answering.IsRunning())
        GoOn();
}

void OddrikAutomationController::DescribeStandstill() const
{
    std::string place = "[Oddrik] Nothing happens any more";
    if (const Ref<LevelManager>& level = m_gameStateObject->levelManager)
        place += " in " + m_gameStateObject->levelSequenceName + ", " + std::string(level->GetState()) + ", "
            + std::string(level->GetGridInput().GetState());
    // A screen may have been destroyed since it was listed, so each reference is tested first.
    for (const Ref<Popup>& screen : m_screens)
        if (screen)
            place += ", " + screen->GetObject().GetName();
    LogWarning(place);
}

void OddrikAutomationController::OnPopupOpened(Popup& popup)
{
    LogInfo("[Oddrik] " + popup.GetObject().GetName() + " Opened.");
    m_timeFromPreviousClick = 0;
    // The others only tell something, and the game goes on below them.
    if (popup.GetOverlayType() == OverlayType::None && !popup.GetObject().GetInChildren<OddrikAutomationButton>())
        return;
    // Screens are answered at normal speed and with the bot at rest. GoOn wakes it again when the
    // last screen is gone and the level is still on.
    ToggleBot(false);
    m_screens.push_back(&popup);
    GoOn();
}

void OddrikAutomationController::OnPopupClosed(const Popup& popup)
{
    LogInfo("[Oddrik] " + popup.GetObject().GetName() + " Closed.");
    m_timeFromPreviousClick = 0;
    if (m_currentConfig->endCondition == EndCondition::EndOfContent && dynamic_cast<const PopupLevelCompleted*>(&popup) && IsEndOfSaga())
        return Quit(Outcome::Finished);
    // Also drops references to screens that no longer exist.
    std::erase_if(m_screens, [&](const Ref<Popup>& screen) { return !screen || screen.Get() == &popup; });
    // With no screen left and no level on, nothing is pressed at once; OnUpdate takes over after
    // PATIENCE.
    if (!m_screens.empty() || m_levelOngoing)
        GoOn();
}

// Called for the signal, and by GoOn when a level is already waiting for input, as when the
// automation is started in the middle of one. The level manager must exist, because ToggleBot
// reads the turns from it.
void OddrikAutomationController::OnLevelStarted()
{
    LogInfo("[Oddrik] Level Started");
    m_levelOngoing = true;
    ToggleBot(true);
    m_bot->NewLevelLog();
    m_bot->CollectLevelBaseData();
}

// Without the bot, the level goes on to its end as it does for every player.
void OddrikAutomationController::OnLevelEnded(const LevelWinCondition& winCondition, const std::string& exitScreen)
{
    LogInfo("[Oddrik] Level Completed");
    const GameGrid& grid = m_gameStateObject->levelManager->GetLogic().GetGrid();
    m_bot->AddLevelData(m_services->Get<AnalyticsEvents>().GetLevelEndParameters(winCondition, nullptr, grid, exitScreen));
    m_bot->StoreCurrentLogs();
    // Cleared so that screens closing after the level do not make GoOn wake the bot.
    m_levelOngoing = false;
    ToggleBot(false);
}

// May be called again while the bot is already on: the clock gets the same scale, and the setup
// goes out anew with the current number of turns. If a popup interrupts a level with 7 turns left,
// the bot goes on with a limit of 7. When switching off, mode and limit keep their defaults and no
// level is needed.
void OddrikAutomationController::ToggleBot(bool active)
{
    GetRuntime().GetClock().SetScale(active ? BOT_SPEED : 1);
    BotSetup setup{.startLevel = 1, .endLevel = 1, .cheatMoreMoves = false, .preserveLogs = true};
    if (active) {
        setup.mode = BotMode::BiggestGroup;
        // The level keeps its turns.
        setup.moveLimit = m_gameStateObject->levelManager->GetLogic().GetWinCondition().GetRemainingTurnCount();
    }
    Dispatch<GameSignals::BotActive>(setup);
}

bool OddrikAutomationController::IsEndOfSaga() const
{
    const GameProgress& progress = m_services->Get<GameProgress>();
    const IChapterDatabase& chapters = m_services->Get<IChapterDatabase>();
    // Both numbers count through all chapters, so they can be compared directly.
    return chapters.GetSagaLevelNumber(progress.GetCurrentChapter(), progress.GetLastLevel()) >= chapters.GetEndOfContentLevel();
}

void OddrikAutomationController::GoOn()
{
    // Only one answer runs at a time; a newer screen takes over from the one below it.
    m_answering.Stop();
    const Ref<LevelManager>& level = m_gameStateObject->levelManager;
    if (!m_screens.empty())
        m_answering = BeginRoutine(CoAnswer(m_screens.back(), FindPress(*m_screens.back())));
    else if (m_levelOngoing && level)
        ToggleBot(true);
    else if (level && level->GetGridInput().IsReadyForInput())
        OnLevelStarted();
    else
        PressRandomButton();
}

OddrikAutomationController::Press OddrikAutomationController::FindPress(const Popup& screen)
{
    static const std::unordered_map<std::type_index, Press> PRESSES{
        {typeid(PopupMainHub), &OddrikAutomationController::PressMapButton},
        {typeid(PopupPinata), &OddrikAutomationController::PressPinataButton},
        {typeid(PopupDailyQuest), &OddrikAutomationController::PressQuestButton},
        {typeid(PopupMissedQuests), &OddrikAutomationController::PressQuestButton},
    };
    // Looks up the exact dynamic type, so a class derived from one of these popups is not found
    // and needs an entry of its own.
    const auto press = PRESSES.find(typeid(screen));
    // The cast picks the overload without parameters, the only one that fits Press.
    return press == PRESSES.end() ? static_cast<Press>(&OddrikAutomationController::PressRandomButton) : press->second;
}

// Some screens take several taps.
Routine OddrikAutomationController::CoAnswer(Ref<Popup> screen, Press press)
{
    // The popup can close or vanish during the waits, so it is tested anew before each round.
    while (screen && !screen->IsClosed()) {
        co_await Until([this] { return !m_popupManager->GetTransition().IsActive(); });
        // Waits at least SETTLING: a screen that asks for 0.4 seconds gets 1, one that asks for 3
        // gets 3.
        co_await Seconds(std::max(SETTLING, screen ? screen->GetWait() : 0));
        (this->*press)();
    }
}

// Gives the next level's button a type of its own for a single draw, so that a play style can
// weigh it apart from the other levels. With level 41 as the last one won, it looks for the button
// named "42".
bool OddrikAutomationController::PressMapButton()
{
    const GameProgress& progress = m_services->Get<GameProgress>();
    const int lastWon = m_services->Get<IChapterDatabase>().GetSagaLevelNumber(progress.GetCurrentChapter(), progress.GetLastLevel());
    const std::string next = std::to_string(lastWon + 1);
    // Filtered while the button still has the type GoToLevel. A style that gives this type no
    // weight therefore never finds the next level here.
    const std::vector<OddrikAutomationButton*> buttons = GetValidButtons();
    const auto level = std::ranges::find_if(buttons, [&](const OddrikAutomationButton* button) {
        return button->GetElementType() == Element::GoToLevel && button->GetObject().GetName() == next;
    });
    if (level == buttons.end())
        return PressRandomButton(buttons);
    (*level)->SetElementType(Element::GoToCurrentLevel);
    const bool hasPressed = PressRandomButton(buttons);
    (*level)->SetElementType(Element::GoToLevel);
    // By now the button has its usual type back, so that the next draw does not take an old level
    // for the current one.
    return hasPressed;
}

bool OddrikAutomationController::PressPinataButton()
{
    constexpr std::array OF_PINATAS{
        Element::PinataSkip, Element::PinataClaim, Element::PinataPrice, Element::PinataClose, Element::NavigationClose, Element::ForceClick};
    std::vector<OddrikAutomationButton*> buttons = GetValidButtons();
    // The others are removed, not just weighed less: if none of these can be pressed, the answer
    // is false and the routine tries again later. Among those left, the style's weights still
    // decide.
    std::erase_if(buttons, [&](const OddrikAutomationButton* button) { return std::ranges::count(OF_PINATAS, button->GetElementType()) == 0; });
    return PressRandomButton(buttons);
}

bool OddrikAutomationController::PressQuestButton()
{
    // The types are set anew before every press, because a quest may have become claimable in the
    // meantime. It must happen before the draw, which collects buttons by weight, and None weighs
    // nothing.
    for (const QuestView* quest : GetObject().GetTree().GetRoot().GetAllInChildren<QuestView>())
        if (auto* button = quest->GetObject().Get<OddrikAutomationButton>())
            button->SetElementType(quest->GetState() == QuestView::State::Claimable ? Element::QuestsClaim : Element::None);
    return PressRandomButton();
}

bool OddrikAutomationController::PressRandomButton() { return PressRandomButton(GetValidButtons()); }

// A draw by weight: each button owns a stretch of the total as long as its weight. With weights
// 100, 300 and 50, a draw of 350 becomes 250 after the first and -50 after the second, so the
// second is pressed. An empty list gives false.
bool OddrikAutomationController::PressRandomButton(const std::vector<OddrikAutomationButton*>& buttons)
{
    int total = 0;
    for (const OddrikAutomationButton* button : buttons)
        total += GetButtonWeight(*button);
    int drawn = GetRuntime().GetRandom().Range(0, total);
    for (OddrikAutomationButton* button : buttons) {
        drawn -= GetButtonWeight(*button);
        if (drawn >= 0)
            continue;
        ClickButton(*button);
        return true;
    }
    return false;
}

std::vector<OddrikAutomationButton*> OddrikAutomationController::GetValidButtons() const
{
    std::vector<OddrikAutomationButton*> buttons = GetObject().GetTree().GetRoot().GetAllInChildren<OddrikAutomationButton>();
    std::erase_if(buttons, [this](const OddrikAutomationButton* button) { return !IsValidButton(*button); });
    return buttons;
}

bool OddrikAutomationController::IsValidButton(const OddrikAutomationButton& button) const
{
    // The weight comes first, which spares the search for obstacles for buttons that the style
    // rules out.
    return GetButtonWeight(button) > 0 && button.IsClickable();
}

// Needs a current play style for every type but None, so Start must have run before.
int OddrikAutomationController::GetButtonWeight(const OddrikAutomationButton& button) const
{
    if (button.GetElementType() == OddrikAutomationButton::Element::None)
        return 0;
    // A style's own entry wins over the default, even when it is 0: with a default of 100 and
    // ShopBuy at 0, ShopBuy is never pressed while unlisted types weigh 100. Of two entries for
    // the same type, the first counts.
    const auto item = std::ranges::find(m_currentConfig->items, button.GetElementType(), &Config::Item::element);
    return item == m_currentConfig->items.end() ? m_currentConfig->defaultWeight : item->weight;
}

void OddrikAutomationController::ClickButton(OddrikAutomationButton& button)
{
    LogInfo("[Oddrik] Automation clicking: " + button.GetObject().GetName() + " (" + std::string(GetEnumeratorName(button.GetElementType())) + ")");
    button.Click();
    // Every tap counts as progress for OnUpdate, whatever comes of it.
    m_timeFromPreviousClick = 0;
}

// Does nothing when there is no user folder. An empty name stands for the default one, which the
// standstill uses.
void OddrikAutomationController::CaptureScreenShot(const std::string& filename) const
{
    const auto* folder = m_services->Find<UserFolder>();
    if (!folder)
        return;
    const std::filesystem::path path = folder->GetPath("screenshots/" + (filename.empty() ? "oddrik-automation-capture" : filename) + ".png");
    // Makes the folder before the picture is written into it; one that already exists is no error.
    std::filesystem::create_directories(path.parent_path());
    m_services->Get<Painter>().SavePng(path.string());
}

}
