#pragma once
#include "meta/inventory/ItemBundle.h"
#include "ui/popups/Popup.h"

namespace engine {
class Text;
}

namespace zarn {

class AnalyticsEvents;
class CalendarEventManager;
class EventTitle;
class NetworkManager;
class ReceivableItemElement;
class ZarnInventory;

// Tells which place the player has reached in an event that is over, and hands over the reward that the server has granted for it.
class PopupEOCClaim : public Popup {
public:
    void Claim();
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    // Without a reward there is nothing to see.
    void OnEnterOpened() override;

    void ShowEvent();
    void ShowRewards(const std::vector<BundleItem>& items);

    engine::Ref<engine::SceneObject> m_frame;
    engine::Ref<EventTitle> m_title;
    engine::Ref<engine::Text> m_position;
    engine::Ref<engine::Text> m_finishedMessage;
    engine::Ref<engine::Text> m_claimMessage;
    engine::Ref<engine::SceneObject> m_noRewardsMessage;
    engine::Ref<engine::SceneObject> m_rewardRow;
    std::vector<engine::Ref<ReceivableItemElement>> m_rewards;
    engine::Ref<engine::Button> m_claimButton;
    engine::Ref<engine::Text> m_claimLabel;
    BOOST_DESCRIBE_CLASS(PopupEOCClaim, (Popup), (), (),
        (m_frame, m_title, m_position, m_finishedMessage, m_claimMessage, m_noRewardsMessage, m_rewardRow, m_rewards, m_claimButton, m_claimLabel,
            Claim))

    AnalyticsEvents* m_analytics = nullptr;
    CalendarEventManager* m_calendarEvents = nullptr;
    NetworkManager* m_networkManager = nullptr;
    ZarnInventory* m_inventory = nullptr;
    std::string m_bundleId;
    // For which place; none when there is no reward.
    std::optional<EventRewardSourceData> m_source;
    std::vector<BundleItem> m_shownRewards;
};

}
