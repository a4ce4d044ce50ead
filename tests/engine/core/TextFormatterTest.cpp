/*
 * Checks how values, moments and whole patterns turn into text. TextValue::Format takes a format
 * for one value; FormatText fills numbered places in a pattern, with an optional format after a
 * colon. Neither is expected to throw: what cannot be understood falls back to plain text or stays
 * as it stands.
 */
#include "engine/core/TextFormatter.h"
#include <gtest/gtest.h>
#include <limits>
#include <vector>

using namespace engine;

TEST(TextFormatter, ShowsValuesInTheirFormats)
{
    // Halves go up by the decimals as written, 0.285 with F2 to 0.29, and a result of zero loses
    // its sign, -0.04 with F1 to 0.0. Formats that are unknown or ask for too many digits show the
    // plain value.
    const struct {
        const char* format;
        TextValue value;
        const char* text;
    } CASES[] = {
        {"", 12, "12"},
        {"", -12.5, "-12.5"},
        {"", 0.1F, "0.1"},
        {"", 1e21, "1000000000000000000000"},
        {"", std::numeric_limits<std::int64_t>::min(), "-9223372036854775808"},
        {"", "text", "text"},
        {"D2", 5, "05"},
        {"D2", -5, "-05"},
        {"D2", 123, "123"},
        {"00", 7, "07"},
        {"00", 123, "123"},
        {"0.000", 1.5, "1.500"},
        {"0.##", 1.5, "1.5"},
        {"0%", 0.256, "26%"},
        {"F1", 12.5, "12.5"},
        {"F1", 12, "12.0"},
        {"F2", 0.285, "0.29"},
        {"F1", 9.96, "10.0"},
        {"F0", 0.004, "0"},
        {"F1", -0.04, "0.0"},
        {"F1", 0.05, "0.1"},
        {"P0", 0.5F, "50%"},
        {"P0", 1.0 / 3, "33%"},
        {"P1", 0.0005, "0.1%"},
        {"N0", 1234567, "1,234,567"},
        {"N0", 999, "999"},
        {"#,##0", -1000, "-1,000"},
        {"+#;-#;0", 3, "+3"},
        {"+#;-#;0", -3, "-3"},
        {"+#;-#;0", 0, "0"},
        {" +#; -#;", 12, " +12"},
        {" +#; -#;", 0, ""},
        {"what?", 3, "3"},
        {"D999999", 3, "3"},
        {"F1", std::numeric_limits<double>::quiet_NaN(), "?"},
    };
    for (const auto& [format, value, text] : CASES)
        EXPECT_EQ(value.Format(format), text) << format;
}

TEST(TextFormatter, ShowsMoments)
{
    using namespace std::chrono;
    const auto moment = sys_days(2027y / January / 4) + 7h + 5min + 9s;
    EXPECT_EQ(FormatText("zarn-{0}_{1:yyyy-MM-dd-HH-mm-ss}.log", "prod", moment), "zarn-prod_2027-01-04-07-05-09.log");
    EXPECT_EQ(FormatText("{0:d.M.yy H:mm}", moment), "4.1.27 7:05");
    EXPECT_EQ(FormatText("{0:HH:mm:ss.fff}", moment + 30ms), "07:05:09.030");
    // Milliseconds reach far beyond the last year std::chrono can name, so the year stays at its
    // limit, 32767.
    EXPECT_EQ(FormatText("{0:yyyy}", sys_time<milliseconds>::max()), "32767");
}

TEST(TextFormatter, CannotFail)
{
    // Places without a matching argument, broken braces and numbers too large to read stay
    // unchanged; only doubled braces become single.
    const struct {
        const char* pattern;
        const char* text;
    } CASES[] = {
        {"{0} of {1:D2}, {0}", "a of 02, a"},
        {"{{0}} }}", "{0} }"},
        {"{7} {x} {-1} {99999999999999999999} {} {", "{7} {x} {-1} {99999999999999999999} {} {"},
        {"} {0", "} {0"},
        {"{ {0} }", "{ a }"},
    };
    for (const auto& [pattern, text] : CASES)
        EXPECT_EQ(FormatText(pattern, "a", 2), text);
    EXPECT_EQ(FormatText("{0} {1}", std::vector<TextValue>{1, "b"}), "1 b");
    EXPECT_EQ(FormatText("{0}"), "{0}");
}
