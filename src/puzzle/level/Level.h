#pragma once
#include "puzzle/config/ObjectiveTypes.h"
#include "puzzle/level/Stars.h"
#include "puzzle/tiles/ITileObjectFactory.h"
#include <string>
#include <vector>

namespace zarn {

// A level ready to be played. It was checked when it was made: every tile lies on the board and has a type.
struct Level {
    static constexpr int WIDTH = 11;

    // Which rows came from one stored piece; the view keeps them together.
    struct Segment {
        int startRow = 0;
        std::string name;
    };

    int turns = 0;
    int width = WIDTH;
    int height = 0;
    // In the order in which they are put on the grid: row by row, then group by group.
    std::vector<TileObjectSpec> tiles = {};
    // How many colors the random bubbles stand for, 1 to 6.
    int numRandomGroupsUsed = 6;
    LevelObjectiveType levelObjectiveType = LevelObjectiveType::None;
    // Of the scroll locks from the top.
    std::vector<LockObjectiveType> scrollLocks = {};
    Stars stars = {};
    // The first bubbles to shoot.
    std::vector<TileObjectType> bubbleFeederSequence = {};
    std::vector<Segment> segments = {};
    std::vector<std::string> tags = {};
};

}
