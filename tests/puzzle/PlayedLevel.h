/*
 * Plays whole turns of a level that is drawn as text, with the real game rules but no screen.
 * PlayedLevel turns a picture into a Level, builds the logic on it and keeps alive what that logic
 * works with. A shot is either laid out by hand, through a HandMadeShot put in place of the path
 * calculator, or computed by the calculator the logic already has. Either way the bubble is
 * launched, the turn started and PlayTurn updates the logic until the turn is over. Meanwhile
 * WatchedGridView collects as text what the rules ask the view to show.
 */
#pragma once
#include "puzzle/config/GameData.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/playfield/DebugVisualization.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "tests/puzzle/GridPicture.h"

namespace zarn {

// Shoots where the test says, without looking at the way.
class HandMadeShot : public IShotPathCalculator {
public:
    // The bubble settles in the cell, having touched a neighbor, or nothing.
    void Aim(TileObjectType bubble, IntVec2 cell, TileObject* touched, const std::vector<PathPoint>& onTheWay = {})
    {
        // Starting from an empty output leaves exactly one path in it, even if an earlier aim was
        // never fired.
        m_output.Reset();
        ShotPath& path = m_output.AttachNext(bubble, LineStyle::Normal).path;
        path.AddPoint({.pathEvent = PathEvent::Start});
        for (const PathPoint& point : onTheWay)
            path.AddPoint(point);
        path.AddPoint({.coord = GridUtils::HexToCoord(cell), .pathEvent = PathEvent::Hit, .collisionObject = touched});
        // Hit and End share the same coordinate, since the bubble stays where it touches. A null
        // collisionObject stands for a shot that touched nothing.
        path.AddPoint({.coord = GridUtils::HexToCoord(cell), .pathEvent = PathEvent::End});
    }

    void SetShotSource(engine::Vec2) override { }
    void SetClipWindow(const engine::Rect&) override { }
    void CalculateShot(TileObjectType, engine::Vec2) override { }
    const ShotPathResultCollection& GetOutput() const override { return m_output; }
    void Reset() override { m_output.Reset(); }
    // An aim is good for one shot; the next one needs a new call of Aim.
    void OnShotFired() override { m_output.Reset(); }
    bool CheckMultiple() const override { return false; }
    bool UseExplosionPattern() const override { return false; }
    bool AllowTapShotFiring() const override { return false; }
    bool LastPathWasAssisted() const override { return false; }
    void SetAssistanceEnabled(bool) override { }
    DebugVisualization& GetDebugVisualization() override { return m_debugVisualization; }

private:
    ShotPathResultCollection m_output;
    DebugVisualization m_debugVisualization;
};

// Writes down what the rules want to be shown.
class WatchedGridView : public HeadlessGridView {
public:
    // Hands out the text and leaves it empty, so each call returns only what was added since the
    // last one.
    std::string TakeText() { return std::exchange(m_text, {}); }

    void ActivateOrDeactivatePortalsWhereNeeded() override { m_text += "portals\n"; }
    void CreateAllLines() override { m_text += "all lines\n"; }
    void OnHammered(TileObject& t) override { m_text += "hammer " + t.GetTilePos().ToString() + '\n'; }
    void OnCollectibleDropped(TileObject& t) override { m_text += "collectible " + t.GetTilePos().ToString() + '\n'; }
    void OnTirloBoosterLoaded() override { m_text += "booster\n"; }

private:
    std::string m_text;
};

// As the level controller does, frame by frame: the turn, its end, what moves on its own, and the end of the level.
inline void PlayTurn(GameLogic& logic)
{
    // Each of the four frames updates at least once, even when no turn is running, and then goes
    // on until the turn has ended. A turn that never ends would therefore keep this loop going
    // forever.
    for (int frame = 0; frame < 4; frame++)
        do
            logic.ConditionalUpdate();
        while (logic.IsTurnRunning());
    // Movers get their check only after the turn is over; the update behind it lets the logic take
    // in what that check brought about.
    logic.MoverUpdateCheck();
    logic.ConditionalUpdate();
}

// A level drawn as text and played without a screen.
//
//     PlayedLevel level("r r b\n"
//                       " . . \n", {.turns = 3});
//     level.Shoot(TileObjectType::BubbleColor1, {0, 1});
//     EXPECT_EQ(level.Draw(), ...);
class PlayedLevel {
public:
    explicit PlayedLevel(std::string_view picture, Level rules = {}, const GridLegend& extraLegend = {}, const GameData& gameData = MakeGameData(),
        int streakAmount = 0)
        : PlayedLevel(ReadLevel(picture, std::move(rules), extraLegend), gameData, streakAmount)
    {
        // The delegated constructor has filled m_legend with the standard entries by now. The
        // extra ones go in front because DrawGrid takes the first entry of a matching type, so a
        // test's own character wins over the standard one.
        m_legend.insert(m_legend.begin(), extraLegend.begin(), extraLegend.end());
    }
    // The game data is copied into the level, because a default argument is gone once the
    // expression that constructs the level ends.
    explicit PlayedLevel(const Level& level, const GameData& gameData = MakeGameData(), int streakAmount = 0)
        : data(gameData)
    {
        logic = std::make_unique<Logic>(
            level, data, LevelCharacters{}, Playfield::Surroundings{.random = random, .gridView = view, .signals = signals});
        view.SetPlayfield(*logic);
        logic->Setup(streakAmount);
        view.Show(*logic);
    }

