/*
 * Checks how described C++ types turn into JSON text and back, and what is said when the text does
 * not fit. The types in the namespace records supply the material: Everything gathers many kinds
 * of members, and the others serve as its values and keys. Round trips compare texts, the lenient
 * reading compares values, and the faulty texts compare whole error messages. The last tests cover
 * unknown keys and the layout of plain JSON.
 */
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Name.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/RecordCode.h"
#include <gtest/gtest.h>
#include <map>
#include <set>

using namespace engine;

namespace records {

enum class Color { None, Red, Green };
// The names listed here are the texts read and written, and the choices an error message offers.
BOOST_DESCRIBE_ENUM(Color, None, Red, Green)

enum class Reason { Nothing = 0, Matched = 1, Damaged = 2, Fallen = 4 };
// The values are powers of two, so reasons combine: "Matched, Fallen" is 1 + 4, and the number 3
// reads as Matched and Damaged.
BOOST_DESCRIBE_ENUM(Reason, Nothing, Matched, Damaged, Fallen)
constexpr Reason operator|(Reason a, Reason b) { return static_cast<Reason>(static_cast<int>(a) | static_cast<int>(b)); }

// Stands for the enumerations that are too large to be described.
enum class Tile { Stone, Ice };
// The argument is unused; its type alone picks the overload.
std::span<const Enumerator<Tile>> ListEnumerators(Tile)
{
    // Static, because the returned span points into the table after the function has ended.
    static constexpr Enumerator<Tile> TABLE[] = {{Tile::Stone, "stone"}, {Tile::Ice, "ice"}};
    return TABLE;
}

struct Cell {
    int column = 0;
    int row = 0;
    bool operator==(const Cell&) const = default;
};
// Together with FromText this lets a cell stand in JSON as one string, such as "3x4".
std::string ToText(const Cell& cell) { return std::to_string(cell.column) + "x" + std::to_string(cell.row); }
bool FromText(std::string_view text, Cell& cell)
{
    const std::size_t cross = text.find('x');
    // Returning false makes the reader report that a known name was expected, as for "here" below.
    if (cross == std::string_view::npos)
        return false;
    cell = {std::stoi(std::string(text.substr(0, cross))), std::stoi(std::string(text.substr(cross + 1)))};
    return true;
}

// Keys missing from the text keep these defaults, so {} reads as one of "coins". The type of count
// sets the limits 0 to 255 that errors name.
struct Prize {
    std::string item = "coins";
    std::uint8_t count = 1;
    bool operator==(const Prize&) const = default;
};
BOOST_DESCRIBE_STRUCT(Prize, (), (item, count))

class Base {
public:
    bool operator==(const Base&) const = default;

protected:
    // Appears as "id", without the prefix, and ahead of the derived class's members.
    int m_id = 7;
    BOOST_DESCRIBE_CLASS(Base, (), (), (m_id), ())
};

class Everything : public Base {
public:
    // Compares the written texts, so equality depends on WriteText and sees only what is described
    // below.
    bool operator==(const Everything& o) const { return Record<Everything>::WriteText(*this) == Record<Everything>::WriteText(o); }

    bool yes = false;
    float share = 0.5F;
    Color color = Color::None;
    Reason reasons = Reason::Nothing;
    Tile tile = Tile::Stone;
    std::optional<int> limit;
    std::array<int, 2> pair{};
    std::vector<Prize> prizes;
    std::map<int, std::string> names;
    // Keeps the order of insertion, so "z" stays before "a" on the way back; a std::map would sort
    // them.
    OrderedMap<std::string, Color> colors;
    std::map<Tile, Cell> cells;
    std::set<std::string> words;
    std::shared_ptr<const Prize> shared;
    ImageName image;
    std::chrono::sys_seconds start;
    UtcTime sent;
    std::chrono::minutes wait{};

private:
    // Private, yet read and written as "secret", because it is described.
    std::string m_secret;
    BOOST_DESCRIBE_CLASS(Everything, (Base),
        (yes, share, color, reasons, tile, limit, pair, prizes, names, colors, cells, words, shared, image, start, sent, wait), (), (m_secret))
};

}

// Explicit instantiation compiles all members of these two records here, whether a test calls them
// or not.
template struct engine::Record<records::Everything>;
template struct engine::Record<std::vector<records::Prize>>;

using records::Everything;

TEST(Record, KeepsEverythingOnTheWayOutAndBack)
{
    // Must be written exactly as WriteText writes it, down to 1E-1 and the order of the keys,
    // because the comparison is by text.
    const char* text = R"({"id":3,"yes":true,"share":1E-1,"color":"Green","reasons":"Matched, Fallen","tile":"ice","limit":4,"pair":[1,2],)"
                       R"("prizes":[{"item":"gems","count":9}],"names":{"10":"ten","20":"twenty"},"colors":{"z":"Red","a":"None"},)"
                       R"("cells":{"ice":"3x4"},"words":["a","b"],"shared":{"item":"coins","count":2},"image":"tiles/ice",)"
                       R"("start":1799049600,"sent":1799049600123,"wait":-5,"secret":"s"})";
    EXPECT_EQ(Record<Everything>::WriteText(Record<Everything>::ReadText(text, "test")), text);
    // Covers what the text above does not: empty containers, a missing limit and a null pointer.
    const std::string defaults = Record<Everything>::WriteText({});
    EXPECT_EQ(Record<Everything>::WriteText(Record<Everything>::ReadText(defaults, "test")), defaults);
}

