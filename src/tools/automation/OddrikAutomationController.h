#pragma once
#include "engine/scene/SceneObject.h"
#include "tools/automation/OddrikAutomationButton.h"
#include "tools/automation/TutorialFunnel.h"

namespace zarn {

class Bot;
class LevelWinCondition;
class Popup;
class PopupManager;
struct GameStateObject;

// Plays the whole game by itself, to find out where it fails: on every screen it presses one of the marked buttons, and it leaves the
// levels to the bot. Which buttons it likes is its play style. In the end the log tells how the levels went, and how far a new player
// was reported to have come.
class OddrikAutomationController : public engine::Component {
public:
    enum class EndCondition { None = 0, EndOfContent = 1 };
    // A play style.
    struct Config {
        struct Item {
            OddrikAutomationButton::Element element = OddrikAutomationButton::Element::None;
            int weight = 100;
        };

        std::string name = {};
        // Of all buttons that have none of their own. One that weighs nothing is never pressed.
        int defaultWeight = 100;
        EndCondition endCondition = EndCondition::None;
        std::vector<Item> items = {};
        // Only for a new player, and when the game was started for it.
        bool validateFunnel = false;
    };
    // How a run ended, as programs tell their shell.
    enum class Outcome { Finished = 0, Failed = 1, Stuck = 2, Unfinished = 3 };

    const std::vector<Config>& GetConfigs() const { return m_configs; }
    // The place of the play style with this name. Throws when there is none.
    int FindConfig(const std::string& name) const;
    bool IsOddrikActive() const { return m_isActive; }
    // Starts with that play style, or stops.
    void ToggleActive(int selection);
    // The game is over; stops if that has not happened yet.
    Outcome End();

    // One of those that can be pressed now, by chance and weight. False when there is none.
    bool PressRandomButton();
    bool PressRandomButton(const std::vector<OddrikAutomationButton*>& buttons);
    std::vector<OddrikAutomationButton*> GetValidButtons() const;
    bool IsValidButton(const OddrikAutomationButton& button) const;
    int GetButtonWeight(const OddrikAutomationButton& button) const;

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;

    void Start(int selection);
    void Stop();
    void Quit(Outcome outcome);
    // The player's progress has reached the last level that there is.
    bool IsEndOfSaga() const;

    void OnPopupOpened(Popup& popup);
    void OnPopupClosed(const Popup& popup);
    void OnLevelStarted();
    void OnLevelEnded(const LevelWinCondition& winCondition, const std::string& exitScreen);
    void ToggleBot(bool active);

    // Goes on with the newest screen that waits for an answer, or with the level.
    void GoOn();
    // How a screen is pressed; each kind has its own way.
    using Press = bool (OddrikAutomationController::*)();
    static Press FindPress(const Popup& screen);
    engine::Routine CoAnswer(engine::Ref<Popup> screen, Press press);
    // On the map, the next level's button stands out.
    bool PressMapButton();
    // While a piñata hangs there, nothing else is pressed.
    bool PressPinataButton();
    // A quest leads back to the map until it can be claimed.
    bool PressQuestButton();
    void ClickButton(OddrikAutomationButton& button);
    void DescribeStandstill() const;
    void CaptureScreenShot(const std::string& filename = {}) const;

    std::vector<Config> m_configs;
    BOOST_DESCRIBE_CLASS(OddrikAutomationController, (Component), (), (), (m_configs))

    engine::Container* m_services = nullptr;
    Bot* m_bot = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    PopupManager* m_popupManager = nullptr;

    const Config* m_currentConfig = nullptr;
    bool m_isActive = false;
    Outcome m_outcome = Outcome::Unfinished;
    // In the game's time.
    float m_timeFromPreviousClick = 0;
    bool m_levelOngoing = false;
    // Those that wait for an answer, newest last.
    std::vector<engine::Ref<Popup>> m_screens;
    engine::RoutineHandle m_answering;
    TutorialFunnel m_funnel;
    bool m_validatesFunnel = false;
};
BOOST_DESCRIBE_ENUM(OddrikAutomationController::EndCondition, None, EndOfContent)
BOOST_DESCRIBE_STRUCT(OddrikAutomationController::Config::Item, (), (element, weight))
BOOST_DESCRIBE_STRUCT(OddrikAutomationController::Config, (), (name, defaultWeight, endCondition, items, validateFunnel))

}
