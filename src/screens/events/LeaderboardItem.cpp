/*
 * Fills one row of a ranking piece by piece. OnCreated hides the optional parts, and the setters
 * switch theirs on again, so a row for a free place needs just a name. Rewards take the slots from
 * the front, with m_rewardCount as the next free one; it only grows, so a row is meant to be
 * filled once.
 */
#include "screens/events/LeaderboardItem.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/widgets/ReceivableItemElement.h"
#include "ui/widgets/ValueToText.h"

using namespace engine;

namespace zarn {

static const ComponentType<LeaderboardItem> TYPE;

void LeaderboardItem::OnCreated()
{
    m_position->GetObject().SetActive(false);
    m_medal->GetObject().SetActive(false);
    m_trophies->SetActive(false);
    m_playerAvatar->GetObject().SetActive(false);
    for (const Ref<ReceivableItemElement>& reward : m_rewards)
        reward->GetObject().SetActive(false);
}

void LeaderboardItem::SetPlayerName(const std::string& name) { m_playerName->SetText(name); }

void LeaderboardItem::SetPlayerAvatar(ImageName avatar)
{
    m_playerAvatar->SetPicture(avatar);
    m_playerAvatar->GetObject().SetActive(true);
}

void LeaderboardItem::SetPosition(int rank)
{
    // With three medals, ranks 1 to 3 show m_medals[0] to m_medals[2], and rank 4 shows the text
    // "#4". The lower bound keeps rank - 1 from going below zero.
    const bool hasMedal = rank >= 1 && rank <= static_cast<int>(m_medals.size());
    m_position->GetObject().SetActive(!hasMedal);
    m_position->SetText("#" + std::to_string(rank));
    m_medal->GetObject().SetActive(hasMedal);
    if (hasMedal)
        m_medal->SetPicture(m_medals[static_cast<std::size_t>(rank - 1)]);
}

void LeaderboardItem::SetTrophyAmount(int amount)
{
    m_trophies->SetActive(true);
    m_trophyAmount->SetValue(amount);
}

// The icon alone doesn't make the trophies visible; SetTrophyAmount does that.
void LeaderboardItem::SetTrophyIcon(ImageName icon) { m_trophyIcon->SetPicture(icon); }

void LeaderboardItem::AddReward(const BundleItem& reward)
{
    if (m_rewardCount == m_rewards.size())
        return LogError("Not enough leaderboard reward slots");
    ReceivableItemElement& slot = *m_rewards[m_rewardCount];
    // A reward without an icon leaves m_rewardCount as it is, so the next one tries the same slot
    // and the row has no gap.
    if (!slot.SetItem(reward.type, reward.id, reward.amount))
        return LogError(FormatText("Icon for {0} '{1}' reward not found", GetEnumeratorName(reward.type), reward.id));
    slot.GetObject().SetActive(true);
    m_rewardCount++;
}

}
