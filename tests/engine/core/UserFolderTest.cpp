/*
 * Checks that saved files survive crashes, damage and a stubborn disk. A UserFolder answers reads
 * with the newest content while the disk may still lag behind; Finish() waits for the writing and
 * tells whether it worked, and the destructor brings the rest to the disk. Beside a file may lie
 * name.new, the copy being written, and name.last, the one before, to which a read turns when its
 * check refuses the newer. Tests damage files behind its back and look at the result with a fresh
 * UserFolder, which knows only the disk. Preferences stores its values as JSON through the same
 * folder.
 */
#include "engine/core/UserFolder.h"
#include "engine/core/Files.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Preferences.h"
#include "engine/core/TemporaryFolder.h"
#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>

using namespace engine;
namespace fs = std::filesystem;

namespace {

class UserFolderTest : public testing::Test {
protected:
    std::string Path(const std::string& name) const { return m_path + "/" + name; }
    void Spoil(const std::string& name, const std::string& content) const { std::ofstream(Path(name), std::ios::binary) << content; }
    // What a new start of the game finds under the name, when only content that begins with "good" makes sense.
    std::string ReadAnew(const std::string& name) const
    {
        std::string result = "nothing";
        // Returning false refuses a copy and lets Read offer the next one; with no copy accepted
        // the result stays "nothing".
        UserFolder(m_path).Read(name, [&](const std::string& content) {
            if (!content.starts_with("good"))
                return false;
            result = content;
            return true;
        });
        return result;
    }

    LogCapture m_log;
    const TemporaryFolder m_folder;
    const std::string& m_path = m_folder.GetPath();
};

}

TEST_F(UserFolderTest, ReadsWhatWasWrittenLastAlsoBeforeItReachesTheDisk)
{
    {
        UserFolder folder(m_path);
        // Read right after each write, wherever the writing has got to, so an older number would
        // show at once.
        for (int i = 0; i < 100; i++) {
            folder.Write("users/7/prefs.json", std::to_string(i));
            ASSERT_EQ(folder.Read("users/7/prefs.json"), std::to_string(i));
        }
        folder.Write("users/7/old", "x");
        folder.Delete("users/7/old");
        EXPECT_FALSE(folder.Has("users/7/old"));
        EXPECT_EQ(folder.List("users/7"), std::vector<std::string>{"prefs.json"});
    }
    UserFolder folder(m_path);
    EXPECT_EQ(folder.Read("users/7/prefs.json"), "99");
    EXPECT_FALSE(folder.Has("users/7/old"));
    EXPECT_EQ(folder.List("users/7"), std::vector<std::string>{"prefs.json"});
    EXPECT_FALSE(folder.Read("missing"));
    EXPECT_THROW(folder.Write("../outside", ""), std::invalid_argument);
    EXPECT_THROW(folder.Read("/etc/passwd"), std::invalid_argument);
}

TEST_F(UserFolderTest, SurvivesFaultyFiles)
{
    const struct {
        const char* fault;
        std::function<void()> happen;
        const char* found;
    } CASES[] = {
        {"none", [] {}, "good 2"},
        {"torn write", [&] { Spoil("save", "goo"); }, "good 1"},
        {"emptied file", [&] { Spoil("save", ""); }, "good 1"},
        {"crash while writing beside", [&] { Spoil("save.new", "goo"); }, "good 2"},
        {"crash between the renames", [&] { fs::remove(Path("save")); }, "good 1"},
        {"a folder in the file's place", [&] { fs::remove(Path("save")), fs::create_directory(Path("save")); }, "good 1"},
        {"both spoilt", [&] { Spoil("save", "bad"), Spoil("save.last", "bad"); }, "nothing"},
    };
    for (const auto& [fault, happen, found] : CASES) {
        fs::remove_all(m_path);
        {
            UserFolder folder(m_path);
            folder.Write("save", "good 1");
            // Brings the first version to the disk on its own, so that the second one turns it
            // into save.last.
            ASSERT_TRUE(folder.Finish());
            folder.Write("save", "good 2");
        }
        happen();
        EXPECT_EQ(ReadAnew("save"), found) << fault;
        // The next save works, and the fault never returns in the place of the last good copy.
        UserFolder(m_path).Write("save", "good 3");
        EXPECT_EQ(ReadAnew("save"), "good 3") << fault;
        // With the newest copy spoilt again, the read has to find what it found before: after a
        // torn write save.last must still hold "good 1" and not the torn "goo".
        Spoil("save", "bad");
        EXPECT_EQ(ReadAnew("save"), found) << fault;
    }
}

TEST_F(UserFolderTest, LeavesAloneWhatCannotBeOpenedForAMoment)
{
    Spoil("save", "good old");
    UserFolder folder(m_path);
    fs::rename(Path("save"), Path("elsewhere"));
    // A link to itself exists but cannot be opened, which differs from a file that is missing.
    fs::create_symlink("save", Path("save"));
    const std::optional<std::string> found = folder.Read("save");
    fs::rename(Path("elsewhere"), Path("save"));
    EXPECT_FALSE(found);
    // The file is back, but this folder failed to read it; a write now would replace a save nobody
    // has seen, so Finish() has to report failure.
    folder.Write("save", "good new player");
    EXPECT_FALSE(folder.Finish());
    EXPECT_EQ(ReadAnew("save"), "good old");
}

