#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Clock.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "meta/quests/QuestManager.h"
#include <optional>

namespace engine {
class Button;
class Image;
class Text;
}

namespace zarn {

class IconMappingGroup;
class RewardFlow;
class ValuesToText;

// One quest: what there is to do, how far the player has come, and what it brings. The whole of it is a button, which takes the reward or
// leads back to play.
class QuestView : public engine::Component {
public:
    enum class State { InProgress = 0, Claimable = 1, Claimed = 2 };

    struct QuestStateConfig {
        State state = State::InProgress;
        engine::ImageName buttonSprite = {};
        // Empty for none.
        std::string buttonText = {};
        bool buttonInteractable = false;
        bool showTimer = false;
        bool showProgress = false;
        // Seen in this state; what only other states name is hidden.
        std::vector<engine::Ref<engine::SceneObject>> decoration = {};
        BOOST_DESCRIBE_CLASS(QuestStateConfig, (), (state, buttonSprite, buttonText, buttonInteractable, showTimer, showProgress, decoration), (), ())
    };

    // Until the end time, if the view has room for it, it shows the time that is left.
    void SetQuest(const QuestBase& quest, std::optional<engine::UtcTime> endTime = {});
    State GetState() const { return m_state; }
    void SetState(State state);
    void SetProgression(int progress, int target);
    // Takes the place of what the button did before.
    void SetClaimButtonCallback(std::function<void()> callback);

    // For a quest that has just been paid: coins or gems fly to their counter, experience to the player's profile.
    void CreateParticleEffect(const QuestManager::QuestCompleteResponse& response, engine::Callback<> finishedCallback, float rate);
    void StartXpGainingAnimation(engine::Vec2 spawnPoint, engine::Callback<> onComplete);

    // "Finish all quests of the day", or what else the quest asks for.
    static std::string GetDescription(const QuestBase& quest, const ILocalization& localization);
    // The first objective's progress, and how much it takes.
    static std::pair<int, int> GetProgression(const QuestBase& quest);
    // Keeps a text showing hours, minutes and seconds until then, as long as it is in sight. Whole days do not show.
    static engine::Routine CoCountdown(const engine::Clock& clock, engine::UtcTime endTime, engine::Ref<engine::Text> text, std::string format);
    static constexpr const char* COUNTDOWN_FORMAT = "{0}:{1:D2}:{2:D2}";

private:
    void Inject(engine::Container& container) override;
    void SetReward(const QuestBase& quest);

    engine::Ref<engine::Text> m_description;
    engine::Ref<engine::Text> m_rewardAmount;
    engine::Ref<engine::Text> m_rewardAmountXP;
    engine::OptionalRef<engine::Text> m_timeLeft;
    engine::OptionalRef<ValuesToText> m_progress;
    engine::OptionalRef<engine::Image> m_progressBar;
    engine::OptionalRef<engine::Image> m_questIcon;
    engine::Ref<engine::Button> m_claimButton;
    engine::Ref<engine::Image> m_claimButtonImage;
    engine::Ref<engine::Text> m_claimButtonText;
    engine::Ref<RewardFlow> m_rewardFlow;
    std::vector<QuestStateConfig> m_states{{.state = State::InProgress}, {.state = State::Claimable}, {.state = State::Claimed}};
    BOOST_DESCRIBE_CLASS(QuestView, (Component), (), (),
        (m_description, m_rewardAmount, m_rewardAmountXP, m_timeLeft, m_progress, m_progressBar, m_questIcon, m_claimButton, m_claimButtonImage,
            m_claimButtonText, m_rewardFlow, m_states))

    ILocalization* m_localization = nullptr;
    const IconMappingGroup* m_questIcons = nullptr;
    State m_state = State::InProgress;
    engine::RoutineHandle m_countdown;
    int m_xpGained = 0;
};
BOOST_DESCRIBE_ENUM(QuestView::State, InProgress, Claimable, Claimed)

}
