/*
 * Plays turns on small drawn levels and checks the grid, the order of events, the turn count and
 * the signals that come out. PlayedLevel builds the game from a picture, then shots and hammer
 * blows run until the turn has settled. Some tests drive the logic frame by frame instead, to look
 * into the middle of a turn. Event logs and signal counters only hear what happens after they are
 * attached, so the place where a test creates them decides what it sees.
 */
#include "foundation/signals/ExtraTurnSource.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/MockBooster.h"
#include "puzzle/boosters/grobs/GrobBoosters.h"
#include "puzzle/level/LevelBuilder.h"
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
        // The first state that holds is told, so a level won with the last turn reads as won and
        // not as out of turns.
        const char* state = logic.IsGameCompleted() ? ", won" : logic.IsOutOfTurns() ? ", out of turns" : logic.IsGameFailed() ? ", lost" : "";
        m_text += std::string(step) + ": " + std::to_string(m_level.logic->GetWinCondition().GetRemainingTurnCount()) + " turns" + state + '\n'
            + m_level.Draw();
    }
    const std::string& GetText() const { return m_text; }

private:
    // Only a reference, so the level has to outlive its story.
    PlayedLevel& m_level;
    std::string m_text;
};

TEST(GameLogic, PlaysALevelFromTheFirstShotToTheEnd)
{
    // Odd rows are indented by half a cell and have one cell less. The drawn grid has one row more
    // than the picture, as an empty row lies below the level.
    PlayedLevel level("r r b g\n"
                      " r b g \n"
                      "y . . .\n"
                      " y . . \n"
                      "o . . .\n",
        {.turns = 2});
    Story story(level);
    // The shot matches the red at {0, 1} and through it the two in the top row. Its other
    // neighbors, the blue at {1, 1} and the yellows at {0, 2} and {0, 3}, pop without matching.
    // The tile at {0, 4} has then lost its hold and falls. The blue at {2, 0} touches only a
    // matched red, not the shot, and stays.
    level.Shoot(BubbleColor1, {1, 2});
    story.Tell("red");
    // There is no purple to match, but the blow still pops the green at {2, 1}. The shot itself
    // never stays in the grid.
    level.Shoot(BubbleColor5, {2, 2});
    story.Tell("purple");
    // Being out of turns is not yet the end: the game waits, and goes on with the turns it is
    // given.
    level.logic->ContinueFailedGameWithNewMoves(5, ExtraTurnSource::GemsWhenOutOfMoves);
    EXPECT_FALSE(level.HitWithHammer({0, 3}));
    story.Tell("five more, and a blow into the air");
    // A hammer blow costs no turn, so the count stays at 5.
    EXPECT_TRUE(level.HitWithHammer({3, 0}));
    story.Tell("hammer");
    // Two of a color are enough for a match, the shot included. This clears the grid and wins the
    // level with 5 - 1 = 4 turns left.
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
    // A match spreads outward from the shot, which is itself disposed of last, before its other
    // neighbors pop. In the second case the TNT at {2, 1} goes off as soon as it is hit and sets
    // off the one at {3, 0}. Only when that chain is done does the shot reach its remaining
    // neighbor {1, 0}. Tiles without a hold fall at the end, one wave after another, and all of it
    // comes before TurnEnded.
    const Case cases[] = {
        {"the match, then the neighbors, then what falls",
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
        {"ice only cracks, and its neighbor's blow is spent already",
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
        {"rubber and portals stand the blow",
            "u . q g\n"
            " . . . \n",
            BubbleColor1, {1, 0},
            "Created BubbleColor1 1,0\n"
            "TurnStarted\n"
            "BubbleLaunched BubbleColor1 1,0 BubbleShotBasic\n"
            "Disposed BubbleColor1 1,0 Matched\n"
            "TurnEnded\n"},
        {"what loses its hold by a fall falls after it",
            "r . . . g\n"
            " . . . . \n"
            ". . G m .\n",
            BubbleColor1, {1, 0},
            "Created BubbleColor1 1,0\n"
            "TurnStarted\n"
            "BubbleLaunched BubbleColor1 1,0 BubbleShotBasic\n"
            "Disposed BubbleColor1 0,0 Matched\n"
            "Disposed BubbleColor1 1,0 Matched\n"
            "Disposed GlueBubble3 2,2 Disconnected\n"
            "Disposed MovingEnemy 3,2 Disconnected\n"
            "TurnEnded\n"},
        {"above the grid nothing matches",
            "r . . g\n"
            " . . . \n",
            BubbleColor1, {0, -1},
            "Created BubbleColor1 0,-1\n"
            "TurnStarted\n"
            "BubbleLaunched BubbleColor1 0,-1 BubbleShotBasic\n"
            "Disposed BubbleColor1 0,-1 Matched\n"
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
        // The two letters are added for this test and stand for an ice bubble and a portal in the
        // pictures.
        PlayedLevel level(c.picture, {.turns = 9}, {{'i', {.type = IceBubble1}}, {'q', {.type = PortalColor1}}});
        EventLog log;
        // Attached once the level is built, so the text begins with the creation of the shot.
        level.logic->GetEvents().AddHandler(log);
        level.Shoot(c.shot, c.cell);
        EXPECT_EQ(log.GetText(), c.events) << c.what;
    }
}

TEST(GameLogic, ActsOnWhatAShotPasses)
{
    struct Case {
        const char* what;
        PathEvent event;
        IntVec2 passed;
        const char* events;
    };
    // The character deals 2 damage, which leaves the wood with 1. The secondary explosion of
    // radius 1 around {1, 0} pops its center and reaches both neighbors in the row. A bounce
    // removes rubber, but does nothing to wood.
    const Case cases[] = {
        {"a piercing shot is as strong as its character", PathEvent::DealDamagePassing, {0, 0}, "Damaged Wood 0,0 1\n"},
        {"smaller explosions on the way", PathEvent::DealSecondaryTirloExplosion, {1, 0},
            "Disposed BubbleColor1 1,0 Popped\nDamaged Wood 0,0 1\nDisposed FloatingCollectible 2,0 Damaged\n"},
        {"a collectible", PathEvent::CollectItem, {2, 0}, "Disposed FloatingCollectible 2,0 Popped\n"},
        {"rubber gives way", PathEvent::Bounce, {3, 0}, "Disposed Rubber1x1 3,0 Bounce\n"},
        {"nothing else does", PathEvent::Bounce, {0, 0}, ""},
    };
    for (const Case& c : cases) {
        PlayedLevel level("w r * u g\n"
                          " . . . . \n"
                          ". . . . .\n",
            {.turns = 9});
        ChargingBoosterConfig booster;
        booster.DamagePerShot = 2;
        booster.ExplosionStyleSecondary = ExplosionStyle::radius_1_0;
        // The path events take their damage and the style of their explosion from the character on
        // the left, so it has to be set before the shot.
        level.logic->SetCharacters({.left = {CharacterType::TirloKavu, booster}, .right = {}, .tolk = {}});
        EventLog log;
        level.logic->GetEvents().AddHandler(log);
        // The shot lands at {2, 2}, where it touches nothing, so whatever stands between launch
        // and landing comes from the path event alone.
        level.Shoot(BubbleColor5, {2, 2}, {{.pathEvent = c.event, .collisionObject = &level.At(c.passed.x, c.passed.y)}});
        // What was passed is dealt with before the shot itself is disposed of.
        EXPECT_EQ(log.GetText(),
            "Created BubbleColor5 2,2\nTurnStarted\nBubbleLaunched BubbleColor5 2,2 BubbleShotBasic\n" + std::string(c.events)
                + "Disposed BubbleColor5 2,2 Matched\nTurnEnded\n")
            << c.what;
    }
}

TEST(GameLogic, CutsTheBandsThatAShotPasses)
{
    PlayedLevel level("/ . / g\n"
                      " . . . \n"
                      ". . . .\n",
        {.turns = 9}, {{'/', {.type = RubberWire1, .groupId = 1}}});
    // The second collider belongs to the band between the two posts of group 1.
    TileObject& post = level.At(0, 0);
    EXPECT_EQ(post.GetColliders().size(), 2U);
    // The passed post loses its band, but lives on with its own collider.
    level.Shoot(BubbleColor5, {3, 2}, {{.pathEvent = PathEvent::SnapRubberWire, .collisionObject = &post}});
    EXPECT_TRUE(post.IsAlive());
    EXPECT_EQ(post.GetColliders().size(), 1U);
}

TEST(GameLogic, AddsTheShotsBlowToNoExplosion)
{
    PlayedLevel level("s t g\n"
                      " s t \n"
                      ". . .\n",
        {.turns = 9});
    // The stone at {0, 1} touches the shot and both TNTs. A single blow leaves a stone with 3, and
    // the two explosions bring it to 2. If the blow of the shot counted as well, it would be 1.
    level.Shoot(BubbleColor5, {1, 2});
    // Both explosions reach it before the blow of the shot, which would have left it with more.
    EXPECT_EQ(level.At(0, 1).GetHealth(), 2);
}

TEST(GameLogic, ExplodesWhereABoostedBubbleLands)
{
    PlayedLevel level("w r g . y\n"
                      " . . . . \n"
                      ". . . . .\n",
        {.turns = 9});
    // A reference to the values in use, so the changes hold for the next shot.
    BoosterShotValues& values = level.logic->GetBoosterShotValues();
    values.booster2KaldoGrobExplosionStyle = ExplosionStyle::radius_2_0;
    values.booster2ExplosionDamage = 2;
    const std::string before = level.Draw();
    // A boosted bubble explodes where it lands. Without a valid cell there is no center, and the
    // grid must stay as it was.
    level.Shoot(BubbleColor5, GridUtils::InvalidPos, {}, Modifiers::KaldoBooster);
    EXPECT_EQ(level.Draw(), before) << "it has met nothing";
    // From {1, 2} a radius of 2 covers x 0 to 2 in the top row. Red and green go, the yellow at
    // {4, 0} is out of reach, and the wood survives the 2 damage with 1 left.
    level.Shoot(BubbleColor5, {1, 2}, {}, Modifiers::KaldoBooster);
    EXPECT_EQ(level.Draw(),
        "w . . . y\n"
        " . . . . \n"
        ". . . . .\n"
        " . . . . \n");
    EXPECT_EQ(level.At(0, 0).GetHealth(), 1);
}

TEST(GameLogic, StartsWithWhatTheLevelBrings)
{
    GameData data{.engineConfig = MakeEngineConfig()};
    // Both sizes grow from the same base of 0.34641016: half of it is 0.17320508, and a quarter is
    // 0.08660254.
    data.engineConfig.HexColliderSizeMultiplier = 0.5F;
    data.engineConfig.SphereCastWidthMultiplier = 0.25F;
    // With a single random group the tile A can only become red, like the five drawn reds. One of
    // the six then makes way for the fuse, which leaves five.
    PlayedLevel level("r @ r r\n"
                      " r r . \n"
                      "A . . .\n",
        {.turns = 9, .numRandomGroupsUsed = 1, .bubbleFeederSequence = {BubbleColor6, BubbleColor5}}, {{'A', {.type = RandomBubble1}}}, data, 1);
    const GameGrid& grid = level.logic->GetGrid();
    EXPECT_FLOAT_EQ(grid.GetHexColliderSize(), 0.17320508F);
    EXPECT_FLOAT_EQ(grid.GetHexColliderSphereCastSize(), 0.08660254F);
    // The wheel knows whom it turns, and a won level before has brought one fuse.
    EXPECT_NE(level.At(0, 0).GetHostMover(), nullptr);
    EXPECT_EQ(std::ranges::count(level.Draw(), '1'), 1);
    EXPECT_EQ(std::ranges::count(level.Draw(), 'r'), 5);
    // The feeder hands out the two bubbles of the sequence first. After them only red is left to
    // choose.
    for (const TileObjectType bubble : {BubbleColor6, BubbleColor5, BubbleColor1, BubbleColor1, BubbleColor1})
        EXPECT_EQ(level.logic->GetBubbleFeeder().GetNextBubble(grid.GetCountsOfColoredBubbles(), Empty, Empty), bubble);
}

TEST(GameLogic, MovesOnAsTheLowestRowsGo)
{
    std::string picture = "r r r\n";
    // Builds a column of blue at x 0 from row 1 to row 11, which hangs from the red top row. The
    // portal lies alone in row 12.
    for (int y = 1; y < 13; y++)
        picture += y == 12 ? ". q .\n" : y % 2 == 1 ? " b . \n" : "b . .\n";
    // The grid has 14 rows with the empty one below. Row 11 is the lowest that counts, so 14 - 12
    // = 2 lines are cleared from the start.
    PlayedLevel level(picture, {.turns = 9}, {{'q', {.type = PortalColor1}}});
    // Portals hold nothing up, and below the level lies an empty row.
    EXPECT_EQ(level.logic->GetLinesCleared(), 2);
    TileObject& portal = level.At(1, 12);
    // A turn without any gain. The count stays, but the portal in the cleared rows is taken away
    // at its end.
    level.Shoot(BubbleColor2, {2, 11});
    EXPECT_EQ(level.logic->GetLinesCleared(), 2);
    EXPECT_TRUE(portal.IsDisposed());

    // The shot touches the blues at {0, 1} and {0, 2}, and the match runs down the whole column.
    // Only row 0 remains, so 14 - 1 = 13 lines are cleared.
    level.Shoot(BubbleColor4, {1, 2});
    EXPECT_EQ(level.logic->GetLinesCleared(), 13);
    // Only red is left.
    CatapultFeeder& feeder = level.logic->GetBubbleFeeder();
    // One red bubble could be chance, so the draw is repeated.
    for (int i = 0; i < 20; i++)
        EXPECT_EQ(feeder.GetNextBubble(level.logic->GetGrid().GetCountsOfColoredBubbles(), Empty, Empty), BubbleColor1);
}

// Counts how often a signal was sent.
template <class SignalType> class SignalCounter {
public:
    // The listener holds a pointer to this counter, so a counter must stay where it was made.
    explicit SignalCounter(PlayedLevel& level)
        : m_connection(level.signals.Get<SignalType>().Listen([this] { m_count++; }))
    {
    }
    // Sets the count back to zero, so each check sees only what was sent since the last one.
    int Take() { return std::exchange(m_count, 0); }

private:
    // Declared before the connection, so it is ready before the first signal can arrive and is
    // destroyed after the connection.
    int m_count = 0;
    engine::Connection m_connection;
};

TEST(GameLogic, HitsWithTheHammer)
{
    PlayedLevel level("r t g b\n"
                      " q . . \n",
        {.turns = 9}, {{'q', {.type = PortalColor1}}});
    SignalCounter<GameSignals::PowerUpCanceled> canceled(level);
    SignalCounter<GameSignals::HammerCharacterEffect> applause(level);
    EventLog log;
    level.logic->GetEvents().AddHandler(log);

    // An empty cell and a portal are no targets. Each try is canceled with a signal, and no turn
    // starts.
    EXPECT_FALSE(level.HitWithHammer({1, 1}));
    EXPECT_FALSE(level.HitWithHammer({0, 1}));
    EXPECT_EQ(canceled.Take(), 2);
    EXPECT_TRUE(log.GetText().empty());

    // A blow runs through the events of a turn, although none is counted as used.
    EXPECT_TRUE(level.HitWithHammer({3, 0}));
    EXPECT_EQ(applause.Take(), 1);
    EXPECT_EQ(log.GetText(), "TurnStarted\nDisposed BubbleColor4 3,0 Popped\nTurnEnded\n");

    // TNT is a valid target too, but its blow brings no applause.
    EXPECT_TRUE(level.HitWithHammer({1, 0}));
    EXPECT_EQ(applause.Take(), 0);
    EXPECT_EQ(canceled.Take(), 0);
    EXPECT_EQ(level.logic->GetWinCondition().GetTurnsUsed(), 0);
}

TEST(GameLogic, WaitsUntilTheHammerHasFallen)
{
    const GameData data;
    GameRandom random{1};
    HeadlessGridView view;
    engine::SignalHub signals;
    // Built by hand instead of from a picture, so that the test alone decides when frames pass and
    // when the hammer lands.
    const Level level{.turns = 9, .height = 1, .tiles = {{.type = BubbleColor1}, {.type = BubbleColor2, .pos = {5, 0}}}};
    ZarnGameLogic logic(level, data, {}, {.random = random, .gridView = view, .signals = signals});
    // The view gets its playfield before Setup, which is when the level begins to use it.
    view.SetPlayfield(logic);
    logic.Setup();
    ASSERT_TRUE(logic.StartDirectManipulation({5, 0}));
    // However many frames go by, the target stays whole until the signal tells that the hammer has
    // come down.
    for (int frame = 0; frame < 9; frame++)
        logic.ConditionalUpdate();
    EXPECT_TRUE(logic.IsDirectlyManipulating());
    EXPECT_TRUE(logic.GetGrid().GetTileObjectAtPosition({5, 0})->IsAlive());
    signals.Get<GameSignals::HammerCompleted>().Dispatch();
    // The signal only releases the blow. The frames after it carry out the hit and clear the cell.
    for (int frame = 0; frame < 9; frame++)
        logic.ConditionalUpdate();
    EXPECT_EQ(logic.GetGrid().GetTileObjectAtPosition({5, 0}), nullptr);
}

TEST(GameLogic, TellsWhenARainbowIsDone)
{
    PlayedLevel level("r b g\n"
                      " . . \n",
        {.turns = 9});
    SignalCounter<GameSignals::LaunchingBubble> launched(level);
    SignalCounter<GameSignals::RainbowBoosterCompleted> completed(level);
    level.Shoot(RainbowBubble, {0, 1});
    EXPECT_EQ(launched.Take(), 1);
    EXPECT_EQ(completed.Take(), 1);
    // An ordinary bubble must not report a finished rainbow.
    level.Shoot(BubbleColor5, {0, 1});
    EXPECT_EQ(completed.Take(), 0);
}

TEST(GameLogic, EndsATurnThatNeverSettles)
{
    struct Restless : TileObject {
        using TileObject::TileObject;
        // Says after each pass that something has changed, which asks for yet another pass.
        bool UpdatePostCascade(Playfield&) override { return ++passes > 0; }
        int passes = 0;
    };
    PlayedLevel level("r . g\n"
                      " . . \n",
        {.turns = 9});
    // The grid owns the tile, and the test keeps a reference to read the passes later. The tile
    // touches the cell of the shot, so it has to be one that survives a blow.
    Restless& restless = level.logic->GetGrid().Add(std::make_unique<Restless>(Stone, IntVec2{1, 0}, Directions::Right, 4));
    level.Shoot(BubbleColor1, {0, 1});
    // The turn gives up after 21 passes and ends as usual, so one restless tile cannot hang the
    // game.
    EXPECT_EQ(restless.passes, 21);
    EXPECT_TRUE(level.logic->IsIdle());
}

TEST(GameLogic, EndsTheLongestChains)
{
    // Once the whole grid is a single match, and once it is a single chain of explosions.
    for (const char tile : {'r', 't'}) {
        std::string picture;
        // One row is left free at the bottom for the shot.
        for (int y = 0; y < LevelBuilder::MAX_HEIGHT - 1; y++) {
            const std::string cells = tile + std::string(" ");
            std::string row = y % 2 == 1 ? " " : "";
            for (int x = 0; x < GameGrid::GetRowWidth(y, Level::WIDTH); x++)
                row += cells;
            // Brings all rows to the same length. A full row loses its trailing space, and an odd
            // one keeps its half-cell margins.
            row.resize(2 * Level::WIDTH - 1, ' ');
            picture += row + '\n';
        }
        PlayedLevel level(picture, {.turns = 9});
        level.Shoot(BubbleColor1, {5, LevelBuilder::MAX_HEIGHT - 1});
        EXPECT_TRUE(level.logic->GetGrid().GetTileObjects().empty()) << tile;
    }
}

TEST(GameLogic, WaitsForTurnsThatABonusBrings)
{
    PlayedLevel level("r + g\n"
                      " . . \n",
        {.turns = 1});
    // The shot matches the red and hits the bonus beside it. This was the last turn, so 1 - 1 + 5
    // = 5 remain and the level goes on.
    level.Shoot(BubbleColor1, {0, 1});
    EXPECT_TRUE(level.logic->IsIdle());
    EXPECT_EQ(level.logic->GetWinCondition().GetRemainingTurnCount(), 5);
    // They are paid out once.
    level.Shoot(BubbleColor5, {0, 2});
    EXPECT_EQ(level.logic->GetWinCondition().GetRemainingTurnCount(), 4);
}

TEST(GameLogic, WaitsUntilTheScreenHasPaidOutABonus)
{
    // Goes when the screen has looked for bonuses already, so that the turn ends before it looks again.
    struct LateBonus : EventLog {
        LateBonus(PlayedLevel& l, DisposeReasons r)
            : level(l)
            , reason(r)
        {
        }
        void TurnEnded() override
        {
            // The turn is counted as used by now, so without the bonus the level would have none
            // left.
            EXPECT_EQ(level.logic->GetWinCondition().GetTurnsUsed(), 1);
            // Disposes of the bonus from within the event, after the shot has settled but before
            // the game decides whether the turns are used up.
            level.At(1, 0).Dispose(*level.logic, reason);
        }
        PlayedLevel& level;
        DisposeReasons reason;
    };
    // A damaged bonus pays out, so the level must not run out of turns. A replaced one pays
    // nothing, and the level does.
    for (const DisposeReasons reason : {DisposeReasons::Damaged, DisposeReasons::Replaced}) {
        PlayedLevel level("r + g\n"
                          " . . \n"
                          ". . .\n",
            {.turns = 1});
        LateBonus bonus(level, reason);
        level.logic->GetEvents().AddHandler(bonus);
        // Lands away from the bonus, which therefore goes only through the handler.
        level.Shoot(BubbleColor5, {1, 2});
        EXPECT_EQ(level.logic->IsOutOfTurns(), reason == DisposeReasons::Replaced);
    }
}

TEST(GameLogic, SweepsTheGridWhenTheLevelIsWon)
{
    PlayedLevel level("r s\n"
                      " . \n",
        {.turns = 1});
    EventLog log;
    level.logic->GetEvents().AddHandler(log);
    SignalCounter<GameSignals::CloseToLevelEndReached> closeToEnd(level);
    // The shot takes the last red and leaves the stone with 3. The won level then removes the
    // stone at once, whatever health it has left, and GameCompleted comes only after the end of
    // the turn.
    level.Shoot(BubbleColor1, {0, 1});
    // The level is won in one stroke, so the warning that the end is near is never sent.
    EXPECT_EQ(closeToEnd.Take(), 0);
    EXPECT_THAT(log.GetText(),
        testing::EndsWith("Disposed BubbleColor1 0,0 Matched\n"
                          "Disposed BubbleColor1 0,1 Matched\n"
                          "Damaged Stone 1,0 3\n"
                          "Disposed Stone 1,0 LevelFinished\n"
                          "TurnEnded\n"
                          "GameCompleted\n"));
}

// Charged from the start, and tells the log when it acts.
class ReadyBooster : public MockBooster {
public:
    explicit ReadyBooster(EventLog& log)
        : m_log(log)
    {
    }
    // Ready at any time, so the logic loads it as soon as it is not loaded. Shooting unloads it,
    // which lets the next charge begin.
    bool IsReady() const override { return true; }
    bool IsLoaded() const override { return m_isLoaded; }
    void Load() override { m_isLoaded = true; }
    void Shoot(Playfield&) override
    {
        m_log.Note("Booster");
        m_isLoaded = false;
    }

private:
    EventLog& m_log;
    bool m_isLoaded = false;
};

TEST(GameLogic, GivesATurnForEachChargeOfTheTirlo)
{
    PlayedLevel level("r r g b\n"
                      " . . . \n",
        {.turns = 9});
    EventLog log;
    level.logic->SetTirloBooster(std::make_unique<ReadyBooster>(log), 1);
    const LevelWinCondition& condition = level.logic->GetWinCondition();

    // The shot costs one turn and the first charge gives one back: 9 - 1 + 1 = 9.
    level.Shoot(BubbleColor5, {0, 1});
    EXPECT_EQ(condition.GetRemainingTurnCount(), 9);
    // The booster is still loaded, so there is no new charge, and the count drops to 8.
    level.Shoot(BubbleColor5, {2, 2});
    EXPECT_EQ(condition.GetRemainingTurnCount(), 8);
    // This one takes no turn for its shot, and is charged again at once.
    level.Shoot(BoosterShot1, {1, 1});
    EXPECT_EQ(condition.GetRemainingTurnCount(), 9);
    // One charge came after the first shot and one after the booster was used.
    EXPECT_EQ(condition.GetStatistics().tirloBoosterChargeCount, 2);
    EXPECT_THAT(level.view.TakeText(), testing::HasSubstr("booster\n"));
    EXPECT_EQ(condition.GetStatistics().tirloBoosterUseCount, 1);
}

TEST(GameLogic, GivesTheGrobATurnOfItsOwn)
{
    PlayedLevel level("r g s\n"
                      " . . \n",
        {.turns = 9});
    // Nothing of the player's shot is left over, nor does it hurt again what it passed.
    level.Shoot(BubbleColor5, {1, 1}, {{.pathEvent = PathEvent::DealDamagePassing, .collisionObject = &level.At(2, 0)}});
    // Attached after the player's shot, so all it hears belongs to the turn of the booster.
    EventLog log;
    level.logic->GetEvents().AddHandler(log);
    level.logic->SetGrobBooster(std::make_unique<ReadyBooster>(log));
    level.logic->LaunchGrobBooster();
    level.FinishTurn();
    EXPECT_EQ(log.GetText(), "TurnStarted\nBooster\nTurnEnded\n");
    // The turn of the grob runs like any other but is not counted. The one used turn is the
    // player's.
    EXPECT_EQ(level.logic->GetWinCondition().GetTurnsUsed(), 1);
    EXPECT_EQ(level.logic->GetWinCondition().GetStatistics().grobBoosterUseCount, 1);

    // Vorrik only asks whose booster he shall lend.
    log.Clear();
    level.logic->SetGrobBooster(GrobBoosters::Create(CharacterType::GrobVorrik, {}, *level.logic));
    level.logic->LaunchGrobBooster();
    level.FinishTurn();
    EXPECT_EQ(log.GetText(), "");
}

TEST(GameLogic, MovesWheelsOnceForEachShotOfThePlayer)
{
    PlayedLevel level("r r r r\n"
                      " g @ . \n"
                      ". . . .\n"
                      " . . . \n",
        {.turns = 9});
    EventLog log;
    level.logic->GetEvents().AddHandler(log);
    // The shot lands away from the wheel at {1, 1}. Its ring moves one step clockwise: the green
    // goes from {0, 1} to {1, 0}, the red there to {2, 0}, and the next one to {2, 1}.
    level.Shoot(BubbleColor5, {3, 3});
    // A triple shot reports each of its bubbles.
    level.logic->MoverUpdateCheck();
    EXPECT_EQ(level.Draw(),
        "r g r r\n"
        " . @ r \n"
        ". . . .\n"
        " . . . \n"
        ". . . .\n");

    log.Clear();
    level.logic->SetGrobBooster(std::make_unique<ReadyBooster>(log));
    level.logic->LaunchGrobBooster();
    level.FinishTurn();
    // No MoverMoved appears, so the turn of a booster leaves the wheels alone.
    EXPECT_EQ(log.GetText(), "TurnStarted\nBooster\nTurnEnded\n");

    // Not every booster has a shot to watch. The next one of the player moves the wheels all the same.
    level.logic->LaunchGrobBooster();
    // Steps through the turn by hand instead of calling FinishTurn, and then gives the logic one
    // more update.
    while (level.logic->IsTurnRunning())
        level.logic->ConditionalUpdate();
    level.logic->ConditionalUpdate();
    log.Clear();
    level.Shoot(BubbleColor5, {3, 3});
    EXPECT_THAT(log.GetText(), testing::HasSubstr("MoverMoved"));
}

TEST(GameLogic, DropsWhatHungOnABrokenConveyor)
{
    constexpr int CONVEYOR = 65556;
    // The belt runs from {0, 1} to {3, 1}, and its tiles belong together through their group. The
    // blue at {4, 2} touches only its right end.
    PlayedLevel level("r . . . . g\n"
                      " ( - - ( . \n"
                      ". . . . b .\n",
        {.turns = 9}, {{'(', {.type = ConveyorPortal, .groupId = CONVEYOR}}, {'-', {.type = ConveyorPortal, .variant = 1, .groupId = CONVEYOR}}});
    const TileObject& bubble = level.At(4, 2);
    // A shot that touches nothing shows that the belt holds the bubble up, as a turn ends with a
    // check for loose tiles.
    level.Shoot(BubbleColor5, {0, 3});
    EXPECT_TRUE(bubble.IsAlive());
    // Breaking one end takes the whole belt along, and with it the hold of the bubble.
    level.HitWithHammer({0, 1});
    EXPECT_EQ(level.Draw(),
        "r . . . . g\n"
        " . . . . . \n"
        ". . . . . .\n"
        " . . . . . \n");
}

TEST(GameLogic, EndsTheLastTurnOnlyOnce)
{
    PlayedLevel level("r g\n"
                      " . \n",
        {.turns = 1});
    // Aims, launches and starts the turn step by step, because the new turns have to arrive while
    // the last one is still being wound up.
    level.logic->UseHandMadeShots().Aim(BubbleColor5, {1, 2}, nullptr);
    level.logic->LaunchCurrentBubble(BubbleColor5, Modifiers::None);
    level.logic->StartTurn();
    while (!level.logic->IsOutOfTurns())
        level.logic->ConditionalUpdate();
    level.logic->ContinueFailedGameWithNewMoves(5, ExtraTurnSource::AdWhenOutOfMoves);
    level.logic->AddMovesFromPowerUp(3);
    level.FinishTurn();
    EXPECT_TRUE(level.logic->IsIdle());
    // The last turn brings the count to 0, and the two gifts to 5 + 3 = 8. If the turn were ended
    // again, one would be missing.
    EXPECT_EQ(level.logic->GetWinCondition().GetRemainingTurnCount(), 8);
}

TEST(GameLogic, IsLostWhenThePlayerGivesUp)
{
    PlayedLevel level("r g\n"
                      " . \n",
        {.turns = 1});
    level.Shoot(BubbleColor5, {1, 2});
    // The game is only held here and could still be continued. It is lost once the player accepts
    // it.
    EXPECT_TRUE(level.logic->IsOutOfTurns());
    EventLog log;
    level.logic->GetEvents().AddHandler(log);
    level.logic->AcceptFailedGame();
    level.FinishTurn();
    EXPECT_TRUE(level.logic->IsGameFailed());
    // Giving up starts no new turn, so the failure is the only event.
    EXPECT_EQ(log.GetText(), "GameFailed\n");
}

TEST(GameLogic, IsWonWhenTheLastEnemyFallsByItself)
{
    // It hangs from the sky, but has nothing to hold on to any more.
    PlayedLevel level("r m . .\n"
                      " . . . \n",
        {.turns = 9, .levelObjectiveType = LevelObjectiveType::DefeatEnemies});
    // Done between turns, so nothing checks what still holds the enemy until the next shot.
    level.At(0, 0).Dispose(*level.logic, DisposeReasons::Popped);
    // Touches nothing itself. The check for loose tiles in this turn drops the enemy and wins the
    // level, at the price of one turn.
    level.Shoot(BubbleColor5, {3, 2});
    EXPECT_TRUE(level.logic->IsGameCompleted());
    EXPECT_EQ(level.logic->GetWinCondition().GetRemainingTurnCount(), 8);
}

TEST(GameLogic, IsWonWhenTheLastEnemyFallsAfterTheLastTurn)
{
    // The beetle sits under a belt, which holds the grid, but not the beetle.
    constexpr int CONVEYOR = 65556;
    PlayedLevel level("( - - - - (\n"
                      " . . m . . \n"
                      ". . . . . .\n"
                      " . . . . . \n",
        {.turns = 1, .levelObjectiveType = LevelObjectiveType::DefeatEnemies},
        {{'(', {.type = ConveyorPortal, .groupId = CONVEYOR}}, {'-', {.type = ConveyorPortal, .variant = 1, .groupId = CONVEYOR}}});
    EventLog log;
    level.logic->GetEvents().AddHandler(log);
    // Uses up the only turn without touching anything.
    level.Shoot(BubbleColor5, {0, 3});
    // The beetle falls after TurnEnded, so the logic has to look for a win once more before it
    // calls the level out of turns.
    EXPECT_THAT(log.GetText(), testing::HasSubstr("TurnEnded\nDisposed MovingEnemy 2,1 Disconnected\n"));
    EXPECT_TRUE(level.logic->IsGameCompleted());
    // Winning takes away the belt as well.
    EXPECT_TRUE(level.At(0, 0).IsDisposed());
}

TEST(GameLogic, ReportsWhereAShotMatched)
{
    PlayedLevel level("g . r r i\n"
                      " . . . . \n",
        {.turns = 9}, {{'i', {.type = IceBubble1}}});
    std::vector<PlayerShot> shots;
    // The connection is kept in a variable, so it listens until the end of the test. The vector is
    // declared before it and outlives it.
    const engine::Connection listener
        = level.signals.Get<GameSignals::PlayerShotResultCalculated>().Listen([&shots](const PlayerShot& shot) { shots.push_back(shot); });
    // Taken before the shot, since both cells are empty after it.
    const TileObject& first = level.At(2, 0);
    const TileObject& neighbor = level.At(3, 0);
    level.Shoot(BubbleColor1, {3, 1});
    ASSERT_EQ(shots.size(), 1U);
    // Counts the shot, the two reds and the ice, which matches by its color although it only
    // cracks.
    EXPECT_EQ(shots[0].matchedItems, 4);
    // The ice stays, so it draws the center to the left: (2 + 3 + 3) / 4 and (0 + 0 + 1) / 4.
    EXPECT_EQ(shots[0].centerOfItems, GridUtils::HexToCoord({2, 0}));
    // The screen lets them pop one after another.
    EXPECT_EQ(first.GetDistanceFromDamageSource(), 2);
    EXPECT_EQ(neighbor.GetDistanceFromDamageSource(), 1);

    const TileObject& hit = level.At(0, 0);
    // The hammer reports a result too. It takes the next index after the shot, which had 0, and
    // counts no matched items.
    level.HitWithHammer({0, 0});
    EXPECT_EQ(hit.GetDistanceFromDamageSource(), 1);
    ASSERT_EQ(shots.size(), 2U);
    EXPECT_EQ(shots[1].shotIndex, 1);
    EXPECT_EQ(shots[1].matchedItems, 0);
}

}
}
