/*
 * Runs the game from the command line to the exit code. main reads the options and hands them to
 * Play, which picks and reserves the player's folder, builds the stage, offers the services that
 * must be there before CoreInstaller::Install, and then applies what was asked for: language,
 * levels won, console, captures, automation and the first scene. After that it steps frames until
 * the game quits or the frames are used up, while a routine taps the requested buttons. Problems
 * travel as exceptions up to main, which prints them and returns 1.
 */
#include "app/CoreInstaller.h"
#include "app/Options.h"
#include "engine/Stage.h"
#include "engine/core/Files.h"
#include "engine/core/Record.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "engine/draw/Painter.h"
#include "meta/gacha/GachaManager.h"
#include "screens/Scenes.h"
#include "services/BuildConfig.h"
#include "services/Localization.h"
#include "services/LogCollector.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"
#include "services/levels/LevelLoader.h"
#include "services/player/GameProgress.h"
#include "tools/ShotPathTestScene.h"
#include "tools/WinLevels.h"
#include "tools/automation/OddrikAutomationController.h"
#include "tools/captures/CaptureConfig.h"
#include "tools/cloud/CloudFolder.h"
#include "tools/console/RemoteConsole.h"
#include <SDL.h>
#include <algorithm>
#include <boost/algorithm/string/join.hpp>
#include <exception>
#include <iostream>

