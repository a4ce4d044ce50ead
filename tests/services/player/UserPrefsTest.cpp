/*
 * Plays what can go wrong between the game and the disk: kills, refused writes, damaged files,
 * changes of account and a device that forgets who played. Many tests run a PlayerServices in an
 * inner scope, change the files once it is gone, and start another over the same folder to see
 * what it finds. End brings changes to the disk, so it has to come before files are looked at or a
 * scope closes. The kill test uses real processes and therefore Linux calls.
 */
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/inventory/ItemOperations.h"
#include "tests/services/PlayerServices.h"
#include <array>
#include <fstream>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace zarn {

namespace {

void AddCoins(PlayerServices& player, int coins) { player.inventory->Apply<InventoryDepositOperation>("Level", ItemType::SoftCurrency, coins); }

void End(PlayerServices& player)
{
    // The step passes the changes on to the user's folder, and Finish waits until they are
    // written. Both are needed, in this order.
    player.Step();
    player.userFolder.Finish();
}

// Tells the pipe how many coins there are on the disk: first those that it found, then one more in every frame.
[[noreturn]] void EarnUntilKilled(const std::string& folder, int pipe)
{
    engine::UserFolder files(folder);
    engine::Runtime runtime;
    engine::Preferences device(runtime, files);
    BuildConfig build;
    UserPrefs prefs(runtime, files, device, build);
    // The count rises only after the old one was reported, so the next number cannot reach the
    // pipe before it was saved.
    for (int coins = prefs.GetInt("coins");; prefs.SetInt("coins", ++coins)) {
        runtime.Step(0.01);
        // A number is sent only once Finish confirms that it is on the disk, so the reader may
        // hold the next start to it. _exit skips the exit handlers that the child has inherited
        // from the test process.
        if (files.Finish() && write(pipe, &coins, sizeof coins) < 0)
            _exit(1);
    }
}

// One player's game, which ends in the middle of its work and begins again.
class KilledGame {
public:
    // Also ends the child of a test that stopped half way.
    ~KilledGame() { Kill(); }

    void Begin()
    {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        m_process = fork();
        if (m_process == 0) {
            // If the test process itself dies, the kernel ends this child too, which would
            // otherwise run forever.
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            EarnUntilKilled(m_folder.GetPath(), ends[1]);
        }
        // The reader learns of the end only when no writing end is open any more. Closing this one
        // before the next fork also keeps it out of the children that follow.
        close(ends[1]);
        m_pipe = ends[0];
    }
    // It has found all that was saved, and has begun to save more.
    void KillAfter(int microseconds)
    {
        int found = 0;
        ASSERT_EQ(read(m_pipe, &found, sizeof found), ssize_t(sizeof found));
        // It may find one more than was confirmed, if the kill came between the save and the
        // report, but never fewer.
        ASSERT_GE(found, m_confirmed);
        // Waits for the first save of this run, so that the kill falls into the saves that come
        // after it.
        ASSERT_EQ(read(m_pipe, &m_confirmed, sizeof m_confirmed), ssize_t(sizeof m_confirmed));
        usleep(static_cast<useconds_t>(microseconds));
        Kill();
        // Numbers sent just before the kill are promises too. Reading to the end of the pipe
        // leaves the last of them in m_confirmed.
        while (read(m_pipe, &m_confirmed, sizeof m_confirmed) == sizeof m_confirmed) { }
        close(m_pipe);
    }

private:
    void Kill()
    {
        // A failed fork leaves -1 here, and kill would take that for every process it may reach.
        // After a first Kill the 0 makes a second one do nothing.
        if (m_process > 0) {
            kill(m_process, SIGKILL);
            // Waits until the process is really gone, so that the next one does not share the
            // folder with it.
            waitpid(m_process, nullptr, 0);
        }
        m_process = 0;
    }

    const engine::TemporaryFolder m_folder;
    pid_t m_process = 0;
    int m_pipe = 0;
    // Stays from one run to the next, as each start is measured against the run before it.
    int m_confirmed = 0;
};

}

