/*
 * Turns the events of a playfield into text, so that a test can compare what happened, and in
 * which order, with an expected string. Events about a tile go through Write, which puts the
 * tile's type and cell behind the name of the event and then whatever detail that event adds. The
 * others append their line themselves. Everything ends up in one string that grows in order of
 * arrival until Clear empties it.
 */
#pragma once
#include "puzzle/config/ZarnScoringConfig.h"
#include "puzzle/playfield/IGameEvents.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/playfield/TileObject.h"
#include <string>

namespace zarn {

// Writes down every event of a level, one line each, such as "Disposed BubbleColor1 3,4 Matched".
class EventLog : public IGameEvents {
public:
    // Refers to the live text, so a later event or Clear changes what the caller sees; copy it to
    // keep a state.
    const std::string& GetText() const { return m_text; }
    void Clear() { m_text.clear(); }
    // Something that is no event, in its place between them.
    void Note(std::string_view line) { m_text += std::string(line) + '\n'; }

    void Created(TileObject& t) override { Write("Created", t); }
    void Activated(TileObject& t) override { Write("Activated", t); }
    void DeActivated(TileObject& t) override { Write("DeActivated", t); }
    void Disposed(TileObject& t) override { Write("Disposed", t, engine::GetEnumeratorName(t.GetDisposeReason())); }
    void Damaged(TileObject& t) override { Write("Damaged", t, std::to_string(t.GetHealth())); }
    // The cell after the type is where the tile says it is when the event arrives; the way it took
    // follows as "from to to".
    void Relocated(TileObject&, TileObject& t, IntVec2 from, IntVec2 to) override { Write("Relocated", t, from.ToString() + " to " + to.ToString()); }
    void TurnStarted() override { m_text += "TurnStarted\n"; }
    void TurnEnded() override { m_text += "TurnEnded\n"; }
    void GameCompleted() override { m_text += "GameCompleted\n"; }
    void GameFailed() override { m_text += "GameFailed\n"; }
    void BubbleLaunched(TileObject& t, const ShotPath&, ShotLaunchReason reason) override
    {
        Write("BubbleLaunched", t, engine::GetEnumeratorName(reason));
    }
    // Only the number of items is written, not which ones, and it may be zero, as in
    // "BoosterLaunched 0 GrobShotKaldo".
    void BoosterLaunched(const std::vector<TileObject*>& items, ShotLaunchReason reason) override
    {
        m_text += "BoosterLaunched " + std::to_string(items.size()) + ' ' + std::string(engine::GetEnumeratorName(reason)) + '\n';
    }
    void BoosterPlaced(TileObject& t, ShotLaunchReason reason) override { Write("BoosterPlaced", t, engine::GetEnumeratorName(reason)); }
    void MoverMoved(TileObject& t, MoveType moveType) override { Write("MoverMoved", t, engine::GetEnumeratorName(moveType)); }
    void ComboAchieved(const Combo& combo) override { m_text += "ComboAchieved " + std::to_string(combo.scoreThreshold) + '\n'; }
    void Recolored(TileObject& t, TileObjectType toType) override { Write("Recolored", t, engine::GetEnumeratorName(toType)); }

private:
    // Without a detail the line ends right after the cell, with no space left behind: "Created
    // HeskMortar 1,0".
    void Write(std::string_view event, const TileObject& t, std::string_view more = {})
    {
        m_text += std::string(event) + ' ' + std::string(engine::GetEnumeratorName(t.GetTileObjectType())) + ' ' + t.GetTilePos().ToString();
        m_text += more.empty() ? "\n" : ' ' + std::string(more) + '\n';
    }

    std::string m_text;
};

}
