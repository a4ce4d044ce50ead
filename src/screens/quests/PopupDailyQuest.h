#pragma once
#include "meta/quests/QuestManager.h"
#include "ui/popups/Popup.h"
#include <map>

namespace engine {
class Image;
class Text;
}

namespace zarn {

class GachaManager;
class Mailbox;
class QuestView;
class ScrollList;
class ValuesToText;

// The map's tab of today's quests. Whoever has done them all also gets the reward of the master quest.
class PopupDailyQuest : public Popup {
public:
    // Takes the reward of a quest that is done, and otherwise leads back to the map, to play.
    void OnButtonPress(const QuestManager::Quest& quest);
    void OpenPinataViewIfOnlineAndEnoughTokens();

private:
    using Responses = std::vector<QuestManager::QuestCompleteResponse>;

    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void UpdateView() override;
    void OnExitClosing() override;

    void AddRows();
    void ShowMasterQuest();
    void OpenMissedQuests();
    void OpenMasterQuestComplete();
    // The menu bar's badge, the bar of quests that are paid, and the countdown in place of the quests when all are.
    void Refresh();
    void ShowProgress();

    void OnClaimSuccess(const Responses& responses, const QuestManager::Quest& quest);
    void FlyReward(const QuestManager::QuestCompleteResponse& response, QuestView& view);
    void OnRewardArrived(const std::shared_ptr<GlobalInputLock>& lock);
    // All others of the day are paid, and its own reward waits.
    bool MasterQuestComplete() const;
    bool AreAllQuestsRewarded() const;

    engine::Ref<ScrollList> m_quests;
    engine::Ref<engine::SceneObject> m_questsContainer;
    engine::Ref<QuestView> m_masterQuestView;
    engine::Ref<engine::SceneObject> m_allQuestsComplete;
    engine::Ref<engine::Text> m_timer;
    engine::Ref<engine::Image> m_progressBar;
    engine::Ref<ValuesToText> m_valuesToText;
    BOOST_DESCRIBE_CLASS(PopupDailyQuest, (Popup), (), (),
        (m_quests, m_questsContainer, m_masterQuestView, m_allQuestsComplete, m_timer, m_progressBar, m_valuesToText,
            OpenPinataViewIfOnlineAndEnoughTokens))

    QuestManager* m_questManager = nullptr;
    const GachaManager* m_gachaManager = nullptr;
    Mailbox* m_mailbox = nullptr;
    std::map<QuestManager::Quest, engine::Ref<QuestView>> m_viewDictionary;
    engine::RoutineHandle m_countdown;
    int m_currencyFlowsRunning = 0;
};

}
