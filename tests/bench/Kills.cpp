/*
 * Runs as three programs in one, chosen by the arguments. Without a mode it is the killer, whose
 * threads each lead one player after the other through several lives in one folder. Each life is a
 * child process in mode "play", which sends what the player sees through a pipe until it is
 * killed; the first report of a later life is held against those from before the kill. At the end
 * a child in mode "compare" checks the books and answers by its exit status.
 */
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Files.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/Scenes.h"
#include "services/NetworkManager.h"
#include "services/levels/GameManager.h"
#include "services/levels/GameStateObject.h"
#include "services/player/GameProgress.h"
#include "services/player/IUserPrefs.h"
#include "tests/Folders.h"
#include "tools/cloud/CloudFolder.h"
#include <algorithm>
#include <atomic>
#include <chrono>
#include <fcntl.h>
#include <iostream>
#include <mutex>
#include <optional>
#include <random>
#include <signal.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

// Kills the game at any moment and begins it again, and tells how long the player had seen what was lost:
//
//     bench_Kills 1000 3
//
// kills it a thousand times, with three games at once. Every player begins without a network, goes on after a first login, and ends by
// comparing the device's books with those of the game server.

using namespace engine;

namespace zarn {
namespace {

constexpr int LIVES = 12;
// The file descriptor on which a playing game writes its reports. The child process puts its end
// of the pipe there before it starts the program.
constexpr int REPORTS = 3;
// Nobody uses it up.
const std::string PRESENT = "rainbow";

// The steady clock is the same for all processes of the machine, so times reported by a game can
// be subtracted from the killer's own.
double GetSeconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// What the player can see. None of it ever gets less.
struct Shown {
    // Goes through the pipe as raw bytes between two runs of the same program, so only plain
    // values may be added here, no strings or pointers.
    double time = 0;
    int presents = 0;
    int stars = 0;
    int isAccount = 0;
};

class Game {
public:
    Game(const std::string& folder, bool isOnline)
        : m_folder(folder)
        , m_userFolder(folder)
    {
        m_services.Offer(m_userFolder);
        if (isOnline)
            m_services.Add<CloudFolder>(CONTENT_FOLDER + "/cloud", CONTENT_FOLDER, folder);
        CoreInstaller::Install(m_stage, CONTENT_FOLDER);
        m_services.Get<Scenes>().GoToStartScreen();
    }

    // Wins one level after the other, faster than anybody could.
    [[noreturn]] void Play(unsigned seed)
    {
        std::mt19937 random(seed);
        while (true) {
            // Comes before the first step, so the first report of a life shows what was found in
            // the folder, before anything new is won.
            Report();
            const double frameEnd = GetSeconds() + Stage::FRAME;
            // About one frame in five wins one of the levels 1 to 120, with a score from 0 to
            // 29999.
            if (random() % 5 == 0)
                WinLevel(static_cast<int>(random() % 120) + 1, static_cast<int>(random() % 30000));
            m_stage.Step(Stage::FRAME);
            std::this_thread::sleep_for(std::chrono::duration<double>(frameEnd - GetSeconds()));
        }
    }

