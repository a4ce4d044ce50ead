/*
 * Gives items their one-line texts and makes two changes that depend on the class: taking an
 * amount away, and taking over the state of another item. CopyFrom gets the other item as its base
 * class and finds the derived one by dynamic_cast. Where that cast gives null, the members of the
 * derived class stay as they were.
 */
#include "meta/inventory/InventoryItems.h"
#include "engine/core/RecordCode.h"
#include "engine/core/TextFormatter.h"

template struct engine::Record<zarn::ConsumableInventoryItem>;
template struct engine::Record<zarn::CharacterInventoryItem>;
template struct engine::Record<zarn::LivesInventoryItem>;

namespace zarn {

namespace {

std::string GetKind(const InventoryItemBase& item) { return std::string(engine::GetEnumeratorName(item.type)); }

}

std::string InventoryItemBase::ToString() const { return "Item type=" + GetKind(*this) + " id=" + id + " count=" + std::to_string(count); }

bool ConsumableInventoryItem::Consume(int consumed)
{
    if (!CanConsume(consumed))
        return false;
    // With a count of 5, consuming 5 leaves 0, while consuming 6 has already returned false with
    // the 5 untouched.
    count -= consumed;
    return true;
}

std::string CharacterInventoryItem::ToString() const { return "Item type=" + GetKind(*this) + " id=" + id + " level=" + std::to_string(level); }

void CharacterInventoryItem::CopyFrom(const InventoryItemBase& other)
{
    // The count is not copied, since the constructor gives a character a count of 0.
    if (const auto* character = dynamic_cast<const CharacterInventoryItem*>(&other))
        level = character->level;
}

std::string LivesInventoryItem::ToString() const
{
    return engine::FormatText(
        "Item type={0} count={1} lastLifeRefillTime={2} unlimitedLivesEndTime={3}", GetKind(*this), count, lastLifeRefillTime, unlimitedLivesEndTime);
}

void LivesInventoryItem::CopyFrom(const InventoryItemBase& other)
{
    // The count is taken over whatever class the other item has, the times only from another
    // LivesInventoryItem.
    ConsumableInventoryItem::CopyFrom(other);
    if (const auto* lives = dynamic_cast<const LivesInventoryItem*>(&other)) {
        lastLifeRefillTime = lives->lastLifeRefillTime;
        unlimitedLivesEndTime = lives->unlimitedLivesEndTime;
        unlimitedLivesSetTime = lives->unlimitedLivesSetTime;
        clockSetBack = lives->clockSetBack;
    }
}

}
