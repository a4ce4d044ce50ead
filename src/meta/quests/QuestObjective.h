/*
 * Describes what a quest asks for as a count to reach and the progress made towards it. The base
 * class accepts no tile and equals no other objective; the destroy kind overrides both answers
 * with the help of its list of tile types. A list owns its objectives through unique_ptr to the
 * base, so it can mix the kinds.
 */
#pragma once
#include "engine/core/Json.h"
#include "puzzle/tiles/TileObjectType.h"
#include <memory>
#include <string>
#include <vector>

namespace zarn {

enum class QuestObjectiveType { Base = 0, Destroy = 1, Disconnect = 2 };
BOOST_DESCRIBE_ENUM(QuestObjectiveType, Base, Destroy, Disconnect)

// Something that is to be done a number of times.
struct QuestObjective {
    QuestObjectiveType type = QuestObjectiveType::Base;
    int count = 0;
    int progress = 0;

    QuestObjective() = default;
    explicit QuestObjective(int count)
        : count(count)
    {
    }
    // QuestObjectives deletes derived objects through pointers to this base, which is undefined
    // without a virtual destructor.
    virtual ~QuestObjective() = default;

    // Never more than is asked for.
    void SetProgress(int newProgress);
    // An objective with a count of 0 is complete from the start, since 0 >= 0.
    bool IsCompleted() const { return progress >= count; }
    // The test avoids a division by zero and agrees with IsCompleted: nothing to do means a full
    // share of 1. With 3 of 4 done the share is 0.75.
    float GetShare() const { return count > 0 ? static_cast<float>(progress) / static_cast<float>(count) : 1; }

    // For the log.
    virtual std::string ToString() const;
    virtual std::string ToRemainingString() const;
    // Whether the other asks for the same.
    virtual bool TargetEquals(const QuestObjective&) const { return false; }
    // True when it counts.
    virtual bool HandleObjectDestroyed(TileObjectType) { return false; }
    BOOST_DESCRIBE_CLASS(QuestObjective, (), (type, count, progress), (), ())
};

// Tiles of these types are to leave the grid.
struct QuestDestroyObjective : QuestObjective {
    std::vector<TileObjectType> itemsToDestroy;

    QuestDestroyObjective() = default;
    QuestDestroyObjective(TileObjectType item, int count)
        : QuestDestroyObjective(std::vector{item}, count)
    {
    }
    QuestDestroyObjective(std::vector<TileObjectType> items, int count);

    std::string ToString() const override;
    std::string ToRemainingString() const override;
    bool TargetEquals(const QuestObjective& other) const override;
    bool HandleObjectDestroyed(TileObjectType objType) override;
    // Names the base as well, so that reflection can reach type, count and progress along with the
    // items.
    BOOST_DESCRIBE_CLASS(QuestDestroyObjective, (QuestObjective), (itemsToDestroy), (), ())

private:
    std::string GetFirstItemName() const;
};

using QuestObjectives = std::vector<std::unique_ptr<QuestObjective>>;
void FromJson(const engine::json::value& from, QuestObjectives& to, const engine::JsonPlace& place);
engine::json::value ToJson(const QuestObjectives& from);

}