    // What is different on the server; empty when nothing is.
    std::string Compare()
    {
        bool isDone = false;
        GameServerConnection& connection = m_services.Get<NetworkManager>().GetConnection();
        // Gives up after 3000 steps of at least 2 ms each, so after six seconds or more.
        for (int i = 0; i < 3000 && !connection.IsLoggedIn(); i++)
            Step();
        connection.SendOperationQueueToServer({m_services.Get<GameManager>(), [&isDone] { isDone = true; }});
        for (int i = 0; i < 3000 && !isDone; i++)
            Step();
        // The login is looked at again, as it may have been lost while the queue was sent.
        if (!isDone || !connection.IsLoggedIn())
            return "no answer";
        const std::string file = m_folder + "/game-server.json";
        PlayerBooks books;
        books.state = Record<PlayerStateResponse>::ReadText(ReadFile(file).value_or(""), file);
        std::string differences;
        const auto& inventory = m_services.Get<ZarnInventory>();
        for (const ItemType type : {ItemType::SoftCurrency, ItemType::HardCurrency, ItemType::Experience})
            if (books.GetCount(type) != inventory.GetCount(type))
                differences += std::string(GetEnumeratorName(type)) + ": " + std::to_string(books.GetCount(type)) + " on the server, "
                    + std::to_string(inventory.GetCount(type)) + " here; ";
        return differences;
    }

private:
    // Goes on by a whole frame of game time but waits only 2 ms, so that waiting for the server is
    // shorter than in real play.
    void Step()
    {
        m_stage.Step(Stage::FRAME);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    void WinLevel(int level, int score)
    {
        auto& gameManager = m_services.Get<GameManager>();
        gameManager.PrepareSagaLevel(level);
        // Set after the level is prepared and before it is completed, so that the score decides:
        // 15000 is past the first two limits, but not the third.
        m_services.Get<GameStateObject>().stars = Stars{0, 10000, 20000};
        gameManager.HandleLevelCompleted(score);
        m_services.Get<ZarnInventory>().Apply<InventoryDepositOperation>("Gift", ItemType::PowerUp, 1, PRESENT);
    }
    void Report() const
    {
        const Shown shown{GetSeconds(), m_services.Get<ZarnInventory>().GetBoostersAmount(PRESENT),
            m_services.Get<GameProgress>().GetTotalStarsCollected(), !m_services.Get<IUserPrefs>().GetCurrentUserId().starts_with("Local-")};
        // So few bytes go into a pipe in one piece or not at all, so a kill leaves no half report
        // behind. A game that can't report ends at once.
        if (write(REPORTS, &shown, sizeof shown) != sizeof shown)
            _exit(1);
    }

    const std::string m_folder;
    // Declared before the stage, so that it is destroyed after the stage and its services.
    UserFolder m_userFolder;
    Stage m_stage{{.width = 135, .height = 240, .headless = true}, CONTENT_FOLDER};
    Container& m_services = m_stage.GetServices();
};

// The same program as a game of its own, whose reports come through a pipe.
class Process {
public:
    explicit Process(std::vector<std::string> arguments)
    {
        int ends[2];
        // Other threads may fork at the same time. Without O_CLOEXEC their games would keep this
        // pipe's writing end open, and Read would wait on after this game's death.
        if (pipe2(ends, O_CLOEXEC) != 0)
            throw std::runtime_error("there is no pipe");
        // Made before the fork, because a child of a program with threads should not allocate
        // memory. The words point into the arguments, which must not change any more once the
        // first pointer is taken.
        std::vector<char*> words;
        arguments.insert(arguments.begin(), "bench_Kills");
        for (std::string& argument : arguments)
            words.push_back(argument.data());
        words.push_back(nullptr);
        m_id = fork();
        if (m_id == 0) {
            // The copy made by dup2 lacks O_CLOEXEC and so stays open in the new program, while
            // the pipe's original ends are closed.
            dup2(ends[1], REPORTS);
            const int silence = open("/dev/null", O_WRONLY);
            dup2(silence, STDOUT_FILENO);
            dup2(silence, STDERR_FILENO);
            execv("/proc/self/exe", words.data());
            // Reached only when execv fails. _exit leaves the parent's copied output buffers
            // unwritten.
            _exit(1);
        }
        // As long as the parent held a writing end itself, Read would never find the end of the
        // pipe.
        close(ends[1]);
        m_pipe = ends[0];
    }
    ~Process()
    {
        Kill();
        close(m_pipe);
    }

    // None when the game has ended.
    std::optional<Shown> Read() const
    {
        // Waits for a report. What was written before a kill can still be read after it, and then
        // comes the end.
        Shown shown;
        return read(m_pipe, &shown, sizeof shown) == sizeof shown ? std::optional(shown) : std::nullopt;
    }
    void Kill()
    {
        // An id of 0 would send the signal to the whole process group, and -1, from a failed fork,
        // to everything within reach.
        if (m_id > 0)
            kill(m_id, SIGKILL);
        Wait();
    }
    // Returns the status as waitpid gives it: 0 only for a normal end with exit code 0. Forgets
    // the id, so a second call returns -1 and the destructor kills nobody.
    int Wait()
    {
        int status = -1;
        if (m_id > 0)
            waitpid(m_id, &status, 0);
        m_id = 0;
        return status;
    }

private:
    pid_t m_id = 0;
    int m_pipe = 0;
};

// Shared by all threads. m_left is atomic, and the other counts are changed under m_mutex; Report
// reads them without it and so must wait until the threads have been joined.
class Killer {
public:
    explicit Killer(int kills)
        : m_left(kills)
    {
    }

