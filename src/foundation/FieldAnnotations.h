#pragma once
#include <string_view>

// Hints for tools in which people edit the fields of a record or component. The game itself passes over them.
namespace zarn {

// The record can say what is wrong with the field's value.
struct ValidateMessageAttribute { };

// An operation to call after each change.
struct OnChangedCallAttribute {
    std::string_view MethodName;
};

// Several values may be chosen at once.
struct EnumFlagsAttribute { };

// The whole numbers are types of tiles.
struct TileObjectTypeAttribute { };

// The text is a tag that tells how hard a level is.
struct DifficultyTagAttribute { };

// A switch that shows or hides so many of the fields after it.
struct FieldGroupToggle {
    int MemberCount = 0;
};

}
