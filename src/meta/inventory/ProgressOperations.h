/*
 * Turns steps in a player's progress into objects: the numbers of a step stand in public fields,
 * and Apply carries the step out on an inventory and answers with an OperationResult. The fields
 * are listed for Boost.Describe, so that generic code can walk them by name. Calendar steps share
 * EventOperation, whose AddTo counts a step on a CalendarEventInfo without needing an inventory.
 * The operations for saga levels, event scores and achievements also have their own TryMerge, and
 * say yes to CanComeBefore whatever they are compared with.
 */
#pragma once
#include "meta/inventory/OperationBase.h"

namespace zarn {

// Used only as references below, so the names are enough here; code that reads their fields has to
// include the full definitions.
struct CalendarEventInfo;
struct StarPinataState;

// These operations change more than the items, so they take effect only on the ZarnInventory.

class OperationAddCharacter : public OperationBase {
public:
    OperationAddCharacter() = default;
    OperationAddCharacter(std::string characterId, int level);

    std::string characterId;
    int level = 0;

    std::string ToString() const override;
    OperationResult Apply(InventoryBase& inventory) override;
    // The lists name the public, protected and private members. A new field has to be added by
    // hand, or code that walks the description passes over it.
    BOOST_DESCRIBE_CLASS(OperationAddCharacter, (OperationBase), (characterId, level), (), ())
};

class OperationUpgradeCharacter : public OperationBase {
public:
    OperationUpgradeCharacter() = default;
    OperationUpgradeCharacter(std::string characterId, int newLevel);

    std::string characterId;
    int newLevel = 0;

    std::string ToString() const override;
    OperationResult Apply(InventoryBase& inventory) override;
    BOOST_DESCRIBE_CLASS(OperationUpgradeCharacter, (OperationBase), (characterId, newLevel), (), ())
};

// The player's stars have reached the goal of the star piñata.
class ClaimStarGachaOperation : public OperationBase {
public:
    ClaimStarGachaOperation() = default;
    // Explicit, so that a state is not turned into a claim by accident where an operation is
    // expected.
    explicit ClaimStarGachaOperation(const StarPinataState& state);

    int starGachasClaimed = 0;
    int curStarRequirement = 0;
    int prevStarRequirement = 0;

    OperationResult Apply(InventoryBase& inventory) override;
    BOOST_DESCRIBE_CLASS(ClaimStarGachaOperation, (OperationBase), (starGachasClaimed, curStarRequirement, prevStarRequirement), (), ())
};

class OperationPlayerLevelUp : public OperationBase {
public:
    OperationPlayerLevelUp() = default;
    // The experience is the price of this one step, not the player's total. Going from level 4 to
    // 5 for 300 points is written as (300, 5).
    OperationPlayerLevelUp(int xp, int newLevel);

    int xp = 0;
    int newLevel = 0;

    OperationResult Apply(InventoryBase& inventory) override;
    BOOST_DESCRIBE_CLASS(OperationPlayerLevelUp, (OperationBase), (xp, newLevel), (), ())
};

// Something that happens only once has happened.
class SetPlayerFlagOperation : public OperationBase {
public:
    SetPlayerFlagOperation() = default;
    explicit SetPlayerFlagOperation(int flag);

    int flag = 0;

    OperationResult Apply(InventoryBase& inventory) override;
    BOOST_DESCRIBE_CLASS(SetPlayerFlagOperation, (OperationBase), (flag), (), ())
};

class SagaLevelCompleteOperation : public OperationBase {
public:
    SagaLevelCompleteOperation() = default;
    SagaLevelCompleteOperation(int chapterId, int level, int score, int stars);

    int chapterId = 0;
    int level = 0;
    int score = 0;
    int stars = 0;

    OperationResult Apply(InventoryBase& inventory) override;
    bool TryMerge(const OperationBase& other) override;
    // The argument has no name because the answer does not depend on it.
    bool CanComeBefore(const OperationBase&) const override { return true; }
    BOOST_DESCRIBE_CLASS(SagaLevelCompleteOperation, (OperationBase), (chapterId, level, score, stars), (), ())
};

// A step in a calendar event.
class EventOperation : public OperationBase {
public:
    EventOperation() = default;
    // Inside the brackets the names mean the parameters, outside them the members. The strings are
    // moved on, so a constructor body would find the parameters emptied.
    EventOperation(std::string type, std::string eventId, int score)
        : OperationBase(std::move(type))
        , eventId(std::move(eventId))
        , score(score)
    {
    }

    std::string eventId;
    int score = 0;

    // Counts the step on top of a progress that does not know it.
    virtual void AddTo(CalendarEventInfo& progress) const = 0;
    BOOST_DESCRIBE_CLASS(EventOperation, (OperationBase), (eventId, score), (), ())
};

// The score is all stars of the player in a tournament.
class EventScoreOperation : public EventOperation {
public:
    EventScoreOperation() = default;
    EventScoreOperation(std::string eventId, int score);

    void AddTo(CalendarEventInfo& progress) const override;
    OperationResult Apply(InventoryBase& inventory) override;
    bool TryMerge(const OperationBase& other) override;
    bool CanComeBefore(const OperationBase&) const override { return true; }
    // The list is empty because eventId and score are described in EventOperation, which is named
    // here as the base.
    BOOST_DESCRIBE_CLASS(EventScoreOperation, (EventOperation), (), (), ())
};

// A level beyond the end of the saga was won. The score is what it has earned, in trophies.
class SpaceRaceLevelOperation : public EventOperation {
public:
    SpaceRaceLevelOperation() = default;
    SpaceRaceLevelOperation(std::string eventId, int score, int level);

    int level = 0;

    void AddTo(CalendarEventInfo& progress) const override;
    // TryMerge and CanComeBefore are not overridden here, unlike in EventScoreOperation, so the
    // answers of the base classes hold for won levels.
    OperationResult Apply(InventoryBase& inventory) override;
    BOOST_DESCRIBE_CLASS(SpaceRaceLevelOperation, (EventOperation), (level), (), ())
};

// A badge has come further.
class OperationAchievement : public OperationBase {
public:
    OperationAchievement() = default;
    OperationAchievement(int achievementId, int level, int value);

    int achievementId = 0;
    int level = 0;
    int value = 0;

    OperationResult Apply(InventoryBase& inventory) override;
    bool TryMerge(const OperationBase& other) override;
    bool CanComeBefore(const OperationBase&) const override { return true; }
    BOOST_DESCRIBE_CLASS(OperationAchievement, (OperationBase), (achievementId, level, value), (), ())
};

}
