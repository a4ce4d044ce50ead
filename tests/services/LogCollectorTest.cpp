/*
 * Feeds numbered lines to a LogCollector and checks what reaches the disk, what stays in memory
 * and what is sent away. The fixture gives it a stepped clock and a folder of its own, so times
 * and files can be foretold. The last test works without the fixture and posts the files to a
 * cloud in the test process.
 */
#include "services/LogCollector.h"
#include "engine/core/Files.h"
#include "engine/core/TemporaryFolder.h"
#include "tests/services/backend/CloudPlayer.h"
#include <algorithm>
#include <gtest/gtest.h>

namespace zarn {

namespace {

using enum LogCollector::LogType;

class LogCollectorTest : public testing::Test {
protected:
    LogCollectorTest()
    {
        // 365 days after the start of 1970 is midnight on 1 January 1971, the time expected in the
        // log lines. It is set before the collector is made, which gets this clock.
        m_clock.SetWallClock(std::make_shared<engine::SteppedWallClock>(engine::UtcTime(std::chrono::hours(24 * 365))));
        m_collector.emplace(m_clock, m_folder.GetPath());
    }

    // Lines are numbered from 1 across all calls, so a test can tell from the text when it was
    // said.
    void Say(LogCollector::LogType type, int times = 1)
    {
        for (int i = 0; i < times; i++)
            m_collector->OnLogMessage("line " + std::to_string(++m_lines), "stack", type);
    }
    std::string ReadLog() const
    {
        // Empty until the collector has written something; a file appears with the first write.
        const std::vector<std::string> files = engine::ListFiles(m_folder.GetPath());
        return files.empty() ? "" : engine::ReadFile(m_folder.GetPath() + "/" + files.front()).value();
    }

    engine::TemporaryFolder m_folder;
    engine::Clock m_clock;
    std::optional<LogCollector> m_collector;
    int m_lines = 0;
};

}

TEST_F(LogCollectorTest, WritesErrorsAtOnceAndTheRestNowAndThen)
{
    Say(Log, 8);
    EXPECT_EQ(ReadLog(), "");
    Say(Warning);
    // The warning also brings out the eight lines that were waiting: nine messages with two lines
    // each, text and stack, make 18.
    EXPECT_EQ(std::ranges::count(ReadLog(), '\n'), 18);
    EXPECT_FALSE(m_collector->HasUnreportedException());
    Say(Log);
    Say(Error);
    EXPECT_TRUE(m_collector->HasUnreportedException());
    EXPECT_TRUE(ReadLog().ends_with("1971.01.01 00:00:00.000 | Log | line 10\nstack\n1971.01.01 00:00:00.000 | Error | line 11\nstack\n"));
    // 0 means the whole text; another number cuts it to that many characters, so 4 leaves "line".
    EXPECT_EQ(m_collector->GetErrorLog(0), "line 11\nstack\n\n");
    EXPECT_EQ(m_collector->GetErrorLog(4), "line");
}

TEST_F(LogCollectorTest, RemembersAllThatIsImportantAndTheNewestOfTheRest)
{
    Say(Warning);
    Say(Log, 20);
    Say(Exception);
    const std::vector<LogCollector::LogEntry> logs = m_collector->GetImportantLogs();
    ASSERT_EQ(logs.size(), 18U);
    EXPECT_EQ(logs.front().message, "line 22");
    EXPECT_EQ(logs[16].message, "line 6");
    EXPECT_EQ(logs.back().message, "line 1");
}

TEST_F(LogCollectorTest, KeepsTheNewestFiles)
{
    const auto write = [&](const std::string& name) { engine::WriteFileSafely(m_folder.GetPath() + "/" + name, "old"); };
    for (int day = 1; day <= 6; day++)
        write("zarn-" + std::to_string(100 - day) + "_1970-01-0" + std::to_string(day) + "-00-00-00.log");
    write("prefs.json");
    m_collector->DeleteOldLogFiles(LogCollector::MaxFilesCount);
    const std::vector<std::string> files = engine::ListFiles(m_folder.GetPath());
    // prefs.json is no log and stays, next to the logs of days 3 to 6.
    EXPECT_EQ(files.size(), 5U);
    EXPECT_EQ(std::ranges::count(files, "zarn-97_1970-01-03-00-00-00.log"), 1);
    EXPECT_EQ(std::ranges::count(files, "zarn-98_1970-01-02-00-00-00.log"), 0);
    Say(Error);
    m_collector->DeleteOldLogFiles(0);
    // Even with 0 to keep, the file being written remains, and prefs.json with it.
    EXPECT_EQ(engine::ListFiles(m_folder.GetPath()).size(), 2U) << "this run goes on";
}

TEST(LogCollector, SendsItsFilesToTheMakersAndThenForgetsTheOldOnes)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    CloudPlayer::Device device;
    CloudPlayer player(folder.GetPath(), device);
    ASSERT_TRUE(player.WaitForLogin());
    const std::string old = "zarn-1_1970-01-01-00-00-00.log";
    engine::WriteFileSafely(folder.GetPath() + "/" + old, "old");
    LogCollector collector(player.runtime.GetClock(), folder.GetPath());
    collector.OnLogMessage("help", "stack", Error);
    std::string answer;
    const auto post = [&](bool all) {
        // Emptied first, or the wait below would end at once with the answer of the post before.
        // Success and failure both fill it.
        answer.clear();
        collector.PostToOrvel(player.orvel, all, {player.orvel, [&](std::int64_t uploadId) { answer = std::to_string(uploadId); }},
            {player.orvel, [&](const std::string& message) { answer = message; }});
        return player.StepUntil([&] { return !answer.empty(); });
    };

    device.cloud.isOnline = false;
    ASSERT_TRUE(post(true));
    EXPECT_EQ(answer, "no network");
    // A failed post deletes nothing, so the old file is still there for the next one.
    EXPECT_TRUE(engine::ReadFile(folder.GetPath() + "/" + old));

    device.cloud.isOnline = true;
    ASSERT_TRUE(post(true));
    EXPECT_EQ(answer, "1");
    // The file of this run goes first and the old one after it, which is deleted once it has
    // arrived.
    ASSERT_EQ(device.cloud.logs.size(), 2U);
    EXPECT_TRUE(device.cloud.logs[0].content.ends_with("| Error | help\nstack\n"));
    EXPECT_EQ(device.cloud.logs[1].fileName, old);
    EXPECT_FALSE(engine::ReadFile(folder.GetPath() + "/" + old));

    ASSERT_TRUE(post(false));
    EXPECT_TRUE(device.cloud.logs.back().fileName.starts_with("short_zarn-"));
}

}
