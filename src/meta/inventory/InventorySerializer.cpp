/*
 * Converts items and operations to JSON and back through two tables that pair each class with a
 * name. The operation log goes through text kept in each operation, so saving it again formats
 * only what has no such text yet. Reading the log fills the place of each unreadable entry that
 * still has a number, to keep the numbering whole. What goes to the server is written separately,
 * with some empty texts turned into null, and what comes from it as a raw item is checked by type
 * before it becomes an object.
 */
#include "meta/inventory/InventorySerializer.h"
#include "engine/core/Enumeration.h"
#include "foundation/PolymorphicCollection.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ProgressOperations.h"
#include "services/gameserver/ServerReplies.h"
#include <algorithm>

namespace zarn::InventorySerializer {

namespace {

const PolymorphicCollection<InventoryItemBase>& GetItemClasses()
{
    // Built at the first call and shared by all later ones.
    static const PolymorphicCollection<InventoryItemBase> CLASSES = PolymorphicCollection<InventoryItemBase>()
                                                                        .Add<ConsumableInventoryItem>("ConsumableInventoryItem")
                                                                        .Add<CharacterInventoryItem>("CharacterInventoryItem")
                                                                        .Add<LivesInventoryItem>("LivesInventoryItem");
    return CLASSES;
}

const PolymorphicCollection<OperationBase>& GetOperationClasses()
{
    // Each name equals the type that the constructor of the operation hands to its base class. A
    // new operation needs an entry here as well, and both texts have to agree.
    static const PolymorphicCollection<OperationBase> CLASSES = PolymorphicCollection<OperationBase>()
                                                                    .Add<InventoryDepositOperation>("InventoryDeposit")
                                                                    .Add<InventoryWithdrawOperation>("InventoryWithdraw")
                                                                    .Add<ClaimBundleOperation>("ClaimBundle")
                                                                    .Add<ClaimGachaOperation>("ClaimGachaItems")
                                                                    .Add<ClaimStarGachaOperation>("ClaimStarGacha")
                                                                    .Add<OperationAddCharacter>("AddCharacter")
                                                                    .Add<OperationUpgradeCharacter>("UpgradeCharacter")
                                                                    .Add<OperationPlayerLevelUp>("PlayerLevelUp")
                                                                    .Add<SetPlayerFlagOperation>("PlayerSetFlag")
                                                                    .Add<SagaLevelCompleteOperation>("SagaLevel")
                                                                    .Add<EventScoreOperation>("EventScore")
                                                                    .Add<SpaceRaceLevelOperation>("SpaceRaceLevel")
                                                                    .Add<OperationAchievement>("Achievement");
    return CLASSES;
}

// The server tells nothing from an empty text.
void WriteMissingAsNull(engine::json::value& value)
{
    // Walks lists and objects to any depth and changes the value in place; numbers, texts and
    // nulls at the top of a call are left alone.
    if (auto* list = value.if_array())
        for (engine::json::value& item : *list)
            WriteMissingAsNull(item);
    if (auto* object = value.if_object())
        for (auto&& [key, member] : *object) {
            // Only these three keys are affected: {"desc":"","source":""} becomes
            // {"desc":null,"source":""}.
            const bool mayBeMissing = key == "desc" || key == "itemId" || key == "id";
            if (const auto* text = member.if_string(); mayBeMissing && text && text->empty())
                member = nullptr;
            WriteMissingAsNull(member);
        }
}

}

std::string SerializeItems(const InventoryBase::Items& items) { return GetItemClasses().Serialize(items); }
InventoryBase::Items DeserializeItems(std::string_view json) { return GetItemClasses().Deserialize(json, "the player's inventory"); }

std::string SerializeOperations(const InventoryBase::OperationLog& operations)
{
    std::string text = "[";
    for (const std::unique_ptr<OperationBase>& operation : operations) {
        // A kept text is used as it is, so an operation that was changed without emptying
        // storedText would be saved with its old values.
        if (operation->storedText.empty())
            operation->storedText = engine::FormatJson(GetOperationClasses().WriteListed(*operation));
        // The text starts as "[" with size 1, so the comma comes only from the second operation
        // on. An empty log gives "[]".
        text += (text.size() > 1 ? "," : "") + operation->storedText;
    }
    return text + "]";
}

InventoryBase::OperationLog DeserializeOperations(std::string_view json)
{
    const std::string_view source = "the player's operations";
    const engine::json::value list = engine::ParseJson(json, source);
    // Entries that cannot be read are missing from this result, which is why the parsed list is
    // gone through once more below.
    InventoryBase::OperationLog operations = GetOperationClasses().ReadList(list, engine::JsonPlace(source, engine::UnknownKeys::Ignored));
    // A gift of nothing keeps the number of one that cannot be read: where one is missing, the server's answer discards all that follow.
    for (const engine::json::value& entry : list.get_array()) {
        const engine::json::value* id = entry.is_object() ? entry.get_object().if_contains("id") : nullptr;
        // Without a whole number as its id, an entry has no place in the order that could be kept.
        if (!id || !id->is_int64())
            continue;
        // The binary search relies on the operations being sorted by ascending id. It finds the
        // first one whose id is not smaller, which is also where a missing one belongs.
        const auto next = std::ranges::lower_bound(operations, id->get_int64(), {}, &OperationBase::id);
        // The entry was read properly, or its number has already been filled.
        if (next != operations.end() && (*next)->id == id->get_int64())
            continue;
        // If 4, 5 and 6 were stored and 5 is unreadable, the search for 5 stops at 6 and this
        // deposit goes in before it. Its amount of 0 makes Apply return Ignore. It has no
        // storedText, so the next save writes it in place of the damaged entry.
        auto nothing = std::make_unique<InventoryDepositOperation>("Unreadable", ItemType::SoftCurrency, 0);
        nothing->id = id->get_int64();
        operations.insert(next, std::move(nothing));
    }
    return operations;
}

std::string SerializeForServer(const OperationBase& operation)
{
    // This form is made anew each time and never put into storedText, so the nulls meant for the
    // server do not get into the saved log.
    engine::json::value written = GetOperationClasses().Write(operation);
    WriteMissingAsNull(written);
    return engine::FormatJson(written);
}

std::unique_ptr<InventoryItemBase> DeserializeRawItem(const RawInventoryItem& raw)
{
    // The cast accepts any number, so one that no enumerator has ends in the default case.
    const auto type = static_cast<ItemType>(raw.type);
    switch (type) {
    case ItemType::SoftCurrency:
    case ItemType::HardCurrency:
    case ItemType::Experience:
        // Currencies exist only once and are kept under an empty id; one with an id would be a
        // second, separate item.
        if (!raw.id.empty())
            throw InventoryDataException("Invalid id '" + raw.id + "' in currency item");
        return std::make_unique<ConsumableInventoryItem>(type, "", raw.count);
    case ItemType::CharacterTokens:
    case ItemType::PowerUp:
        return std::make_unique<ConsumableInventoryItem>(type, raw.id, raw.count);
    // The count that was sent is not used, since a character is measured by its level.
    case ItemType::Character:
        return std::make_unique<CharacterInventoryItem>(raw.id, raw.level);
    case ItemType::Lives:
        // This is no error, so callers have to expect a null pointer besides the exception.
        return nullptr;
    default:
        // A type that has a name but is not handled above is reported by that name, an unknown one
        // by its number.
        const std::string_view name = engine::GetEnumeratorName(type);
        throw InventoryDataException("Unsupported item type " + (name.empty() ? std::to_string(raw.type) : std::string(name)));
    }
}

}
