#pragma once
#include "puzzle/playfield/BoosterShotValues.h"
#include "puzzle/playfield/GameCollision.h"
#include "puzzle/playfield/GameEventsHandlers.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/tiles/ITileObjectFactory.h"

namespace engine {
class SignalHub;
}

namespace zarn {

class IGameRandom;
class IGridView;

// What a level's tile objects and boosters can reach: the grid, the colliders, the listeners, chance. GameLogic is a playfield on
// which turns are played.
class Playfield {
public:
    struct Surroundings {
        // Lasts as long as the level, and so does everything here.
        IGameRandom& random;
        IGridView& gridView;
        engine::SignalHub& signals;
    };

    Playfield(GameGrid grid, std::unique_ptr<ITileObjectFactory> factory, const Surroundings& surroundings);
    Playfield(const Playfield&) = delete;
    Playfield& operator=(const Playfield&) = delete;

    GameGrid& GetGrid() { return m_grid; }
    const GameGrid& GetGrid() const { return m_grid; }
    GameCollision& GetCollision() { return m_collision; }
    GameEventsHandlers& GetEvents() { return m_events; }
    IGameRandom& GetRandomGenerator() { return m_surroundings.random; }
    IGridView& GetGridView() const { return m_surroundings.gridView; }
    engine::SignalHub& GetSignals() { return m_surroundings.signals; }
    ITileObjectFactory& GetTileObjectFactory() { return *m_factory; }
    BoosterShotValues& GetBoosterShotValues() { return m_boosterShotValues; }
    const BoosterShotValues& GetBoosterShotValues() const { return m_boosterShotValues; }

    // Creates an object during play and tells everybody.
    TileObject& CreateTileObjectAt(TileObjectType type, IntVec2 tilePos);

    // How many rows the level has moved down since it began.
    int GetLinesCleared() const { return m_linesCleared; }
    // The first row below the lowest closed scroll lock, or 0.
    int GetCurrentScrollLockBorderLineY() const;
    // The bubble that the last shot placed, disposed or not; none after a hit with the hammer.
    TileObject* GetLastLaunchedBubble() const { return m_lastLaunchedBubble; }

    // What the turns have come to.
    void SetLinesCleared(int linesCleared) { m_linesCleared = linesCleared; }
    void SetLastLaunchedBubble(TileObject* t) { m_lastLaunchedBubble = t; }

private:
    GameGrid m_grid;
    GameCollision m_collision;
    GameEventsHandlers m_events;
    BoosterShotValues m_boosterShotValues;
    std::unique_ptr<ITileObjectFactory> m_factory;
    Surroundings m_surroundings;
    TileObject* m_lastLaunchedBubble = nullptr;
    int m_linesCleared = 0;
};

}
