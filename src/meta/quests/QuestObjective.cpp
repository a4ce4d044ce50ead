/*
 * Reads and writes lists of quest objectives through one table of named classes, and holds how
 * objectives count, compare themselves and describe themselves in text. A tile type handed to
 * HandleObjectDestroyed raises progress by one until count is reached, while SetProgress sets it
 * outright within the same bounds.
 */
#include "meta/quests/QuestObjective.h"
#include "engine/core/RecordCode.h"
#include "foundation/PolymorphicCollection.h"
#include <algorithm>

template struct engine::Record<zarn::QuestObjective>;
template struct engine::Record<zarn::QuestDestroyObjective>;

namespace zarn {

namespace {

const PolymorphicCollection<QuestObjective>& GetObjectiveClasses()
{
    // Built on the first call and shared by reading and writing, so both use the same names. A new
    // subclass needs an entry here before lists can carry it.
    static const auto CLASSES
        = PolymorphicCollection<QuestObjective>().Add<QuestObjective>("QuestObjective").Add<QuestDestroyObjective>("QuestDestroyObjective");
    return CLASSES;
}

}

void FromJson(const engine::json::value& from, QuestObjectives& to, const engine::JsonPlace& place)
{
    to = GetObjectiveClasses().ReadList(from, place);
}

engine::json::value ToJson(const QuestObjectives& from) { return GetObjectiveClasses().WriteList(from); }

// A negative count is raised to 0 for the upper bound, because std::clamp is undefined when the
// upper bound lies below the lower one. With a count of 5, 8 becomes 5 and -2 becomes 0.
void QuestObjective::SetProgress(int newProgress) { progress = std::clamp(newProgress, 0, std::max(count, 0)); }

std::string QuestObjective::ToString() const
{
    return std::string(engine::GetEnumeratorName(type)) + ": " + std::to_string(progress) + "/" + std::to_string(count);
}

std::string QuestObjective::ToRemainingString() const { return std::to_string(count - progress) + " remaining"; }

QuestDestroyObjective::QuestDestroyObjective(std::vector<TileObjectType> items, int count)
    : QuestObjective(count)
    , itemsToDestroy(std::move(items))
{
    // The base constructor leaves type at Base, and TargetEquals compares it, so it has to be set
    // here.
    type = QuestObjectiveType::Destroy;
}

std::string QuestDestroyObjective::GetFirstItemName() const
{
    // Calling front() on an empty vector is undefined, so an objective without items gives an
    // empty name.
    return itemsToDestroy.empty() ? std::string() : std::string(engine::GetEnumeratorName(itemsToDestroy.front()));
}

std::string QuestDestroyObjective::ToString() const { return QuestObjective::ToString() + " items " + GetFirstItemName(); }

std::string QuestDestroyObjective::ToRemainingString() const { return "Collect " + std::to_string(count - progress) + " more " + GetFirstItemName(); }

bool QuestDestroyObjective::TargetEquals(const QuestObjective& other) const
{
    const auto* objective = dynamic_cast<const QuestDestroyObjective*>(&other);
    // The order of the items does not matter, and neither count nor progress is compared: 10 tiles
    // of one type have the same target as 20 of that type.
    return objective && objective->type == type && objective->itemsToDestroy.size() == itemsToDestroy.size()
        && std::ranges::all_of(itemsToDestroy, [&](TileObjectType item) { return std::ranges::count(objective->itemsToDestroy, item) > 0; });
}

bool QuestDestroyObjective::HandleObjectDestroyed(TileObjectType objType)
{
    // A full objective refuses further tiles. With a count of 3, the fourth matching tile returns
    // false and progress stays at 3.
    if (progress >= count || std::ranges::find(itemsToDestroy, objType) == itemsToDestroy.end())
        return false;
    progress++;
    return true;
}

}
