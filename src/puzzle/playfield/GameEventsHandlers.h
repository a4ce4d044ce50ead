#pragma once
#include "puzzle/playfield/IGameEvents.h"

namespace zarn {

// Passes every event of a level on to all handlers, in the order in which they were added. An event that a handler causes reaches
// everybody before the first event goes on. Handlers come and go only between events.
class GameEventsHandlers final : public IGameEvents {
public:
    // Throws when the handler is there already.
    void AddHandler(IGameEvents& handler);
    void RemoveHandler(IGameEvents& handler) { std::erase(m_handlers, &handler); }

    void Created(TileObject& t) override { Send(&IGameEvents::Created, t); }
    void Activated(TileObject& t) override { Send(&IGameEvents::Activated, t); }
    void DeActivated(TileObject& t) override { Send(&IGameEvents::DeActivated, t); }
    void Disposed(TileObject& t) override { Send(&IGameEvents::Disposed, t); }
    void Damaged(TileObject& t) override { Send(&IGameEvents::Damaged, t); }
    void Relocated(TileObject& mover, TileObject& t, IntVec2 from, IntVec2 to) override { Send(&IGameEvents::Relocated, mover, t, from, to); }
    void TurnStarted() override { Send(&IGameEvents::TurnStarted); }
    void TurnEnded() override { Send(&IGameEvents::TurnEnded); }
    void GameCompleted() override { Send(&IGameEvents::GameCompleted); }
    void GameFailed() override { Send(&IGameEvents::GameFailed); }
    void BubbleLaunched(TileObject& t, const ShotPath& path, ShotLaunchReason reason) override
    {
        Send(&IGameEvents::BubbleLaunched, t, path, reason);
    }
    void BoosterLaunched(const std::vector<TileObject*>& items, ShotLaunchReason reason) override
    {
        Send(&IGameEvents::BoosterLaunched, items, reason);
    }
    void BoosterPlaced(TileObject& t, ShotLaunchReason reason) override { Send(&IGameEvents::BoosterPlaced, t, reason); }
    void MoverMoved(TileObject& t, MoveType moveType) override { Send(&IGameEvents::MoverMoved, t, moveType); }
    void ComboAchieved(const Combo& combo) override { Send(&IGameEvents::ComboAchieved, combo); }
    void Recolored(TileObject& t, TileObjectType toType) override { Send(&IGameEvents::Recolored, t, toType); }

private:
    template <class Event, class... Args> void Send(Event event, Args&... args)
    {
        for (IGameEvents* handler : m_handlers)
            (handler->*event)(args...);
    }

    std::vector<IGameEvents*> m_handlers;
};

}