TEST(Record, ReadsWhatPeopleAndServersWrite)
{
    // Goes beyond strict JSON with a comment, a comma after the last item and 3.0 for a whole
    // number.
    const char* text = R"({
        // numbers stand for enumerations too, and null for a missing value
        "color": 1, "reasons": 3, "share": 2, "secret": null, "start": 1799049600, "prizes": [{}, {"count": 3.0},],
    })";
    const Everything read = Record<Everything>::ReadText(text, "test");
    EXPECT_EQ(read.color, records::Color::Red);
    EXPECT_EQ(read.reasons, records::Reason::Matched | records::Reason::Damaged);
    EXPECT_EQ(read.share, 2);
    EXPECT_EQ(read.start, std::chrono::sys_days(std::chrono::year(2027) / 1 / 4) + std::chrono::hours(8));
    // The empty object becomes a prize with its defaults, and the second takes only its item from
    // them.
    EXPECT_EQ(read.prizes, (std::vector<records::Prize>{{}, {"coins", 3}}));
}

TEST(Record, SaysWhereItFoundWhat)
{
    // A message names the source, then the path with list positions counted from 0, then what was
    // expected and found. Broken syntax is reported with its line instead. 1e300 is a valid double
    // but too large for the float it is read into.
    const struct {
        const char* text;
        const char* message;
    } CASES[] = {
        {R"({"prizes": [{}, {"count": "many"}]})", "shop.json, prizes/1/count: whole number from 0 to 255 expected, found \"many\""},
        {R"({"prizes": [{"count": 256}]})", "shop.json, prizes/0/count: whole number from 0 to 255 expected, found 256"},
        {R"({"limit": 1.5})", "shop.json, limit: whole number from -2147483648 to 2147483647 expected, found 1.5E0"},
        {R"({"share": 1e300})", "shop.json, share: number expected, found 1E300"},
        {R"({"start": 1e18})", "shop.json, start: time within ten thousand years expected, found 1E18"},
        {R"({"color": "Blue"})", "shop.json, color: one of None, Red, Green expected, found \"Blue\""},
        {R"({"color": 9})", "shop.json, color: one of None, Red, Green expected, found 9"},
        {R"({"pair": [1]})", "shop.json, pair: 2 items expected, found 1"},
        {R"({"names": {"ten": "ten"}})", "shop.json, names/ten, line 1: syntax error"},
        {R"({"cells": {"ice": "here"}})", "shop.json, cells/ice: a known name expected, found \"here\""},
        {R"({"yes": 1})", "shop.json, yes: true or false expected, found 1"},
        {R"([])", "shop.json: object expected, found []"},
        {"{\n\"yes\": true,\n\"share\" 1}", "shop.json, line 3: syntax error"},
        {"{\"yes\": tr", "shop.json, line 1: incomplete JSON"},
        {"{} {}", "shop.json, line 1: extra data"},
        {"", "shop.json, line 1: incomplete JSON"},
    };
    for (const auto& [text, message] : CASES) {
        try {
            Record<Everything>::ReadText(text, "shop.json");
            // Notes the failure without ending the test, so the remaining cases still run.
            ADD_FAILURE() << "read without complaint: " << text;
        } catch (const JsonError& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

TEST(Record, ReportsUnknownKeysOfOurOwnContentOnly)
{
    // The misspelled key is intended: it is the unknown one.
    const json::value from = ParseJson(R"([{"item": "gems", "cuont": 2}])", "test");
    std::vector<records::Prize> prizes;
    LogCapture log;
    // Data from elsewhere may carry keys this build does not know, so this place keeps quiet about
    // them.
    Record<std::vector<records::Prize>>::Read(from, prizes, JsonPlace("download", UnknownKeys::Ignored));
    EXPECT_TRUE(log.GetLines().empty());
    // Without the second argument, unknown keys are reported, with their path in the warning.
    Record<std::vector<records::Prize>>::Read(from, prizes, JsonPlace("content/prizes.json"));
    EXPECT_TRUE(log.Has(LogLevel::Warning, "content/prizes.json, 0/cuont"));
}

TEST(Json, IndentedTextReadsBack)
{
    // Starts with a UTF-8 byte order mark and ends with a comment, both of which the parser must
    // skip. Empty containers and escaped quotes are included to try the formatter.
    const json::value value = ParseJson("\xEF\xBB\xBF{\"a\": [1, {}, [], \"\\\"quoted\\\"\"], \"b\": {\"c\": null}} // end\n", "test");
    // Compares values and not texts, since indenting changes the text.
    EXPECT_EQ(ParseJson(FormatJson(value, JsonLayout::Indented), "test"), value);
}
