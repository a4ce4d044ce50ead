#pragma once

namespace zarn {

// A level's place in the saga. Both numbers count from 1.
struct LevelPlace {
    int chapter = 1;
    int level = 1;

    bool operator==(const LevelPlace&) const = default;
};

}