TEST_F(UserFolderTest, SavesWhereFoldersStandInTheWay)
{
    // Folders with something inside, which a plain remove or rename over them cannot clear away.
    for (const char* name : {"save", "save.new", "save.last"})
        fs::create_directories(Path(name) + "/full");
    UserFolder folder(m_path);
    for (const char* content : {"good 1", "good 2"}) {
        folder.Write("save", content);
        EXPECT_TRUE(folder.Finish());
        EXPECT_EQ(ReadAnew("save"), content);
    }
}

TEST_F(UserFolderTest, OneOddPreferenceCostsNoOther)
{
    Spoil("preferences.json", R"({"level": 3, "odd": [], "huge": 99999999999, "name": "Kavu"})");
    Runtime runtime;
    UserFolder folder(m_path);
    const Preferences preferences(runtime, folder);
    EXPECT_EQ(preferences.GetInt("level"), 3);
    EXPECT_EQ(preferences.GetString("name"), "Kavu");
    // An array is no number and 99999999999 exceeds 32 bits, so both give the default.
    EXPECT_EQ(preferences.GetInt("odd", 7), 7);
    EXPECT_EQ(preferences.GetInt("huge", 7), 7);
}

TEST_F(UserFolderTest, KeepsWhatTheDiskRefusedAndTriesAgain)
{
    UserFolder folder(m_path);
    Spoil("users", "a file where a folder should be");
    folder.Write("users/save", "good");
    EXPECT_FALSE(folder.Finish());
    EXPECT_TRUE(m_log.Has(LogLevel::Error, "users/save"));
    EXPECT_EQ(folder.Read("users/save"), "good");
    fs::remove(Path("users"));
    // The refused content was kept in memory, so the second try needs no new Write().
    EXPECT_TRUE(folder.Finish());
    EXPECT_EQ(ReadAnew("users/save"), "good");
}

TEST_F(UserFolderTest, PreferencesReturnAndSurviveASpoiltFile)
{
    Runtime runtime;
    {
        UserFolder folder(m_path);
        Preferences preferences(runtime, folder);
        const Connection saved = runtime.GetSignals().Get<GameSaved>().Listen([&] { folder.Finish(); });
        EXPECT_EQ(preferences.GetFloat("volume", 0.8F), 0.8F);
        preferences.SetFloat("volume", 0.1F);
        preferences.SetFloat("whole", 1);
        preferences.SetInt("level", 3);
        preferences.SetInt("starts", 2);
        preferences.SetBool("consent", true);
        // 0xC3 alone is half of a UTF-8 letter; a JSON writer that insists on valid text would
        // refuse it.
        preferences.SetString("name", "half a letter: \xC3");
        runtime.Step(0.01);
        preferences.Delete("level");
        // No frame may come after a pause.
        runtime.Pause();
        // A missing file yields "level" and so fails the test too.
        EXPECT_THAT(ReadFile(Path("preferences.json")).value_or("level"), testing::Not(testing::HasSubstr("level")));
        // Another write would move the present file here again, so its absence proves that nothing
        // was written.
        fs::remove(Path("preferences.json.last"));
        runtime.Step(0.01);
        folder.Finish();
        EXPECT_FALSE(fs::exists(Path("preferences.json.last"))) << "written though nothing has changed";
    }
    {
        UserFolder folder(m_path);
        const Preferences preferences(runtime, folder);
        EXPECT_EQ(preferences.GetFloat("volume"), 0.1F);
        EXPECT_EQ(preferences.GetFloat("whole"), 1);
        EXPECT_EQ(preferences.GetInt("volume", 5), 5);
        EXPECT_EQ(preferences.GetInt("starts"), 2);
        EXPECT_EQ(preferences.GetFloat("starts"), 2);
        EXPECT_TRUE(preferences.GetBool("consent"));
        EXPECT_FALSE(preferences.Has("level"));
        EXPECT_EQ(preferences.GetString("name"), "half a letter: \xC3");
    }
    Spoil("preferences.json", "{\"volume\": 0.");
    UserFolder folder(m_path);
    EXPECT_FALSE(Preferences(runtime, folder).Has("volume"));
    EXPECT_TRUE(m_log.Has(LogLevel::Error, "preferences.json"));
}

TEST_F(UserFolderTest, BelongsToOneProgramAtATime)
{
    constexpr std::chrono::milliseconds PATIENCE{100};
    EXPECT_TRUE(ReserveFolder(Path("new"), PATIENCE));
    // The first reservation holds although its call has returned, so the second one gives up after
    // its patience.
    EXPECT_FALSE(ReserveFolder(Path("new"), PATIENCE));
    EXPECT_TRUE(ReserveFolder(Path("other"), PATIENCE));
}
