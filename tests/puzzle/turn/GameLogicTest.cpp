#include "foundation/signals/ExtraTurnSource.h"
#include "foundation/signals/GameSignals.h"
#include "puzzle/turn/PlayerShot.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/PlayedLevel.h"
#include <gmock/gmock.h>
#include <iostream>

namespace zarn {
namespace {

using enum TileObjectType;

// Writes down the grid and the turns left after each step of a game.
class Story {
public:
    explicit Story(PlayedLevel& level)
        : m_level(level)
    {
        Tell("start");
    }
    void Tell(std::string_view step)
    {
        const GameLogic& logic = *m_level.logic;
        const char* state = logic.IsGameCompleted() ? ", won" : logic.IsOutOfTurns() ? ", out of turns" : logic.IsGameFailed() ? ", lost" : "";
        m_text += std::string(step) + ": " + std::to_string(m_level.logic->GetWinCondition().GetRemainingTurnCount()) + " turns" + state + '\n'
            + m_level.Draw();
    }
    const std::string& GetText() const { return m_text; }

private:
    PlayedLevel& m_level;
    std::string m_text;
};

TEST(GameLogic, PlaysALevelFromTheFirstShotToTheEnd)
{
    PlayedLevel level("r r b g\n"
                      " r b g \n"
                      "y . . .\n"
                      " y . . \n"
                      "o . . .\n",
        {.turns = 2});
    Story story(level);
    level.Shoot(BubbleColor1, {1, 2});
    story.Tell("red");
    level.Shoot(BubbleColor5, {2, 2});
    story.Tell("purple");
    level.logic->ContinueFailedGameWithNewMoves(5, ExtraTurnSource::GemsWhenOutOfMoves);
    EXPECT_FALSE(level.HitWithHammer({0, 3}));
    story.Tell("five more, and a blow into the air");
    EXPECT_TRUE(level.HitWithHammer({3, 0}));
    story.Tell("hammer");
    level.Shoot(BubbleColor4, {1, 1});
    story.Tell("blue");

    std::cout << story.GetText();
    EXPECT_EQ(story.GetText(),
        "start: 2 turns\n"
        "r r b g\n"
        " r b g \n"
        "y . . .\n"
        " y . . \n"
        "o . . .\n"
        " . . . \n"
        "red: 1 turns\n"
        ". . b g\n"
        " . . g \n"
        ". . . .\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n"
        "purple: 0 turns, out of turns\n"
        ". . b g\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n"
        "five more, and a blow into the air: 5 turns\n"
        ". . b g\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n"
        "hammer: 5 turns\n"
        ". . b .\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n"
        "blue: 4 turns, won\n"
        ". . . .\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n");
}

TEST(GameLogic, TellsEachEventInItsOrder)
{
    struct Case {
        const char* what;
        const char* picture;
        TileObjectType shot;
        IntVec2 cell;
        const char* events;
    };
    const Case cases[] = {
        {"the match, then the neighbours, then what falls",
            "r b . g\n"
            " r . . \n"
            "r y . .\n"
            " . w . \n",
            BubbleColor1, {1, 1},
            "Created BubbleColor1 1,1\n"
            "TurnStarted\n"
            "BubbleLaunched BubbleColor1 1,1 BubbleShotBasic\n"
            "Disposed BubbleColor1 0,1 Matched\n"
            "Disposed BubbleColor1 0,0 Matched\n"
            "Disposed BubbleColor1 0,2 Matched\n"
            "Disposed BubbleColor1 1,1 Matched\n"
            "Disposed BubbleColor4 1,0 Popped\n"
            "Disposed BubbleColor2 1,2 Popped\n"
            "Disposed Wood 1,3 Disconnected\n"
            "TurnEnded\n"},
        {"explosives go off at once, each before the next target is hit",
            "r r r t y\n"
            " . . t . \n"
            ". . . b .\n",
            BubbleColor5, {1, 1},
            "Created BubbleColor5 1,1\n"
            "TurnStarted\n"
            "BubbleLaunched BubbleColor5 1,1 BubbleShotBasic\n"
            "Disposed BubbleColor5 1,1 Matched\n"
            "Disposed TNT 2,1 Damaged\n"
            "Disposed BubbleColor4 3,2 Popped\n"
            "Disposed BubbleColor1 2,0 Popped\n"
            "Disposed TNT 3,0 Damaged\n"
            "Disposed BubbleColor2 4,0 Popped\n"
            "Disposed BubbleColor1 1,0 Popped\n"
            "TurnEnded\n"},
        {"ice only cracks, and its neighbour's blow is spent already",
            "i i . g\n"
            " . . . \n",
            BubbleColor1, {0, 1},
            "Created BubbleColor1 0,1\n"
            "TurnStarted\n"
            "BubbleLaunched BubbleColor1 0,1 BubbleShotBasic\n"
            "Damaged IceBubble1 1,0 1\n"
            "Damaged IceBubble1 0,0 1\n"
            "Disposed BubbleColor1 0,1 Matched\n"
            "Damaged IceBubble1 1,0 1\n"
            "Damaged IceBubble1 0,0 1\n"
            "TurnEnded\n"},
        {"what was shot into the air goes alone",
            "r . . .\n"
            " . . . \n"
            ". . . .\n",
            BubbleColor1, {2, 2},
            "Created BubbleColor1 2,2\n"
            "TurnStarted\n"
            "BubbleLaunched BubbleColor1 2,2 BubbleShotBasic\n"
            "Disposed BubbleColor1 2,2 Matched\n"
            "TurnEnded\n"},
    };
    for (const Case& c : cases) {
        PlayedLevel level(c.picture, {.turns = 9}, {{'i', {.type = IceBubble1}}});
        EventLog log;
        level.logic->GetEvents().AddHandler(log);
        level.Shoot(c.shot, c.cell);
        EXPECT_EQ(log.GetText(), c.events) << c.what;
    }
}

}
}
