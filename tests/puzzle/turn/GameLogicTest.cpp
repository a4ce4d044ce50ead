#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/PlayedLevel.h"
#include <gmock/gmock.h>
#include <iostream>

namespace zarn {
namespace {

using enum TileObjectType;

TEST(GameLogic, PlaysALevelFromTheFirstShotToTheEnd)
{
    PlayedLevel level("r r b\n"
                      " b g \n"
                      "g . .\n",
        {.turns = 5});
    EventLog log;
    level.logic->GetEvents().AddHandler(log);
    std::cout << level.Draw() << level.logic->GetLinesCleared() << '\n';
    level.Shoot(BubbleColor1, {1, 2});
    std::cout << level.Draw() << level.logic->GetLinesCleared() << '\n' << log.GetText();
}

}
}
