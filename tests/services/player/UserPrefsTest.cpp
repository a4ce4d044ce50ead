#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "meta/inventory/ItemOperations.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

namespace zarn {

namespace {

void AddCoins(PlayerServices& player, int coins)
{
    player.inventory->Apply<InventoryDepositOperation>("Level", ItemType::SoftCurrency, coins);
}

void End(PlayerServices& player)
{
    player.Step();
    player.userFolder.Finish();
}

// Earns a coin in every frame, and tells the pipe how many are surely saved.
[[noreturn]] void EarnUntilKilled(const std::string& folder, int pipe)
{
    engine::UserFolder files(folder);
    engine::Runtime runtime;
    engine::Preferences device(runtime, files);
    BuildConfig build;
    UserPrefs prefs(runtime, files, device, build);
    for (int coins = prefs.GetInt("coins") + 1;; ++coins) {
        prefs.SetInt("coins", coins);
        runtime.Step(.01);
        if (files.Finish() && write(pipe, &coins, sizeof coins) < 0)
            _exit(1);
    }
}

int ReadLast(int pipe)
{
    int last = 0;
    for (int coins = 0; read(pipe, &coins, sizeof coins) == sizeof coins;)
        last = coins;
    return last;
}

}

TEST(UserPrefs, NoConfirmedCoinIsLostWhenTheGameIsKilledWhileItSaves)
{
    const engine::LogCapture log;
    const PlayerFolder folder;
    constexpr int KILLS = 25;
    int confirmed = 0;
    for (int kill = 0; kill < KILLS; ++kill) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t child = fork();
        if (child == 0)
            EarnUntilKilled(folder.path, ends[1]);
        close(ends[1]);
        // It has begun to save, and each time it gets a little further.
        int first = 0;
        ASSERT_EQ(read(ends[0], &first, sizeof first), ssize_t(sizeof first));
        usleep(static_cast<useconds_t>(kill * 37 % 5000));
        ::kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        confirmed = std::max(first, ReadLast(ends[0]));
        close(ends[0]);

        engine::Runtime runtime;
        engine::UserFolder files(folder.path);
        engine::Preferences device(runtime, files);
        const BuildConfig build;
        ASSERT_GE(UserPrefs(runtime, files, device, build).GetInt("coins"), confirmed);
    }
    EXPECT_GE(confirmed, KILLS);
}

TEST(UserPrefs, TheFirstLoginGivesEverythingToTheAccount)
{
    const PlayerFolder folder;
    {
        PlayerServices player(folder.path);
        EXPECT_TRUE(player.prefs->GetCurrentUserId().starts_with("Local-"));
        const std::string localFile = player.userFolder.GetPath(player.prefs->GetUserDataPath() + "/prefs.json");
        player.Step();
        AddCoins(player, 12);
        player.LogIn("anna");
        EXPECT_EQ(player.inventory->GetSoftCurrency(), 12);
        End(player);
        player.userFolder.Finish();
        EXPECT_FALSE(engine::ReadFile(localFile));
        EXPECT_TRUE(engine::ReadFile(folder.path + "/users/anna/prefs.json")->starts_with("EN"));
    }
    const PlayerServices later(folder.path);
    EXPECT_EQ(later.prefs->GetCurrentUserId(), "anna");
    EXPECT_EQ(later.inventory->GetSoftCurrency(), 12);
}

TEST(UserPrefs, EveryPlayerFindsTheirOwnThings)
{
    const PlayerFolder folder;
    PlayerServices player(folder.path);
    player.LogIn("anna");
    AddCoins(player, 12);
    player.progress->SaveScore(1, 1, 500, 3);
    player.LogIn("ben");
    EXPECT_EQ(player.inventory->GetSoftCurrency(), 0);
    EXPECT_EQ(player.progress->GetTotalStarsCollected(), 0);
    AddCoins(player, 5);
    player.LogIn("anna");
    EXPECT_EQ(player.inventory->GetSoftCurrency(), 12);
    EXPECT_EQ(player.progress->GetTotalStarsCollected(), 3);

    const engine::LogCapture log;
    player.LogIn("../ben");
    EXPECT_EQ(player.prefs->GetCurrentUserId(), "anna");
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "cannot have files"));

    player.progress->DebugResetEverything();
    EXPECT_EQ(player.inventory->GetSoftCurrency(), 0);
    End(player);
    EXPECT_FALSE(engine::ReadFile(folder.path + "/users/ben/prefs.json"));
}

TEST(UserPrefs, ADamagedFileGivesWayToTheLastGoodOne)
{
    const engine::LogCapture log;
    const PlayerFolder folder;
    std::string file;
    {
        PlayerServices player(folder.path);
        AddCoins(player, 12);
        End(player);
        AddCoins(player, 1);
        End(player);
        file = player.userFolder.GetPath(player.prefs->GetUserDataPath() + "/prefs.json");
    }
    engine::WriteFileSafely(file + ".copy", "EN and then nothing that could be read");
    std::filesystem::rename(file + ".copy", file);
    const PlayerServices later(folder.path);
    EXPECT_EQ(later.inventory->GetSoftCurrency(), 12);
}

}
