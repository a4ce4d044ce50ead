#pragma once
#include <memory>
#include <string>

namespace zarn {

class Song;

// The game's music, cut into its parts and layers.
class ZarnSongs {
public:
    static constexpr const char* START_STINGER = "Start Stinger";
    static constexpr const char* WINNING_STINGER = "Winning Stinger";
    static constexpr const char* LOSING_STINGER = "Losing Stinger";

    static std::unique_ptr<Song> MakeStinger(const std::string& name);
    // The music of a place. Every place that has none of its own sounds like the village by day.
    static std::unique_ptr<Song> MakeTheme(const std::string& name);
};

}