TEST(UserPrefs, NoConfirmedCoinIsLostWhenTheGameIsKilledWhileItSaves)
{
    constexpr int FEWEST_KILLS = 25;
    constexpr int MOST_KILLS = 1000;
    // A busy machine does fewer of them.
    const auto latest = std::chrono::steady_clock::now() + std::chrono::seconds(4);
    // Each game has its own folder, and they run side by side, so one can start up while another
    // is being killed.
    std::array<KilledGame, 8> games;
    for (KilledGame& game : games)
        game.Begin();
    int kills = 0;
    // A failed ASSERT only leaves the helper it stands in, so the loop has to ask for it. At least
    // 25 kills are made, however long they take; more follow until four seconds are over or 1000
    // are reached.
    for (; !HasFatalFailure() && (kills < FEWEST_KILLS || (kills < MOST_KILLS && std::chrono::steady_clock::now() < latest)); kills++) {
        KilledGame& game = games[static_cast<std::size_t>(kills) % games.size()];
        // Spreads the kills over different moments of a save: the wait grows by 37 microseconds up
        // to 1998 at kill 54, and starts again with 35 at kill 55.
        game.KillAfter(kills * 37 % 2000);
        game.Begin();
    }
    // The last start of each game still has to be checked against its last kill.
    for (KilledGame& game : games)
        game.KillAfter(0);
    RecordProperty("kills", kills);
}

TEST(UserPrefs, TheFirstLoginGivesEverythingToTheAccount)
{
    const engine::TemporaryFolder folder;
    {
        PlayerServices player(folder.GetPath());
        EXPECT_TRUE(player.prefs->GetCurrentUserId().starts_with("Local-"));
        // Taken before the login, after which the path is that of the account.
        const std::string localFile = player.userFolder.GetPath(player.prefs->GetUserDataPath() + "/prefs.json");
        player.Step();
        AddCoins(player, 12);
        player.LogIn("anna");
        EXPECT_EQ(player.inventory->GetSoftCurrency(), 12);
        End(player);
        player.userFolder.Finish();
        // The files have moved: the local one is gone, and the account's begins with the mark of
        // an encrypted file.
        EXPECT_FALSE(engine::ReadFile(localFile));
        EXPECT_TRUE(engine::ReadFile(folder.GetPath() + "/users/anna/prefs.json")->starts_with("EN"));
    }
    const PlayerServices later(folder.GetPath());
    EXPECT_EQ(later.prefs->GetCurrentUserId(), "anna");
    EXPECT_EQ(later.inventory->GetSoftCurrency(), 12);
}

TEST(UserPrefs, AFullDiskAtTheFirstLoginCostsNothing)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    const std::string inTheWay = folder.GetPath() + "/users/anna";
    {
        PlayerServices player(folder.GetPath());
        AddCoins(player, 12);
        End(player);
        // A plain file with the name of the account's folder acts as the disk that refuses.
        engine::WriteFileSafely(inTheWay, "no folder can be made here");
        player.LogIn("anna");
        End(player);
        EXPECT_TRUE(log.Has(engine::LogLevel::Error, "no place for the files"));
        EXPECT_EQ(player.inventory->GetSoftCurrency(), 12);
        AddCoins(player, 1);
        End(player);
        // What was refused before can be written from here on.
        std::filesystem::remove(inTheWay);
        // Writes again what could not be written while the file was in the way.
        End(player);
    }
    {
        PlayerServices later(folder.GetPath());
        // The 12 of before the refused login and the 1 earned after it. The next login has to
        // bring both to the account.
        EXPECT_EQ(later.inventory->GetSoftCurrency(), 13);
        later.LogIn("anna");
        End(later);
    }
    const PlayerServices last(folder.GetPath());
    EXPECT_EQ(last.prefs->GetCurrentUserId(), "anna");
    EXPECT_EQ(last.inventory->GetSoftCurrency(), 13);
}