    // Ends next to the first neighbor that is there.
    void Shoot(TileObjectType bubble, IntVec2 cell, const std::vector<PathPoint>& onTheWay = {}, Modifiers modifier = Modifiers::None)
    {
        // The neighbor is looked up before the launch, while the grid is still as the test left
        // it. With no neighbor at all the shot touches nothing.
        const Neighbours neighbors = logic->GetGrid().GetUndisposedNeighbours(cell);
        logic->UseHandMadeShots().Aim(bubble, cell, neighbors.empty() ? nullptr : *neighbors.begin(), onTheWay);
        logic->LaunchCurrentBubble(bubble, modifier);
        logic->StartTurn();
        FinishTurn();
    }
    // Flies from the middle of the lowest row as the game's own paths do. Not together with Shoot.
    void ShootAt(TileObjectType bubble, IntVec2 target)
    {
        // Shoot replaces the calculator with one whose CalculateShot does nothing, so after a call
        // of Shoot there would be no path to fly here.
        const GameGrid& grid = logic->GetGrid();
        IShotPathCalculator& shots = logic->GetShotCalculator();
        shots.SetClipWindow(GetPlayArea(grid));
        // On a grid three cells wide and two high the shot starts from cell 1,1.
        shots.SetShotSource(GridUtils::HexToCoord({grid.GetWidth() / 2, grid.GetHeight() - 1}));
        shots.CalculateShot(bubble, GridUtils::HexToCoord(target));
        logic->LaunchCurrentBubble(bubble, Modifiers::None);
        logic->StartTurn();
        FinishTurn();
    }
    bool HitWithHammer(IntVec2 cell)
    {
        const bool isHit = logic->StartDirectManipulation(cell);
        // Runs even when the hammer hit nothing, so movers and the end of the level are updated in
        // both cases.
        FinishTurn();
        return isHit;
    }
    void FinishTurn() { PlayTurn(*logic); }

    TileObject& At(int x, int y)
    {
        if (TileObject* t = logic->GetGrid().GetTileObjectAtPosition({x, y}))
            return *t;
        throw std::logic_error("nothing at " + IntVec2{x, y}.ToString());
    }
    std::string Draw() const { return DrawGrid(logic->GetGrid(), m_legend); }

    struct Logic : ZarnGameLogic {
        using GameLogic::SetGrobBooster;
        using GameLogic::SetTirloBooster;
        using ZarnGameLogic::ZarnGameLogic;
        HandMadeShot& UseHandMadeShots()
        {
            // The reference is taken before the pointer is moved away, since the pointer is null
            // afterwards. The calculator itself stays at its address, so the caller can still aim
            // it.
            auto made = std::make_unique<HandMadeShot>();
            HandMadeShot& shots = *made;
            SetShotPathCalculator(std::move(made));
            return shots;
        }
    };

    GameData data;
    GameRandom random{1};
    engine::SignalHub signals;
    WatchedGridView view;
    // Declared after the random numbers, signals and view it is built with, and so destroyed
    // before them.
    std::unique_ptr<Logic> logic;

private:
    static GameData MakeGameData() { return {.engineConfig = MakeEngineConfig()}; }
    static Level ReadLevel(std::string_view picture, Level rules, GridLegend legend)
    {
        // The extra entries stay in front, because ReadTiles takes the first entry with a matching
        // character. A test can thus give a standard character another meaning.
        legend.insert(legend.end(), GetGridLegend().begin(), GetGridLegend().end());
        // Size and tiles come from the picture and overwrite those in the rules. The width is
        // taken from the first row and the height from the line breaks, so the last row needs one
        // too: "r r b\n . . \n" gives 3 by 2.
        rules.width = GetPictureSize(picture).x;
        rules.height = GetPictureSize(picture).y;
        rules.tiles = ReadTiles(picture, legend);
        // Rules without an objective get one here; an objective set by the test is kept.
        if (rules.levelObjectiveType == LevelObjectiveType::None)
            rules.levelObjectiveType = LevelObjectiveType::PopAllBubbles;
        return rules;
    }

    GridLegend m_legend = GetGridLegend();
};

}
