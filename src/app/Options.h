#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace zarn {

// What the command line asks for.
struct Options {
    bool headless = false;
    int width = 540;
    int height = 960;
    // Ends after so many frames.
    std::optional<int> frames;
    // Where the last frame goes as a picture.
    std::string screenshot;
    std::optional<std::uint32_t> seed;
    std::string userFolder;
    // One of content/templates/scenes, to look at something by itself; empty for the game.
    std::string scene;
    // One of content/levels. The game begins with it, or the scene shows it.
    std::string level;
    // Where developers reach the running game; empty for nowhere.
    std::string console;
    // What is seen of a level while it is photographed, see CaptureSettings; empty for everything.
    std::string capture;
    // A folder that takes the backend's place, such as content/cloud; empty for a game without one.
    std::string cloud;
    // Menu, console and the rest for those who make the game. A debug build has them anyway.
    bool cheats = false;
    // One of the game's languages, as in "de-DE"; empty for the one chosen last.
    std::string language;
    // Begins with so many levels of the saga won.
    int won = 0;
    // The play style in which the game plays by itself; empty for none.
    std::string automation;
    // Names or paths of buttons that are tapped one after the other.
    std::vector<std::string> taps;

    // Throws std::invalid_argument with a text for the player.
    static Options Read(const std::vector<std::string>& arguments);
    static const char* const USAGE;
};

}