TEST(UserPrefs, AHandOverThatAKillCutShortIsRepeated)
{
    const engine::TemporaryFolder folder;
    const engine::TemporaryFolder before;
    {
        PlayerServices player(folder.GetPath());
        AddCoins(player, 12);
        End(player);
        // The state before the login, to be laid over the newer files later, as if the device had
        // never heard of it.
        std::filesystem::copy(folder.GetPath(), before.GetPath(), std::filesystem::copy_options::recursive);
        player.LogIn("anna");
        End(player);
    }
    // The account has its files, but the device does not know of it.
    std::filesystem::copy(
        before.GetPath(), folder.GetPath(), std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
    PlayerServices later(folder.GetPath());
    AddCoins(later, 5);
    later.Step();
    later.LogIn("anna");
    EXPECT_EQ(later.prefs->GetCurrentUserId(), "anna");
    // The local player has 12 + 5, the account 12 from the first hand-over. The repeated one has
    // to replace those: adding them would give 29, keeping them would lose the 5.
    EXPECT_EQ(later.inventory->GetSoftCurrency(), 17);
}

TEST(UserPrefs, WhatWasPlayedSinceAHandOverStaysWhenTheDeviceDoesNotKnowOfIt)
{
    const engine::TemporaryFolder folder;
    const engine::TemporaryFolder before;
    {
        PlayerServices player(folder.GetPath());
        AddCoins(player, 12);
        End(player);
        std::filesystem::copy(folder.GetPath(), before.GetPath(), std::filesystem::copy_options::recursive);
        player.LogIn("anna");
        AddCoins(player, 5);
        End(player);
    }
    // As if the disk had refused the device's preferences all the time, for which the old files stay.
    std::filesystem::copy(
        before.GetPath(), folder.GetPath(), std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
    // Copying gave the local files a new time. An hour less makes the account's files the newer
    // ones again, by which the start can tell that they hold the later state.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.GetPath() + "/users"))
        if (entry.path().string().find("Local-") != std::string::npos)
            std::filesystem::last_write_time(entry, entry.last_write_time() - std::chrono::hours(1));
    PlayerServices later(folder.GetPath());
    EXPECT_EQ(later.inventory->GetSoftCurrency(), 17);
    later.LogIn("anna");
    // The old 12 must not be handed over again on top of the newer 17.
    EXPECT_EQ(later.inventory->GetSoftCurrency(), 17);
}

TEST(UserPrefs, TheLastPlayerGoesOnWhenTheDeviceForgetsWhoItWas)
{
    const engine::TemporaryFolder folder;
    {
        PlayerServices player(folder.GetPath());
        player.LogIn("zoe");
        End(player);
        player.LogIn("anna");
        AddCoins(player, 12);
        End(player);
        player.LogIn("ben");
        End(player);
        // The one who played last is neither the last new player, ben, nor the last by name, zoe,
        // so neither of these can be mistaken for the right answer.
        player.LogIn("anna");
        End(player);
    }
    // The device knows either nothing or only a user who has no files.
    for (const char* preferences : {"", R"({"LastUserId": "nobody"})"}) {
        // The copy of the last good preferences has to go as well, or the player could be found
        // through it.
        std::filesystem::remove(folder.GetPath() + "/preferences.json.last");
        std::filesystem::remove(folder.GetPath() + "/preferences.json");
        if (*preferences)
            engine::WriteFileSafely(folder.GetPath() + "/preferences.json", preferences);
        const PlayerServices later(folder.GetPath());
        EXPECT_EQ(later.prefs->GetCurrentUserId(), "anna");
        EXPECT_EQ(later.inventory->GetSoftCurrency(), 12);
    }
}

TEST(UserPrefs, EveryPlayerFindsTheirOwnThings)
{
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    player.LogIn("anna");
    AddCoins(player, 12);
    player.progress->SaveScore(1, 1, 500, 3);
    player.LogIn("ben");
    // One account hands nothing over to another: only what was played without an account goes
    // along with a login.
    EXPECT_EQ(player.inventory->GetSoftCurrency(), 0);
    EXPECT_EQ(player.progress->GetTotalStarsCollected(), 0);
    EXPECT_EQ(player.device.GetString("PreviousCustomerId"), "customer of anna");
    AddCoins(player, 5);
    player.LogIn("anna");
    EXPECT_EQ(player.inventory->GetSoftCurrency(), 12);
    EXPECT_EQ(player.progress->GetTotalStarsCollected(), 3);
    // Two logins of anna. The one of ben is counted with his own things.
    EXPECT_EQ(player.prefs->GetInt("OrvelSessionCount"), 2);

    const engine::LogCapture log;
    // The id becomes the name of a folder, and this one would lead out of the users' folder. It is
    // refused, and the current player stays.
    player.LogIn("../ben");
    EXPECT_EQ(player.prefs->GetCurrentUserId(), "anna");
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "cannot have files"));

    player.progress->DebugResetEverything();
    EXPECT_EQ(player.inventory->GetSoftCurrency(), 0);
    End(player);
    // The reset was made while anna played, and it still removes the files of the others.
    EXPECT_FALSE(engine::ReadFile(folder.GetPath() + "/users/ben/prefs.json"));
}

