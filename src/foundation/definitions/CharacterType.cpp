/*
 * Translates between characters and their text identifiers by searching one table, and sorts
 * characters into two families by number range. Both directions read the same rows, so a character
 * added to the enum also needs a row here before either look-up knows it.
 */
#include "foundation/definitions/CharacterType.h"

namespace zarn::CharacterTypeMethods {

namespace {

struct Row {
    CharacterType type;
    std::string_view id;
};

constexpr Row ROWS[] = {
    {CharacterType::TirloKavu, "tirlo_kavu"},
    {CharacterType::TirloDris, "tirlo_dris"},
    {CharacterType::TirloUmbek, "tirlo_umbek"},
    {CharacterType::TirloQuenna, "tirlo_quenna"},
    {CharacterType::TirloTriska, "tirlo_triska"},
    {CharacterType::TirloPirra, "tirlo_pirra"},
    {CharacterType::TirloBorum, "tirlo_borum"},
    {CharacterType::TirloNavra, "tirlo_navra"},
    {CharacterType::GrobTolk, "grob_tolk"},
    {CharacterType::GrobRuvo, "grob_ruvo"},
    {CharacterType::GrobHesk, "grob_hesk"},
    {CharacterType::GrobDunmo, "grob_dunmo"},
    {CharacterType::GrobBrukk, "grob_brukk"},
    {CharacterType::GrobKaldo, "grob_kaldo"},
    {CharacterType::GrobWistro, "grob_wistro"},
    {CharacterType::GrobVorrik, "grob_vorrik"},
};

}

std::string GetId(CharacterType type)
{
    for (const Row& row : ROWS)
        if (row.type == type)
            return std::string(row.id);
    return {};
}

CharacterType GetCharacterType(std::string_view id)
{
    for (const Row& row : ROWS)
        if (row.id == id)
            return row.type;
    return CharacterType::None;
}

// Goes by the number alone, without the table: 150 counts as a Tirlo although no row has it, while
// 100 and 200 belong to neither family.
bool IsTirlo(CharacterType type) { return static_cast<int>(type) > 100 && static_cast<int>(type) < 200; }

bool IsGrob(CharacterType type) { return static_cast<int>(type) > 200; }

// An unknown identifier becomes None, which is 0 and so no Tirlo.
bool IsTirloId(std::string_view id) { return IsTirlo(GetCharacterType(id)); }

}
