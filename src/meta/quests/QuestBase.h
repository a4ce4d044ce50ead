#pragma once
#include "engine/core/Clock.h"
#include "foundation/definitions/CurrencyType.h"
#include "meta/quests/QuestObjective.h"

namespace engine {
class SignalHub;
}

namespace zarn {

enum class QuestType { Daily = 0, DailyMaster = 1 };
BOOST_DESCRIBE_ENUM(QuestType, Daily, DailyMaster)

enum class QuestState {
    Active = 0,
    Expired = 1,
    // Done, and its reward waits.
    Completed = 2,
    Rewarded = 3,
    NotStarted = 4,
    // Its reward still waits, but other quests have taken its place.
    Pending = 5,
};
BOOST_DESCRIBE_ENUM(QuestState, Active, Expired, Completed, Rewarded, NotStarted, Pending)

struct QuestRewardItem {
    CurrencyType rewardType = CurrencyType::Unknown;
    int rewardCount = 0;
};
BOOST_DESCRIBE_STRUCT(QuestRewardItem, (), (rewardType, rewardCount))

// A task with a reward. Whoever shows it may keep it, and sees when it is no longer the player's.
class QuestBase {
public:
    using RewardItem = QuestRewardItem;

    explicit QuestBase(QuestType type)
        : questType(type)
    {
    }
    QuestBase(QuestBase&&) = default;
    virtual ~QuestBase() = default;

    QuestType questType;
    // Names the quest in the configuration; empty for the master quest.
    std::string uniqueId;
    QuestState state = QuestState::NotStarted;
    engine::UtcTime startTime;
    engine::UtcTime endTime;
    std::vector<QuestRewardItem> rewardItems;
    std::string iconId;
    int xpAmount = 0;
    QuestObjectives objectives;

    const QuestObjectives& GetObjectives() const { return objectives; }
    virtual bool CalculateIsCompleted() const = 0;
    // It was done in time, and the player has not taken its reward yet.
    bool IsRewardWaiting() const;
    // From 0 to 1.
    float CalculatePercentageCompleted() const;
    virtual std::string GetDisplayName() const;
    // These two are true when the quest has come further. It may be complete then, which the signals tell at once.
    virtual bool HandleObjectDestroyed(TileObjectType, engine::SignalHub&) { return false; }
    virtual bool HandleQuestCompleted(const QuestBase&, engine::SignalHub&) { return false; }

    // Only an active quest can become complete.
    void CheckIfCompleted(engine::SignalHub& signals);
    void DebugComplete(engine::SignalHub& signals);

    // The player whom it belongs to is gone.
    bool IsDisposed() const { return m_isDisposed; }
    void Dispose() { m_isDisposed = true; }

private:
    bool m_isDisposed = false;
    BOOST_DESCRIBE_CLASS(QuestBase, (), (questType, uniqueId, state, startTime, endTime, rewardItems, iconId, xpAmount, objectives), (), ())
};

}
