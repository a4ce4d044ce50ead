#include "meta/inventory/InventoryItems.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::ConsumableInventoryItem>;
template struct engine::Record<zarn::CharacterInventoryItem>;
template struct engine::Record<zarn::LivesInventoryItem>;

namespace zarn {

namespace {

std::string GetKind(const InventoryItemBase& item) { return std::string(engine::GetEnumeratorName(item.type)); }

std::string WriteTime(engine::UtcTime time) { return std::to_string(time.time_since_epoch().count()); }

}

std::string InventoryItemBase::ToString() const { return "Item type=" + GetKind(*this) + " id=" + id + " count=" + std::to_string(count); }

bool ConsumableInventoryItem::Consume(int consumed)
{
    if (!CanConsume(consumed))
        return false;
    count -= consumed;
    return true;
}

std::string CharacterInventoryItem::ToString() const { return "Item type=" + GetKind(*this) + " id=" + id + " level=" + std::to_string(level); }

void CharacterInventoryItem::CopyFrom(const InventoryItemBase& other)
{
    if (const auto* character = dynamic_cast<const CharacterInventoryItem*>(&other))
        level = character->level;
}

std::string LivesInventoryItem::ToString() const
{
    return "Item type=" + GetKind(*this) + " count=" + std::to_string(count) + " lastLifeRefillTime=" + WriteTime(lastLifeRefillTime)
        + " unlimitedLivesEndTime=" + WriteTime(unlimitedLivesEndTime);
}

void LivesInventoryItem::CopyFrom(const InventoryItemBase& other)
{
    ConsumableInventoryItem::CopyFrom(other);
    if (const auto* lives = dynamic_cast<const LivesInventoryItem*>(&other)) {
        lastLifeRefillTime = lives->lastLifeRefillTime;
        unlimitedLivesEndTime = lives->unlimitedLivesEndTime;
    }
}

}
