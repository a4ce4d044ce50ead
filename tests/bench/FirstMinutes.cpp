/*
 * Measures whole runs of the game in an offscreen window: the way to the map and through its tabs,
 * single levels played by the bot, and ten minutes of automated progress. Each run builds a new
 * Game, sets its starting point and begins a routine, then stays in the stage's Run until that
 * routine quits the runtime. Meanwhile FrameTimes collects the processor time of every phase and
 * sums it up per frame. Report then adds the results as counters to the benchmark's own time.
 */
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/core/Enumeration.h"
#include "engine/draw/Pictures.h"
#include "foundation/signals/BotSetup.h"
#include "puzzle/LevelSignals.h"
#include "screens/Scenes.h"
#include "services/BuildConfig.h"
#include "services/Localization.h"
#include "services/levels/GameManager.h"
#include "services/player/GameProgress.h"
#include "tests/Folders.h"
#include "tools/automation/OddrikAutomationController.h"
#include "ui/popups/PopupManager.h"
#include <algorithm>
#include <array>
#include <benchmark/benchmark.h>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <iomanip>
#include <iostream>

using namespace engine;

namespace zarn {
namespace {

// Nothing here empties this folder, so a run can find what an earlier one has left in it.
const std::string CACHE = std::filesystem::temp_directory_path() / "zarn-bench-first-minutes";

double GetMilliseconds(clockid_t clock)
{
    timespec now{};
    clock_gettime(clock, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

// What each frame costs the game's own thread, however busy the machine is.
class FrameTimes {
public:
    explicit FrameTimes(Stage& stage)
        : m_stage(stage)
    {
        // Each listener closes the part that the one before it has opened, so whatever runs
        // between two of them counts for the later phase. The listeners hold this object's
        // address, so it must stay where it is.
        Runtime& runtime = stage.GetRuntime();
        for (int phase = 0; phase < static_cast<int>(Phase::Count); phase++)
            m_connections.push_back(runtime.Listen(static_cast<Phase>(phase), [this, phase] { EndPart(phase); }));
    }

    // Without this, the first part would contain all the processor time that the thread has used
    // since it began.
    void Begin() { m_last = GetMilliseconds(CLOCK_THREAD_CPUTIME_ID); }

    void SetPlace(std::string place) { m_place = std::move(place); }
    double GetWorst() const { return m_worst; }
    double GetMostTextureBytes() const { return m_mostTextureBytes; }
    double GetTextureBytes() const { return m_textureBytes; }
    int CountSlow() const { return m_slow; }

private:
    // Frames that take longer are named.
    static constexpr double SLOW = 8;

    void EndPart(int phase)
    {
        const double now = GetMilliseconds(CLOCK_THREAD_CPUTIME_ID);
        const double passed = now - std::exchange(m_last, now);
        m_parts[static_cast<std::size_t>(phase)] = passed;
        // The frame is summed up here, so Save has to be its last phase; the time of a later one
        // would slip into the next sum.
        if (phase == static_cast<int>(Phase::Save))
            EndFrame();
    }

    // The flag still holds how the previous frame ended, so the frame in which the first scene
    // appears is left out as well.
    void EndFrame()
    {
        // Nothing can stutter before the first picture.
        if (!std::exchange(m_hasPicture, m_stage.GetScenes().GetScene() != nullptr))
            return;
        double sum = 0;
        for (const double part : m_parts)
            sum += part;
        m_worst = std::max(m_worst, sum);
        m_mostTextureBytes = std::max(m_mostTextureBytes, static_cast<double>(m_stage.GetScreen().GetPictures().GetTextureBytes()));
        m_textureBytes = static_cast<double>(m_stage.GetScreen().GetPictures().GetTextureBytes());
        if (sum > SLOW) {
            m_slow++;
            std::cerr << std::fixed << std::setprecision(1) << std::setw(7) << m_stage.GetRuntime().GetClock().GetTime() << " s " << std::setw(6)
                      << sum << " ms  " << m_place << ":";
            // Phases of 1 ms or less are not printed, so those shown can add up to less than the
            // frame's sum.
            for (std::size_t phase = 0; phase < m_parts.size(); phase++)
                if (m_parts[phase] > 1)
                    std::cerr << ' ' << GetEnumeratorName(static_cast<Phase>(phase)) << ' ' << m_parts[phase];
            std::cerr << '\n';
        }
    }

    Stage& m_stage;
    std::vector<Connection> m_connections;
    std::array<double, static_cast<std::size_t>(Phase::Count)> m_parts{};
    std::string m_place = "start";
    double m_last = 0;
    bool m_hasPicture = false;
    double m_worst = 0;
    double m_mostTextureBytes = 0;
    double m_textureBytes = 0;
    int m_slow = 0;
};

// One game in a window that nobody sees, in the time that players have.
struct Game {
    Game(const std::string& language, bool hasBot)
    {
        // As on a phone. When it opens, a window keeps to the desktop.
        stage.GetScreen().Resize(1080, 1920);
        // Added before the installer runs, so that the switch for cheats is already set when the
        // game's services are put together.
        stage.GetServices().Add<BuildConfig>(BuildConfig::Load(CONTENT_FOLDER + "/" + BuildConfig::ConfigFile)).cheatsEnabled = hasBot;
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        stage.GetServices().Get<Localization>().SetLocale(language);
        times.Begin();
    }

    ScreenOptions GetOptions()
    {
        // Called for the stage's constructor argument, so both variables are set before the window
        // opens. The 1 replaces a value that the environment already has.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        // Without a graphics card, the driver would do the painting itself, and on this thread a part of it.
        setenv("GALLIUM_NOOP", "true", 1);
        return {.cacheFolder = CACHE};
    }

    // The first member, so that building the stage counts as work too. This clock covers all
    // threads of the process, unlike the one for frames.
    double workBefore = GetMilliseconds(CLOCK_PROCESS_CPUTIME_ID);
    double workUntilMap = 0;
    double secondsUntilMap = 0;
    Stage stage{GetOptions(), CONTENT_FOLDER};
    FrameTimes times{stage};
};

// What keeps the button from being tapped; empty once it was.
std::string TryToTap(Game& game, const std::string& button)
{
    try {
        // Throws if the button cannot be tapped, and the message becomes the obstacle.
        game.stage.GetInput().TapButton(button);
        return {};
    } catch (const std::exception& error) {
        return error.what();
    }
}

Routine CoTap(Game* game, std::vector<std::string> buttons, double pause)
{
    for (const std::string& button : buttons) {
        // One try per frame for up to 5 seconds on the runtime's clock, and at least one in any
        // case. A button that stays out of reach is reported and passed over, so the tour still
        // comes to its end.
        const double latest = game->stage.GetRuntime().GetClock().GetTime() + 5;
        std::string obstacle;
        do {
            co_await NextFrame();
            obstacle = TryToTap(*game, button);
            // What greets the player comes first.
            if (!obstacle.empty())
                TryToTap(*game, "Frame/Close");
        } while (!obstacle.empty() && !game->stage.GetRuntime().GetClock().HasReached(latest, false));
        if (!obstacle.empty())
            std::cerr << "cannot tap: " << obstacle << '\n';
        // Nothing is awaited between the successful tap and this line, so the frame that does the
        // tapping already bears the button's name.
        game->times.SetPlace(button);
        co_await Seconds(pause);
    }
}

// From the start to the map, and once through its tabs.
Routine CoSeeMap(Game* game)
{
    const Scenes* scenes = &game->stage.GetServices().Get<Scenes>();
    co_await Until([scenes] { return scenes->IsSceneLoaded(Scenes::MAP); });
    const PopupManager* popups = &game->stage.GetServices().Get<PopupManager>();
    co_await Until([popups] { return !popups->IsInputLocked(); });
    // Taken before the pause below, which would otherwise count towards reaching the map.
    game->workUntilMap = GetMilliseconds(CLOCK_PROCESS_CPUTIME_ID) - game->workBefore;
    game->secondsUntilMap = game->stage.GetRuntime().GetClock().GetTime();
    game->times.SetPlace("map");
    co_await Seconds(3);
    Routine tabs = CoTap(game, {"Tabs/Shop", "Tabs/Team", "Tabs/Quests", "Tabs/Gifts", "Tabs/Map"}, 2);
    co_await tabs;
    // Lets Run return in the benchmark, which would otherwise wait forever.
    game->stage.GetRuntime().Quit();
}

Routine CoPlay(Game* game, double seconds)
{
    game->times.SetPlace("game");
    // The bot is in a hurry.
    co_await RealSeconds(seconds);
    game->stage.GetRuntime().Quit();
}

void Report(benchmark::State& state, const Game& game)
{
    state.counters["ms worst"] = game.times.GetWorst();
    state.counters["slow frames"] = game.times.CountSlow();
    // The first is what was held at the last counted frame, the second the peak; both are turned
    // from bytes into units of 1 << 20.
    state.counters["texture MB"] = game.times.GetTextureBytes() / (1 << 20);
    state.counters["texture MB at most"] = game.times.GetMostTextureBytes() / (1 << 20);
}

void Map(benchmark::State& state, const std::string& language)
{
    for (auto _ : state) {
        Game game(language, false);
        // So that it is no new player, who goes into the first level.
        auto& progress = game.stage.GetServices().Get<GameProgress>();
        progress.SetCurrentChapter(3);
        progress.SetLastLevel(5);
        game.stage.GetServices().Get<Scenes>().GoToStartScreen();
        // Has to begin before Run, which blocks. The routine keeps the game's address, and the
        // game lives until the end of this iteration.
        game.stage.GetRuntime().GetRoutines().Begin(CoSeeMap(&game));
        game.stage.Run();
        Report(state, game);
        state.counters["ms of work until map"] = game.workUntilMap;
        state.counters["s until map"] = game.secondsUntilMap;
    }
}
// One iteration is one whole game. The counters are assigned and not added up, so with more
// iterations they would show the last game only.
BENCHMARK_CAPTURE(Map, English, "en-US")->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Map, Japanese, "ja-JP")->Unit(benchmark::kSecond)->Iterations(1);

void Level(benchmark::State& state, int level, const std::string& language)
{
    for (auto _ : state) {
        Game game(language, true);
        // Start and end are the same level, which limits the bot to the one that is measured.
        game.stage.GetRuntime().GetSignals().Get<GameSignals::BotActive>().Dispatch(
            {.mode = BotMode::BiggestGroup, .startLevel = level, .endLevel = level, .moveLimit = 999});
        auto& gameManager = game.stage.GetServices().Get<GameManager>();
        // Fills the number up to three digits, for levels from 1 to 99: 1 gives level_001, and 12
        // gives level_012.
        gameManager.PrepareLevelByName((level < 10 ? "level_00" : "level_0") + std::to_string(level));
        gameManager.HandleLevelStart();
        game.stage.GetServices().Get<Scenes>().GoToLevel();
        game.stage.GetRuntime().GetRoutines().Begin(CoPlay(&game, 40));
        game.stage.Run();
        Report(state, game);
    }
}
BENCHMARK_CAPTURE(Level, First, 1, "en-US")->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Level, Twelfth, 12, "en-US")->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Level, FirstInJapanese, 1, "ja-JP")->Unit(benchmark::kSecond)->Iterations(1);

// A new player, from the first start through levels and screens.
void TenMinutes(benchmark::State& state)
{
    for (auto _ : state) {
        Game game("en-US", true);
        auto& services = game.stage.GetServices();
        auto& automation = services.Get<OddrikAutomationController>();
        // The automation does the playing here; the routine below only lets 600 seconds pass and
        // quits.
        automation.ToggleActive(automation.FindConfig("Progress"));
        services.Get<Scenes>().GoToStartScreen();
        game.stage.GetRuntime().GetRoutines().Begin(CoPlay(&game, 600));
        game.stage.Run();
        Report(state, game);
        // Tells how far the run has come, as the other figures depend on what was played.
        state.counters["level"] = services.Get<GameProgress>().GetLastLevel();
    }
}
BENCHMARK(TenMinutes)->Unit(benchmark::kSecond)->Iterations(1);

}
}