    // One player after the other, until all kills are done.
    void Run(unsigned seed)
    {
        std::mt19937 random(seed);
        while (m_left > 0)
            LiveAndDie(random);
    }
    bool Report() const
    {
        std::cout << m_kills << " kills, " << m_handOvers << " of them before or while the first login was written down\n"
                  << "what was lost had been seen for at most " << m_longestLost << " s\n"
                  << m_differences << " of " << m_players << " players had other books than their server\n";
        return m_longestLost < 1 && m_differences == 0;
    }

private:
    void LiveAndDie(std::mt19937& random)
    {
        const TemporaryFolder folder;
        // With 2, lives 0 and 1 are offline and life 2 is the first online.
        const int firstLogin = 1 + static_cast<int>(random() % 3);
        std::vector<Shown> seen;
        double killTime = 0;
        // Each decrement from a positive count is one kill, so threads together never do more than
        // asked, even if the count falls below zero.
        for (int life = 0; life < LIVES && m_left-- > 0; life++) {
            Process game({"play", folder.GetPath(), life < firstLogin ? "offline" : "online", std::to_string(random())});
            // Some end while they begin, and most first logins while they are written down.
            const bool isEarly = random() % 10 == 0;
            const double patience = std::uniform_real_distribution(0.0, life == firstLogin ? 0.2 : 2.5)(random);
            // An early end skips the check and keeps the older reports, so the next life that is
            // read is held against those as well.
            if (isEarly)
                std::this_thread::sleep_for(std::chrono::duration<double>(patience));
            else if (const std::optional<Shown> found = game.Read()) {
                Check(seen, *found, killTime);
                seen = {*found};
                std::this_thread::sleep_for(std::chrono::duration<double>(patience));
            }
            killTime = GetSeconds();
            game.Kill();
            // The game is dead by now, so this empties the pipe and stops. These are the last
            // things the player saw.
            while (const std::optional<Shown> shown = game.Read())
                seen.push_back(*shown);
            const std::lock_guard lock(m_mutex);
            m_kills++;
            m_handOvers += life >= firstLogin && !seen.empty() && !seen.back().isAccount;
        }
        Process last({"compare", folder.GetPath()});
        // A comparison that crashes counts as a difference too, as its status is not 0 either.
        const int status = last.Wait();
        const std::lock_guard lock(m_mutex);
        m_players++;
        m_differences += status != 0;
        if (status != 0)
            std::cout << "other books: " << ReadFile(folder.GetPath() + "/differences").value_or("the game ended") << std::endl;
    }

    void Check(const std::vector<Shown>& seen, const Shown& found, double killTime)
    {
        // As the amounts never get less, the first report with more than was found tells since
        // when the lost thing had been seen. If a fifth present shows at 10.3 s, the kill comes at
        // 10.7 s and four are found, it had been seen for 0.4 s.
        const auto lost
            = std::ranges::find_if(seen, [&](const Shown& shown) { return shown.presents > found.presents || shown.stars > found.stars; });
        if (lost == seen.end())
            return;
        const std::lock_guard lock(m_mutex);
        m_longestLost = std::max(m_longestLost, killTime - lost->time);
        if (killTime - lost->time > 0.2)
            std::cout << "lost after " << killTime - lost->time << " s: " << lost->presents << " presents and " << lost->stars << " stars, found "
                      << found.presents << " and " << found.stars << (lost->isAccount ? " (account)" : " (local)") << std::endl;
    }

    std::atomic<int> m_left;
    std::mutex m_mutex;
    int m_kills = 0;
    int m_handOvers = 0;
    int m_players = 0;
    int m_differences = 0;
    double m_longestLost = 0;
};

int Run(const std::vector<std::string>& arguments)
{
    // Play never returns; such a game ends by being killed.
    if (arguments.size() == 4 && arguments[0] == "play")
        Game(arguments[1], arguments[2] == "online").Play(static_cast<unsigned>(std::stoul(arguments[3])));
    if (arguments.size() == 2 && arguments[0] == "compare") {
        const std::string differences = Game(arguments[1], true).Compare();
        // Left in the player's folder for the killer, since the output of a child goes to
        // /dev/null.
        WriteFileSafely(arguments[1] + "/differences", differences);
        return !differences.empty();
    }
    Killer killer(arguments.empty() ? 100 : std::stoi(arguments[0]));
    std::vector<std::thread> games;
    for (int i = 0; i < (arguments.size() > 1 ? std::stoi(arguments[1]) : 1); i++)
        games.emplace_back([&killer, i] { killer.Run(static_cast<unsigned>(i)); });
    for (std::thread& game : games)
        game.join();
    return !killer.Report();
}

}
}

int main(int count, char** arguments) { return zarn::Run({arguments + 1, arguments + count}); }