TEST(UserPrefs, AFileWrittenByHandIsReadAndThenEncrypted)
{
    const engine::TemporaryFolder folder;
    engine::WriteFileSafely(folder.GetPath() + "/preferences.json", R"({"LastUserId": "anna"})");
    const std::string file = folder.GetPath() + "/users/anna/prefs.json";
    engine::WriteFileSafely(file, R"({"PlayerLevel": 7, "half": 2.5, "whole": 3, "PlayerNickname": "Anna"})");
    PlayerServices player(folder.GetPath());
    EXPECT_EQ(player.progress->GetPlayerLevel(), 7);
    EXPECT_EQ(player.progress->GetPlayerNickname(), "Anna");
    EXPECT_EQ(player.prefs->GetFloat("half"), 2.5F);
    // Numbers are converted to the type asked for: 2.5 loses its fraction as an int, and a whole
    // number can be read as a float.
    EXPECT_EQ(player.prefs->GetInt("half"), 2);
    EXPECT_EQ(player.prefs->GetFloat("whole"), 3);
    // Asks whether the key is there, not whether its value is a text.
    EXPECT_TRUE(player.prefs->HasString("whole"));
    End(player);
    EXPECT_TRUE(engine::ReadFile(file)->starts_with("EN"));
}

TEST(UserPrefs, ADamagedFileGivesWayToTheLastGoodOne)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    std::string file;
    {
        PlayerServices player(folder.GetPath());
        AddCoins(player, 12);
        End(player);
        // The second save makes the first one, with 12 coins, the last good file, while the newest
        // has 13.
        AddCoins(player, 1);
        End(player);
        file = player.userFolder.GetPath(player.prefs->GetUserDataPath() + "/prefs.json");
    }
    engine::WriteFileSafely(file + ".copy", "EN and then nothing that could be read");
    // Moved into place from beside it, so that the last good file keeps its 12 coins.
    std::filesystem::rename(file + ".copy", file);
    PlayerServices later(folder.GetPath());
    EXPECT_EQ(later.inventory->GetSoftCurrency(), 12);

    // The damaged file is set aside under another name and not thrown away, until a reset removes
    // it.
    EXPECT_TRUE(engine::ReadFile(file + ".unreadable"));
    later.progress->DebugResetEverything();
    End(later);
    EXPECT_FALSE(engine::ReadFile(file + ".unreadable")) << "it may still tell something about the player";
}

TEST(UserPrefs, NoFlippedBitPassesForAnotherText)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    const std::string file = folder.GetPath() + "/users/anna/prefs.json";
    engine::Runtime runtime;
    BuildConfig build;
    engine::WriteFileSafely(folder.GetPath() + "/preferences.json", R"({"LastUserId": "anna"})");
    // Makes all objects anew for each reading, so that the text can only come from the disk.
    const auto read = [&] {
        engine::UserFolder files(folder.GetPath());
        engine::Preferences device(runtime, files);
        return UserPrefs(runtime, files, device, build).GetString("Inventory");
    };
    const std::string last(200, 'x');
    const std::string newest(200, 'y');
    {
        engine::UserFolder files(folder.GetPath());
        engine::Preferences device(runtime, files);
        UserPrefs prefs(runtime, files, device, build);
        // Two saves in a row leave the newest text in the file and the one before in the last good
        // file.
        for (const std::string& text : {last, newest}) {
            prefs.SetString("Inventory", text);
            prefs.Save();
            files.Finish();
        }
    }
    const std::string whole = engine::ReadFile(file).value();
    const std::string copy = engine::ReadFile(engine::GetLastGoodFile(file)).value();
    EXPECT_EQ(read(), newest);
    // Steps of 13 keep the test short and still reach each of the eight places in a byte: bit 13
    // is bit 5 of byte 1, bit 26 is bit 2 of byte 3.
    for (std::size_t bit = 0; bit < whole.size() * 8; bit += 13) {
        std::string damaged = whole;
        // The shift is done before the exclusive or, so exactly one bit changes.
        damaged[bit / 8] = static_cast<char>(damaged[bit / 8] ^ 1 << bit % 8);
        std::ofstream(file, std::ios::binary) << damaged;
        // Reading may have moved or replaced either file, so both are laid out again for each bit.
        std::ofstream(engine::GetLastGoodFile(file), std::ios::binary) << copy;
        // The change has to be noticed wherever it is: the older text must come back, neither the
        // newest nor a garbled one.
        ASSERT_EQ(read(), last) << "bit " << bit;
    }
}

}
