#pragma once
#include "meta/inventory/InventoryBase.h"
#include <stdexcept>
#include <string_view>

namespace zarn {

struct RawInventoryItem;

// The server has sent something that nobody can own.
class InventoryDataException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Turns what the player has into text and back. Throws a JsonError for a damaged text, and leaves out single things that cannot be read.
namespace InventorySerializer {

std::string SerializeItems(const InventoryBase::Items& items);
InventoryBase::Items DeserializeItems(std::string_view json);
std::string SerializeOperations(const InventoryBase::OperationLog& operations);
InventoryBase::OperationLog DeserializeOperations(std::string_view json);
// One operation as the server reads it.
std::string SerializeForServer(const OperationBase& operation);

// None for lives, which only this device counts. Throws an InventoryDataException.
std::unique_ptr<InventoryItemBase> DeserializeRawItem(const RawInventoryItem& raw);

}

}
