/*
 * Checks that JSON texts turn into structures and back, and that damaged ones end in a
 * JsonException. It also checks that Variables copied from defaults can change without touching
 * them.
 */
#include "foundation/JsonHelper.h"
#include "foundation/LegacyScores.h"
#include "foundation/Variables.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(JsonHelper, ReadsTheScoresOfTheFirstVersions)
{
    const char* text = R"({"chapters":{"3":{"levels":{"12":5000},"timestamp":1500000000000}}})";
    const auto scores = JsonHelper::Deserialize<Legacy::LegacyScoreCollection>(text, "scores");
    ASSERT_EQ(scores.chapters.size(), 1U);
    EXPECT_EQ(scores.chapters.at("3").levels, (std::map<std::string, int>{{"12", 5000}}));
    // Comparing with the source text also covers the timestamp, which does not fit into 32 bits.
    EXPECT_EQ(JsonHelper::Serialize(scores), text);

    EXPECT_TRUE(JsonHelper::Deserialize<Legacy::LegacyScoreCollection>("{}", "scores").chapters.empty());
    for (const char* broken : {"", "{\"chapters\": 3}", "{\"chapters\":"})
        EXPECT_THROW(JsonHelper::Deserialize<Legacy::LegacyScoreCollection>(broken, "scores"), JsonException) << broken;
}

TEST(Variables, BeginAfreshWithTheNumbersOfTheContent)
{
    const auto defaults = JsonHelper::Deserialize<Variables>(R"({"ints": {"LIVES": 5}})", "variables");
    Variables played = defaults;
    const VariableName lives("LIVES");
    played.GetInt(lives) += 3;
    EXPECT_EQ(played.GetInt(lives), 8);
    // A name that was not in the text reads as 0.
    EXPECT_EQ(played.GetFloat(VariableName("CHARGE")), 0);
    // If the copy shared its numbers with defaults, this would bring back 8 instead of 5.
    played = defaults;
    EXPECT_EQ(played.GetInt(lives), 5);
}

}
