#include "services/Localization.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(Localization, SpeaksThePlayersLanguage)
{
    Localization texts(CONTENT_FOLDER + "/strings/strings.csv");
    EXPECT_EQ(texts.GetString("generic.button.cancel"), "Cancel");
    texts.SetLocale("de-DE");
    EXPECT_EQ(texts.GetString("generic.button.cancel"), "Zurück");
    EXPECT_EQ(texts.GetString("no.such.text"), "no.such.text");

    const engine::LogCapture log;
    texts.SetLocale("xx-XX");
    EXPECT_EQ(texts.GetString("generic.button.cancel"), "generic.button.cancel");
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "xx-XX"));
}

TEST(Localization, SurvivesShortLines)
{
    const std::string file = testing::TempDir() + "short-lines.csv";
    ASSERT_TRUE(engine::WriteFileSafely(file, "KEY,de-DE,en-US\nshort\nwhole,ja,yes\n"));
    const Localization texts(file);
    EXPECT_EQ(texts.GetString("short"), "");
    EXPECT_EQ(texts.GetString("whole"), "yes");
}

}
