#pragma once
#include "meta/quests/QuestManager.h"
#include "ui/popups/Popup.h"
#include <map>

namespace zarn {

class QuestView;
class ScrollList;

// Quests of earlier days that were done, but never paid. It stays until the player has taken every reward.
class PopupMissedQuests : public Popup {
public:
    void OnClaimButtonPressed(const QuestManager::Quest& quest);

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void UpdateView() override;
    void OnExitClosing() override;
    void OnRewardArrived(const engine::Ref<QuestView>& row);

    engine::Ref<ScrollList> m_quests;
    BOOST_DESCRIBE_CLASS(PopupMissedQuests, (Popup), (), (), (m_quests))

    QuestManager* m_questManager = nullptr;
    std::map<QuestManager::Quest, engine::Ref<QuestView>> m_viewDictionary;
    int m_effectsRunning = 0;
};

}
