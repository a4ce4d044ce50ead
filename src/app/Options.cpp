/*
 * Turns the words of the command line into an Options value. Two tables drive it: one leads from
 * an option to a function that takes the next word, the other from a flag to the bool it sets.
 * Words are read from left to right, so a repeated option replaces its earlier value, except for
 * --tap, which collects them in order. An unknown word, a missing value or a senseless number ends
 * in std::invalid_argument. Names and paths are stored as written; whether they exist is not
 * checked here.
 */
#include "app/Options.h"
#include <charconv>
#include <functional>
#include <map>
#include <stdexcept>

namespace zarn {

const char* const Options::USAGE = "  --headless           draws into memory instead of a window\n"
                                   "  --size WxH           the window's size (540x960)\n"
                                   "  --frames N           ends after N frames\n"
                                   "  --screenshot FILE    writes the last frame as a PNG\n"
                                   "  --seed N             makes chance repeatable\n"
                                   "  --user-folder DIR    keeps the player's files there\n"
                                   "  --scene NAME         shows one of content/templates/scenes instead of the game\n"
                                   "  --level NAME         begins with this level, such as level_012; the scene shot-path shows it\n"
                                   "  --language NAME      speaks this language from now on, such as de-DE\n"
                                   "  --tap NAME           taps a button, 'Buy' or 'Row 2/Buy', after a second; each further one a second later\n"
                                   "  --cheats             brings the menu behind the key D, and the options below\n"
                                   "  --won N              begins with the first N levels won\n"
                                   "  --console FILE       takes commands from this machine: nc -U FILE\n"
                                   "  --capture FILE       shows of levels what this file says, such as content/captures/sheet.json\n"
                                   "  --cloud FOLDER       plays online, with a backend made of this folder, such as content/cloud\n"
                                   "  --automation STYLE   plays by itself; ends with 0 at the end of the saga, 1 after errors, 2 when it is stuck,\n"
                                   "                       and 3 when the frames are over\n";

namespace {

// Number follows from the type of least, so a plain 1 reads an int, and the seed has to name its
// unsigned type. The limit itself is allowed.
template <class Number> Number ReadNumber(const std::string& text, Number least)
{
    Number number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // std::from_chars stops at the first character that does not fit and calls that a success, so
    // the end has to be compared as well: "12x" yields 12 but stops before the x, and is refused.
    // Empty text and numbers too large for the type come back as an error.
    if (error != std::errc() || end != text.data() + text.size() || number < least)
        throw std::invalid_argument("'" + text + "' is not a number that makes sense here");
    return number;
}

void ReadSize(const std::string& text, Options& options)
{
    // Splits at the first x: in "1080x1920" it is at 4, which leaves "1080" and "1920". For
    // "1x2x3" the height would be "2x3", which ReadNumber refuses, as it does an empty side.
    const std::size_t times = text.find('x');
    if (times == text.npos)
        throw std::invalid_argument("a size is written as in 1080x1920, not '" + text + "'");
    options.width = ReadNumber(text.substr(0, times), 1);
    options.height = ReadNumber(text.substr(times + 1), 1);
}

}

Options Options::Read(const std::vector<std::string>& arguments)
{
    Options options;
    const std::map<std::string, std::function<void(const std::string&)>> known{
        {"--size", [&](const std::string& text) { ReadSize(text, options); }},
        {"--frames", [&](const std::string& text) { options.frames = ReadNumber(text, 1); }},
        {"--screenshot", [&](const std::string& text) { options.screenshot = text; }},
        {"--seed", [&](const std::string& text) { options.seed = ReadNumber<std::uint32_t>(text, 0); }},
        {"--user-folder", [&](const std::string& text) { options.userFolder = text; }},
        {"--scene", [&](const std::string& text) { options.scene = text; }},
        {"--level", [&](const std::string& text) { options.level = text; }},
        {"--console", [&](const std::string& text) { options.console = text; }},
        {"--capture", [&](const std::string& text) { options.capture = text; }},
        {"--cloud", [&](const std::string& text) { options.cloud = text; }},
        {"--language", [&](const std::string& text) { options.language = text; }},
        {"--won", [&](const std::string& text) { options.won = ReadNumber(text, 0); }},
        {"--automation", [&](const std::string& text) { options.automation = text; }},
        {"--tap", [&](const std::string& text) { options.taps.push_back(text); }},
    };
    // These point into the options above, so setting a flag needs no function of its own.
    const std::map<std::string, bool*> flags{{"--headless", &options.headless}, {"--cheats", &options.cheats}};
    for (std::size_t i = 0; i < arguments.size(); i++) {
        if (const auto flag = flags.find(arguments[i]); flag != flags.end()) {
            *flag->second = true;
            continue;
        }
        const auto option = known.find(arguments[i]);
        if (option == known.end())
            throw std::invalid_argument("there is no option '" + arguments[i] + "'");
        // Whatever follows is the value, even if it looks like an option: "--screenshot
        // --headless" names a picture "--headless" and leaves the flag unset.
        if (++i == arguments.size())
            throw std::invalid_argument(option->first + " needs a value");
        option->second(arguments[i]);
    }
    return options;
}

}
