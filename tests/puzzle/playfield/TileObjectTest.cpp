/*
 * Damages, disposes of and launches tiles and compares the events they send with the text of an
 * event log. The last test sends events itself, to pin down who hears them, in which order, and
 * what happens when a handler sends another event while it is being told.
 */
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/GridPicture.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

TEST(TileObject, LosesHealthAndLeavesOnce)
{
    // The factory gives the tile a health of 2, so the first hit leaves 1 and the second disposes
    // of it.
    GridPicture level("r\n", {}, std::make_unique<PlainTileFactory>(2));
    EventLog log;
    level.playfield.GetEvents().AddHandler(log);
    TileObject& t = level.At(0, 0);

    t.ApplyDamage(nullptr, level.playfield, 1);
    t.ApplyDamage(nullptr, level.playfield, 1);
    t.ApplyDamage(nullptr, level.playfield, 1);
    // Comes after the tile has left: it adds no second event and does not turn the reason from
    // Damaged into Matched.
    t.Dispose(level.playfield, DisposeReasons::Matched);
    EXPECT_EQ(log.GetText(),
        "Damaged BubbleColor1 0,0 1\n"
        "Disposed BubbleColor1 0,0 Damaged\n");
    EXPECT_EQ(t.GetDisposeReason(), DisposeReasons::Damaged);
}

TEST(TileObject, IgnoresDamageWithNegativeHealth)
{
    GridPicture level("r\n", {}, std::make_unique<PlainTileFactory>(-1));
    level.At(0, 0).ApplyDamage(nullptr, level.playfield, 5);
    EXPECT_EQ(level.At(0, 0).GetHealth(), -1);
    EXPECT_TRUE(level.At(0, 0).IsAlive());
}

TEST(TileObject, TellsWhichBubbleOfAShotItIs)
{
    GridPicture level("r\n");
    EventLog log;
    level.playfield.GetEvents().AddHandler(log);
    ShotPath path;
    path.AddPoint({.pathEvent = PathEvent::Hit, .collisionObject = &level.At(0, 0)});
    // The type of the bubble decides the last word of its event.
    for (const TileObjectType type : {TileObjectType::BubbleColor2, TileObjectType::BoosterShot5, TileObjectType::BoosterShot5_secondary}) {
        TileObject bubble(type, {1, 1});
        bubble.Launch(level.playfield, path);
        EXPECT_EQ(bubble.GetObjectCollidedWith(), &level.At(0, 0));
        EXPECT_TRUE(bubble.IsLaunchedBubble());
    }
    EXPECT_EQ(log.GetText(),
        "BubbleLaunched BubbleColor2 1,1 BubbleShotBasic\n"
        "BubbleLaunched BoosterShot5 1,1 BubbleShotTriskaMain\n"
        "BubbleLaunched BoosterShot5_secondary 1,1 BubbleShotBoosterSecondary\n");
}

TEST(GameEventsHandlers, TellsEverybodyInOrderAndNestedEventsFirst)
{
    // Answers the end of a turn by ending the game.
    struct Answering : EventLog {
        explicit Answering(GameEventsHandlers& events)
            : events(events)
        {
        }
        void TurnEnded() override
        {
            // Logged before the nested event goes out, or this log would show GameCompleted first.
            EventLog::TurnEnded();
            events.GameCompleted();
        }
        GameEventsHandlers& events;
    };

    GameEventsHandlers events;
    Answering first(events);
    EventLog second;
    events.TurnStarted();
    events.AddHandler(first);
    events.AddHandler(second);
    // The refused call must not register the handler twice; its log has each later event a single
    // time.
    EXPECT_THROW(events.AddHandler(second), std::invalid_argument);

    events.TurnEnded();
    EXPECT_EQ(first.GetText(), "TurnEnded\nGameCompleted\n");
    // The nested event reaches both handlers before the outer one gets to the second.
    EXPECT_EQ(second.GetText(), "GameCompleted\nTurnEnded\n");

    events.RemoveHandler(first);
    events.GameFailed();
    EXPECT_EQ(first.GetText(), "TurnEnded\nGameCompleted\n");
    EXPECT_EQ(second.GetText(), "GameCompleted\nTurnEnded\nGameFailed\n");
}

}
}
