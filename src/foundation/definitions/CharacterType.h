#pragma once
#include "engine/core/Describe.h"
#include "foundation/Flags.h"
#include <string>
#include <string_view>

namespace zarn {

// Who plays along in a level. Tirlos (101 to 199) shoot from the left, Grobs (above 200) help from the right.
enum class CharacterType {
    None = 0,
    TirloKavu = 101,
    TirloDris = 102,
    TirloUmbek = 103,
    TirloQuenna = 104,
    TirloTriska = 105,
    TirloPirra = 106,
    TirloBorum = 107,
    TirloNavra = 108,
    GrobTolk = 201,
    GrobRuvo = 202,
    GrobHesk = 203,
    GrobDunmo = 204,
    GrobBrukk = 205,
    GrobKaldo = 206,
    GrobWistro = 207,
    GrobVorrik = 208,
};
BOOST_DESCRIBE_ENUM(CharacterType, None, TirloKavu, TirloDris, TirloUmbek, TirloQuenna, TirloTriska, TirloPirra, TirloBorum, TirloNavra, GrobTolk,
    GrobRuvo, GrobHesk, GrobDunmo, GrobBrukk, GrobKaldo, GrobWistro, GrobVorrik)

// Which of a level's two characters is meant.
enum class CharacterPosition {
    None = 0,
    Left = 1,
    Right = 2,
    Both = 3,
};
BOOST_DESCRIBE_ENUM(CharacterPosition, None, Left, Right, Both)
constexpr bool IsSetOfFlags(CharacterPosition) { return true; }

// The identifiers, such as "tirlo_kavu", name characters wherever they are stored or sent: in the inventory, as
// avatars, in analytics, in texts.
namespace CharacterTypeMethods {

// Empty for None and for values that are no character.
std::string GetId(CharacterType type);
// None for a text that is no identifier.
CharacterType GetCharacterType(std::string_view id);
bool IsTirlo(CharacterType type);
bool IsGrob(CharacterType type);
bool IsTirloId(std::string_view id);

}

}
