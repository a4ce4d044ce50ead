#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "meta/offers/BundleItem.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class ReceivableItemElement;
class ValueToText;

// One player in an event's ranking. What nobody sets does not show.
class LeaderboardItem : public engine::Component {
public:
    void SetPlayerName(const std::string& name);
    void SetPlayerAvatar(engine::ImageName avatar);
    void SetPosition(int rank);
    void SetTrophyAmount(int amount);
    void SetTrophyIcon(engine::ImageName icon);
    // There is room for a few.
    void AddReward(const BundleItem& reward);

private:
    void OnCreated() override;

    engine::Ref<engine::Text> m_playerName;
    engine::Ref<engine::Image> m_playerAvatar;
    engine::Ref<engine::Text> m_position;
    // Takes the position's place for the first few.
    engine::Ref<engine::Image> m_medal;
    std::vector<engine::ImageName> m_medals;
    engine::Ref<engine::SceneObject> m_trophies;
    engine::Ref<ValueToText> m_trophyAmount;
    engine::Ref<engine::Image> m_trophyIcon;
    std::vector<engine::Ref<ReceivableItemElement>> m_rewards;
    BOOST_DESCRIBE_CLASS(LeaderboardItem, (Component), (), (),
        (m_playerName, m_playerAvatar, m_position, m_medal, m_medals, m_trophies, m_trophyAmount, m_trophyIcon, m_rewards))

    std::size_t m_rewardCount = 0;
};

}