namespace {

std::string ChooseUserFolder(const zarn::Options& options)
{
    // A folder named on the command line wins over the system's place for such files. SDL
    // allocates the path it returns, so SDL_free has to release it; if SDL finds no place, "user"
    // in the working directory is used.
    if (!options.userFolder.empty())
        return options.userFolder;
    // What a player of another backend has reached must not count in the real game.
    const std::unique_ptr<char, void (*)(void*)> folder(SDL_GetPrefPath("zarn", options.cloud.empty() ? "zarn" : "zarn-cloud"), SDL_free);
    return folder ? folder.get() : "user";
}

// What came of one attempt. mayPass only matters while there is an obstacle: it tells CoTap
// whether another attempt can help.
struct Tap {
    // Empty once the button was tapped.
    std::string obstacle{};
    bool mayPass = true;
};

Tap TryToTap(engine::Stage& stage, const std::string& button)
{
    // The type of the exception decides: std::invalid_argument makes the obstacle final,
    // std::runtime_error lets CoTap try again. Other exceptions pass through.
    try {
        stage.GetInput().TapButton(button);
        return {};
    } catch (const std::invalid_argument& error) {
        return {.obstacle = error.what(), .mayPass = false};
    } catch (const std::runtime_error& error) {
        return {.obstacle = error.what()};
    }
}

// Plays the player, so that a photograph can show what is behind a button. It waits a while for a button that is on its way. The failure
// is empty once all are tapped.
engine::Routine CoTap(engine::Stage* stage, std::vector<std::string> buttons, std::string* failure)
{
    // In seconds, and for each button anew, after the pause of one second that precedes it.
    constexpr double LONGEST_WAIT = 5;
    // The failure is written before the first wait for each button, not after it. If the frames
    // run out meanwhile, this routine never resumes, and Play still finds out which button was
    // left.
    for (const std::string& button : buttons) {
        *failure = "the program ended before it could tap '" + button + "'";
        co_await engine::Seconds(1);
        const engine::Clock& clock = stage->GetRuntime().GetClock();
        const double latest = clock.GetTime() + LONGEST_WAIT;
        // One attempt per frame, until the button is tapped, the obstacle is final, or the time is
        // up. Quitting then ends Play's loop, and the text in failure becomes the error.
        for (Tap tap = TryToTap(*stage, button); !tap.obstacle.empty(); tap = TryToTap(*stage, button)) {
            if (!tap.mayPass || clock.HasReached(latest, false)) {
                *failure = "cannot tap: " + tap.obstacle;
                stage->GetRuntime().Quit();
                co_return;
            }
            co_await engine::NextFrame();
        }
    }
    failure->clear();
}

// Scenes are named without their folder, both on the command line and in the list that the error
// shows; the folder is put back for the template's full name.
engine::TemplateName FindScene(const engine::Templates& templates, const std::string& scene)
{
    const std::string folder = "scenes/";
    std::vector<std::string> names;
    for (const engine::TemplateName& name : templates.List())
        if (name.GetText().starts_with(folder))
            names.push_back(name.GetText().substr(folder.size()));
    if (std::ranges::find(names, scene) == names.end())
        throw std::invalid_argument("there is no scene '" + scene + "', only " + boost::algorithm::join(names, ", "));
    return engine::TemplateName(folder + scene);
}

void ChooseLevel(const engine::SceneObject& scene, const std::string& level)
{
    auto* levels = scene.Get<zarn::ShotPathTestScene>();
    // Only a scene whose object has this component can take a level, so --level together with
    // another scene is refused rather than ignored.
    if (!levels)
        throw std::invalid_argument("this scene shows no level");
    levels->SetLevelName(level);
}

void OpenScene(engine::Stage& stage, const zarn::Options& options)
{
    const engine::SceneObject& scene = stage.GetTemplates().Create(FindScene(stage.GetTemplates(), options.scene), stage.GetTree().GetRoot());
    if (!options.level.empty())
        ChooseLevel(scene, options.level);
}

// Into this level, without the start screen.
void BeginLevel(engine::Stage& stage, const std::string& level)
{
    // Checked first, so that a mistyped name ends with a clear text before GameManager has been
    // touched.
    if (!stage.GetServices().Get<zarn::LevelLoader>().HasLevel(level))
        throw std::invalid_argument("there is no level '" + level + "' in " CONTENT_FOLDER "/levels/chapters.json, nor among the samples");
    auto& gameManager = stage.GetServices().Get<zarn::GameManager>();
    gameManager.PrepareLevelByName(level);
    gameManager.HandleLevelStart();
    stage.GetServices().Get<zarn::Scenes>().GoToLevel();
}

std::unique_ptr<zarn::RemoteConsole> OpenConsole(engine::Stage& stage, const std::string& file)
{
    // Without a file there is no console. Play keeps the result in a local variable declared after
    // the stage, so the console is gone before the stage it refers to.
    if (file.empty())
        return nullptr;
    return std::make_unique<zarn::RemoteConsole>(stage, file);
}

std::unique_ptr<zarn::CaptureConfig> PrepareCaptures(engine::Stage& stage, const std::string& file)
{
    if (file.empty())
        return nullptr;
    auto captures = std::make_unique<zarn::CaptureConfig>(stage.GetServices(), engine::Record<zarn::CaptureSettings>::ReadFile(file));
    captures->Init();
    return captures;
}

// Whoever plays in a terminal reads only what went wrong. That there is no network is no such thing.
void PrintError(const engine::LogLine& line)
{
    if (line.level >= engine::LogLevel::Error)
        engine::PrintLogLine(line);
}

void ChooseLanguage(engine::Stage& stage, const std::string& language)
{
    // Empty keeps the language that the installed services have settled on. Localization is only
    // registered by CoreInstaller::Install, so this has to come after it.
    if (language.empty())
        return;
    const std::vector<std::string> known(zarn::Localization::SupportedLocales.begin(), zarn::Localization::SupportedLocales.end());
    if (std::ranges::find(known, language) == known.end())
        throw std::invalid_argument("the game does not speak '" + language + "', only " + boost::algorithm::join(known, ", "));
    stage.GetServices().Get<zarn::Localization>().SetLocale(language);
}

// For pictures of what comes later in the saga.
void BeginWithLevelsWon(engine::Stage& stage, int count)
{
    constexpr int SCORE = 40000;
    if (count == 0)
        return;
    // The count serves as the number of the last level to win: 12 looks up the twelfth level, and
    // WinLevels gets its place. A number beyond the saga yields no place.
    const std::optional<zarn::LevelPlace> last = stage.GetServices().Get<zarn::IChapterDatabase>().GetLevelNumber(count);
    if (!last)
        throw std::invalid_argument("there are not " + std::to_string(count) + " levels");
    zarn::WinLevels(stage.GetServices(), {}, *last, SCORE);
    // Their stars have brought piñatas.
    auto& progress = stage.GetServices().Get<zarn::GameProgress>();
    // One claim may leave enough stars for the next, so the state is read anew each time. The loop
    // relies on each claim moving that state on.
    while (progress.GetCurrentStarPinataState().HasEnoughStarsForClaiming(progress.GetTotalStarsCollected()))
        stage.GetServices().Get<zarn::GachaManager>().ClaimStarPinata();
}

// None unless the game is to play by itself.
zarn::OddrikAutomationController* BeginAutomation(engine::Container& services, const zarn::Options& options)
{
    auto& build = services.Get<zarn::BuildConfig>();
    auto* automation = services.Find<zarn::OddrikAutomationController>();
    // The controller is only offered by AddTools, so it is missing without cheats. The build's own
    // setting can start it too, even when no style was named.
    if (!automation || (options.automation.empty() && !build.autoRunOddrik))
        return nullptr;
    // It does without a backend, unless there is one for it.
    build.autoRunOddrik = options.cloud.empty();
    // Without a named style, configuration 0 is taken.
    automation->ToggleActive(options.automation.empty() ? 0 : automation->FindConfig(options.automation));
    return automation;
}

// Returns what the program ends with.
int Play(const zarn::Options& options)
{
    // Refused before a folder is reserved or a window opened. --scene, --level and --tap are not
    // in this list and work without cheats.
    const bool hasCheats = options.cheats || zarn::BuildConfig::CHEATS_BY_DEFAULT;
    if (!hasCheats
        && (options.won > 0 || !options.console.empty() || !options.cloud.empty() || !options.capture.empty() || !options.automation.empty()))
        throw std::invalid_argument("--won, --console, --cloud, --capture and --automation need --cheats");
    std::optional<engine::LogSink> terminal;
    if (!hasCheats)
        terminal.emplace(PrintError);
    // Without a window, and without being told where, each run begins as a new player and leaves nothing behind.
    std::optional<engine::TemporaryFolder> temporary;
    // Declared before the user folder and the stage, so it is destroyed after them and outlives
    // whatever still writes into it. Naming a folder with --user-folder keeps the files even
    // without a window.
    if (options.headless && options.userFolder.empty())
        temporary.emplace();
    const std::string folder = temporary ? temporary->GetPath() : ChooseUserFolder(options);
    // Two games would write over each other what the player has reached. One that was just closed may still be saving.
    if (!engine::ReserveFolder(folder, std::chrono::seconds(5)))
        throw std::runtime_error("the game is already running");
    // Has to outlive the stage, whose services get a reference to it below; the order of these two
    // declarations sees to that.
    engine::UserFolder userFolder(folder);
    engine::Stage stage({.title = "Zarn",
                            .width = options.width,
                            .height = options.height,
                            .headless = options.headless,
                            .cacheFolder = userFolder.GetPath("pictures")},
        CONTENT_FOLDER);
    // The seed fixes chance and clock alike, since either would make two runs differ.
    if (options.seed) {
        stage.GetRuntime().GetRandom().SetSeed(*options.seed);
        // Levels draw their chance from the time of day.
        const engine::UtcTime day = std::chrono::sys_days(std::chrono::year(2026) / 1 / 1);
        // The seed also shifts the time in seconds: 90 starts the clock a minute and a half after
        // midnight, so different seeds give levels different times to draw from.
        stage.GetRuntime().GetClock().SetWallClock(std::make_shared<engine::SteppedWallClock>(day + std::chrono::seconds(*options.seed)));
    }
    // The services from here to the build configuration must stand before Install, which looks for
    // them and otherwise makes do: without this folder it would add a temporary one, without a
    // CloudFolder it would choose the offline library and the local store, and without a
    // BuildConfig it would load one that knows nothing of hasCheats.
    stage.GetServices().Offer(userFolder);
    stage.GetServices().Add<zarn::LogCollector>(stage.GetRuntime().GetClock(), folder);
    // In the background, the system may end the game without a word.
    const engine::Connection saved = stage.GetRuntime().GetSignals().Get<engine::GameSaved>().Listen([&] { userFolder.Finish(); });
    if (!options.cloud.empty())
        stage.GetServices().Add<zarn::CloudFolder>(options.cloud, CONTENT_FOLDER, folder);
    stage.GetServices().Add<zarn::BuildConfig>(zarn::BuildConfig::Load(std::string(CONTENT_FOLDER "/") + zarn::BuildConfig::ConfigFile, hasCheats));
    zarn::CoreInstaller::Install(stage, CONTENT_FOLDER);
    ChooseLanguage(stage, options.language);
    BeginWithLevelsWon(stage, options.won);
    const std::unique_ptr<zarn::RemoteConsole> console = OpenConsole(stage, options.console);
    const std::unique_ptr<zarn::CaptureConfig> captures = PrepareCaptures(stage, options.capture);
    // It finds its levels itself.
    const bool makesSheet = captures && captures->GetSettings().sheet;
    zarn::OddrikAutomationController* automation = BeginAutomation(stage.GetServices(), options);
    // A scene goes first and takes the level for itself; a level alone starts the game in it. A
    // sheet opens neither, and only when nothing was asked for does the start screen appear.
    if (!options.scene.empty())
        OpenScene(stage, options);
    else if (!options.level.empty())
        BeginLevel(stage, options.level);
    else if (!makesSheet)
        stage.GetServices().Get<zarn::Scenes>().GoToStartScreen();
    std::string failure;
    // The routine keeps pointers to the stage and to failure, so both must stay in place as long
    // as frames are stepped.
    stage.GetRuntime().GetRoutines().Begin(CoTap(&stage, options.taps, &failure));
    // Each step has the same fixed length here, however long it takes to compute. Quitting ends
    // the loop before the frames are used up.
    if (options.frames)
        for (int i = 0; i < *options.frames && !stage.GetRuntime().HasQuit(); i++)
            stage.Step(engine::Stage::FRAME);
    else
        stage.Run();
    // Saved before a failure is thrown, so that a tap that went wrong still leaves a picture of
    // what was in its way.
    if (!options.screenshot.empty())
        stage.SavePng(options.screenshot);
    // A finished sheet is expected to quit the game. If it has not quit, the frames ran out first.
    if (makesSheet && !stage.GetRuntime().HasQuit())
        failure = "the program ended before the sheet was complete";
    if (!failure.empty())
        throw std::runtime_error(failure);
    // The controller's verdict becomes the exit code, as the usage text lists it; a failure thrown
    // above never gets here and ends as 1 in main.
    return automation ? static_cast<int>(automation->End()) : 0;
}

}

int main(int count, char** arguments)
{
    // The first argument is the program's own name.
    const std::vector<std::string> words(arguments + 1, arguments + count);
    // Help is only given when it is the sole word. Among others, Options::Read treats it as an
    // unknown option.
    if (words == std::vector<std::string>{"--help"}) {
        std::cout << zarn::Options::USAGE;
        return 0;
    }
    // std::invalid_argument is also a std::exception, so it has to be caught first to get its hint
    // about --help.
    try {
        return Play(zarn::Options::Read(words));
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << "\n--help lists all options\n";
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        // Whoever starts the game from the desktop gives no options, and sees no terminal.
        if (words.empty())
            SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Zarn", error.what(), nullptr);
    }
    return 1;
}
