/*
 * Applies progress to the player's state: characters, levels, star piñatas, flags, events and
 * badges. Characters are reached through InventoryBase alone, while the rest belongs to
 * ZarnInventory, which GetGame gets by a cast that throws std::bad_cast for any other inventory.
 * Apply can run again for the same operation after a server answer, so many of these store a final
 * value instead of adding a step. Where TryMerge joins two results, it keeps either the best or
 * the newest values, depending on what the operation records.
 */
#include "meta/inventory/ProgressOperations.h"
#include "engine/core/RecordCode.h"
#include "meta/badges/BadgeManager.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/profile/PlayerProfile.h"
#include "services/player/GameProgress.h"
#include <algorithm>

template struct engine::Record<zarn::OperationAddCharacter>;
template struct engine::Record<zarn::OperationUpgradeCharacter>;
template struct engine::Record<zarn::ClaimStarGachaOperation>;
template struct engine::Record<zarn::OperationPlayerLevelUp>;
template struct engine::Record<zarn::SetPlayerFlagOperation>;
template struct engine::Record<zarn::SagaLevelCompleteOperation>;
template struct engine::Record<zarn::EventScoreOperation>;
template struct engine::Record<zarn::SpaceRaceLevelOperation>;
template struct engine::Record<zarn::OperationAchievement>;

