#pragma once
#include <string>

namespace zarn {

// A level's place in the saga. Both numbers count from 1.
struct LevelPlace {
    int chapter = 1;
    int level = 1;

    // "3-12"
    std::string ToString() const { return std::to_string(chapter) + "-" + std::to_string(level); }
    bool operator==(const LevelPlace&) const = default;
};

}
