#include "app/Options.h"
#include "app/SampleScene.h"
#include "engine/Stage.h"
#include "engine/core/UserFolder.h"
#include "engine/draw/Painter.h"
#include <SDL.h>
#include <exception>
#include <filesystem>
#include <iostream>
#include <unistd.h>

namespace {

// Where the player's files stand. Without a window, and without being told, each run begins as a new player.
std::string ChooseUserFolder(const zarn::Options& options)
{
    if (!options.userFolder.empty())
        return options.userFolder;
    if (options.headless)
        return (std::filesystem::temp_directory_path() / ("zarn-" + std::to_string(getpid()))).string();
    const std::unique_ptr<char, void (*)(void*)> folder(SDL_GetPrefPath("zarn", "zarn"), SDL_free);
    return folder ? folder.get() : "user";
}

void Play(const zarn::Options& options)
{
    engine::UserFolder userFolder(ChooseUserFolder(options));
    engine::Stage stage({.title = "Zarn",
                            .width = options.width,
                            .height = options.height,
                            .headless = options.headless,
                            .cacheFolder = userFolder.GetPath("pictures")},
        CONTENT_FOLDER);
    if (options.seed)
        stage.GetRuntime().GetRandom().SetSeed(*options.seed);
    stage.GetServices().Offer(userFolder);
    zarn::SampleScene::Open(stage.GetTemplates(), stage.GetTree().GetRoot());
    if (options.frames)
        for (int i = 0; i < *options.frames && !stage.GetRuntime().HasQuit(); ++i)
            stage.Step(engine::Stage::FRAME);
    else
        stage.Run();
    if (!options.screenshot.empty())
        stage.SavePng(options.screenshot);
}

}

int main(int count, char** arguments)
{
    try {
        Play(zarn::Options::Read({arguments + 1, arguments + count}));
        return 0;
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << "\n" << zarn::Options::USAGE;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
    }
    return 1;
}