namespace zarn {

namespace {

// What more than the items belongs to the player.
ZarnInventory& GetGame(InventoryBase& inventory) { return dynamic_cast<ZarnInventory&>(inventory); }

}

OperationAddCharacter::OperationAddCharacter(std::string characterId, int level)
    : OperationBase("AddCharacter")
    , characterId(std::move(characterId))
    , level(level)
{
}

std::string OperationAddCharacter::ToString() const
{
    return "Operation id=" + std::to_string(id) + " action=" + type + " characterId=" + characterId + " level=" + std::to_string(level);
}

OperationResult OperationAddCharacter::Apply(InventoryBase& inventory)
{
    // A new item is made at each call, so the inventory owns it and a repeated Apply does not
    // share it with an earlier one.
    inventory.AddItem(std::make_unique<CharacterInventoryItem>(characterId, level));
    return OperationResult::Succeed;
}

OperationUpgradeCharacter::OperationUpgradeCharacter(std::string characterId, int newLevel)
    : OperationBase("UpgradeCharacter")
    , characterId(std::move(characterId))
    , newLevel(newLevel)
{
}

std::string OperationUpgradeCharacter::ToString() const
{
    return "Operation id=" + std::to_string(id) + " action=" + type + " characterId=" + characterId + " newLevel=" + std::to_string(newLevel);
}

OperationResult OperationUpgradeCharacter::Apply(InventoryBase& inventory)
{
    auto* character = InventoryBase::GetItem<CharacterInventoryItem>(inventory.GetItems(), ItemType::Character, characterId);
    // A character has to be owned before it can be upgraded, so the operation that adds it must be
    // applied first.
    if (!character)
        return OperationResult::Fail;
    // The new level is set, not counted up, so applying this twice gives the same level as
    // applying it once.
    character->level = newLevel;
    return OperationResult::Succeed;
}

// Copies the three numbers out of the state, so later changes to it do not alter what this
// operation restores and sends.
ClaimStarGachaOperation::ClaimStarGachaOperation(const StarPinataState& state)
    : OperationBase("ClaimStarGacha")
    , starGachasClaimed(state.starPinatasClaimed)
    , curStarRequirement(state.currentStarPinataRequirement)
    , prevStarRequirement(state.previousStarPinataRequirement)
{
}

OperationResult ClaimStarGachaOperation::Apply(InventoryBase& inventory)
{
    // The values are matched by position: previous requirement, current requirement, number
    // claimed. All three are numbers, so a wrong order could go unnoticed.
    GetGame(inventory).GetGameProgress().GetCurrentStarPinataState() = {prevStarRequirement, curStarRequirement, starGachasClaimed};
    // Saving comes after the assignment, so that the new state is what gets stored.
    GetGame(inventory).GetGameProgress().SaveLocalStarPinataState();
    return OperationResult::Succeed;
}

OperationPlayerLevelUp::OperationPlayerLevelUp(int xp, int newLevel)
    : OperationBase("PlayerLevelUp")
    , xp(xp)
    , newLevel(newLevel)
{
}

OperationResult OperationPlayerLevelUp::Apply(InventoryBase& inventory)
{
    // The experience is paid first. If there is too little, the operation fails before either
    // level is touched.
    if (!inventory.ConsumeCount(xp, ItemType::Experience))
        return OperationResult::Fail;
    // The level is kept in both the profile and the game progress, and the two have to be set
    // together to agree.
    GetGame(inventory).GetPlayerProfile().level = newLevel;
    GetGame(inventory).GetGameProgress().SetPlayerLevel(newLevel);
    return OperationResult::Succeed;
}

SetPlayerFlagOperation::SetPlayerFlagOperation(int flag)
    : OperationBase("PlayerSetFlag")
    , flag(flag)
{
}

OperationResult SetPlayerFlagOperation::Apply(InventoryBase& inventory)
{
    GetGame(inventory).SetProfileFlag(flag);
    return OperationResult::Succeed;
}

SagaLevelCompleteOperation::SagaLevelCompleteOperation(int chapterId, int level, int score, int stars)
    : OperationBase("SagaLevel")
    , chapterId(chapterId)
    , level(level)
    , score(score)
    , stars(stars)
{
}

OperationResult SagaLevelCompleteOperation::Apply(InventoryBase& inventory)
{
    GameProgress& progress = GetGame(inventory).GetGameProgress();
    const LevelRecord& record = progress.GetLevelRecord(chapterId, level);
    // One better value is enough to save. A result that only equals the record saves nothing, so
    // repeating the same one does not write it again.
    if (record.score < score || record.stars < stars)
        progress.SaveScore(chapterId, level, score, stars);
    // The chapter and the last level move only for a level that does not count as played before;
    // replaying an old one leaves the player's place alone.
    if (!progress.LevelPlayedBefore(chapterId, level)) {
        progress.SetCurrentChapter(chapterId);
        progress.SetLastLevel(level);
    }
    return OperationResult::Succeed;
}

bool SagaLevelCompleteOperation::TryMerge(const OperationBase& other)
{
    const auto* result = dynamic_cast<const SagaLevelCompleteOperation*>(&other);
    if (!result || result->chapterId != chapterId || result->level != level)
        return false;
    // Each maximum is taken by itself, so the two may come from different games: 900 points with 3
    // stars and 1000 points with 2 stars become 1000 points with 3 stars.
    score = std::max(score, result->score);
    stars = std::max(stars, result->stars);
    return true;
}

EventScoreOperation::EventScoreOperation(std::string eventId, int score)
    : EventOperation("EventScore", std::move(eventId), score)
{
}

// The score is a total, so it replaces the old one, whereas SpaceRaceLevelOperation adds its
// score.
void EventScoreOperation::AddTo(CalendarEventInfo& progress) const { progress.score = score; }

OperationResult EventScoreOperation::Apply(InventoryBase& inventory)
{
    const auto& event = GetGame(inventory).GetCalendarEvents().GetCurrentStarTournamentEvent();
    // If no such event runs, or a different one does, no score is set here. The result is still
    // Succeed and not Ignore, so the operation remains one to tell the server about.
    if (event && event->GetEventId() == eventId)
        event->SetScore(score);
    return OperationResult::Succeed;
}

// It is all stars, so only the newest counts.
bool EventScoreOperation::TryMerge(const OperationBase& other)
{
    const auto* newer = dynamic_cast<const EventScoreOperation*>(&other);
    if (!newer || newer->eventId != eventId)
        return false;
    // The newer total wins even if it is lower; no maximum is taken. The event id has to match, as
    // each event has its own total.
    score = newer->score;
    return true;
}

SpaceRaceLevelOperation::SpaceRaceLevelOperation(std::string eventId, int score, int level)
    : EventOperation("SpaceRaceLevel", std::move(eventId), score)
    , level(level)
{
}

void SpaceRaceLevelOperation::AddTo(CalendarEventInfo& progress) const
{
    // A level that is already counted must not add its score again. From level 3 with 40 points,
    // level 4 with 10 points gives level 4 with 50; the same operation once more finds 4 <= 4 and
    // changes nothing.
    if (level <= progress.level)
        return;
    progress.level = level;
    progress.score += score;
}

// Counts only for the event that runs.
OperationResult SpaceRaceLevelOperation::Apply(InventoryBase& inventory)
{
    const auto& event = GetGame(inventory).GetCalendarEvents().GetCurrentEndOfContentEvent();
    // Unlike a star score, a level for an event that is over or not the current one returns
    // Ignore.
    if (!event || event->GetEventId() != eventId)
        return OperationResult::Ignore;
    event->CompleteLevel(level, score);
    return OperationResult::Succeed;
}

OperationAchievement::OperationAchievement(int achievementId, int level, int value)
    : OperationBase("Achievement")
    , achievementId(achievementId)
    , level(level)
    , value(value)
{
}

OperationResult OperationAchievement::Apply(InventoryBase& inventory)
{
    // The state is created if the badge has none yet, so the first achievement needs no
    // preparation.
    const std::shared_ptr<BadgeState> state = GetGame(inventory).GetBadgeManager().GetOrCreateBadgeState(static_cast<AchievementType>(achievementId));
    // What the server has not seen is repeated after each of its answers, and a level may be counting then.
    const int countOfRunningLevel = state->GetCount() - state->GetSyncedCount();
    // The difference has to be taken before this call and added back after it. With a count of 7,
    // of which 5 are synced, 2 belong to the running level; they are added again once the values
    // of this operation are in place.
    state->ApplyValues(level, value);
    state->AddCount(countOfRunningLevel);
    return OperationResult::Succeed;
}

bool OperationAchievement::TryMerge(const OperationBase& other)
{
    const auto* newer = dynamic_cast<const OperationAchievement*>(&other);
    if (!newer || newer->achievementId != achievementId)
        return false;
    // Level and value belong together, so both come from the newer operation and neither is
    // compared with the old one.
    level = newer->level;
    value = newer->value;
    return true;
}

}
