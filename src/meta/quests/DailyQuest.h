#pragma once
#include "meta/quests/QuestBase.h"

namespace zarn {

// One of the tasks of the day: to clear so many tiles of some kind.
class DailyQuest : public QuestBase {
public:
    DailyQuest()
        : QuestBase(QuestType::Daily)
    {
    }

    // In the player's language, with the target in it.
    std::string dailyQuestDisplayName;

    std::string GetDisplayName() const override { return dailyQuestDisplayName; }
    bool CalculateIsCompleted() const override;
    // Counts whatever the quest's state is.
    bool HandleObjectDestroyed(TileObjectType objType, engine::SignalHub& signals) override;
    BOOST_DESCRIBE_CLASS(DailyQuest, (QuestBase), (dailyQuestDisplayName), (), ())
};

// Complete when all others of the day are.
class DailyMasterQuest : public QuestBase {
public:
    DailyMasterQuest()
        : QuestBase(QuestType::DailyMaster)
    {
    }

    bool CalculateIsCompleted() const override;
    bool HandleQuestCompleted(const QuestBase& quest, engine::SignalHub& signals) override;
    BOOST_DESCRIBE_CLASS(DailyMasterQuest, (QuestBase), (), (), ())
};

}
