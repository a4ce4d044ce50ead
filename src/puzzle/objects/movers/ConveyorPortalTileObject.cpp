/*
 * End points and belt pieces of one conveyor share a group id, and Setup gives every end point the
 * list of both ends and the cells of the belt. On a move the controlling end point plans one step
 * for each object, drops the steps that are blocked and carries out the rest. Planning only reads
 * the grid; positions, events and grid cells change afterwards, in that order. A wheel on the belt
 * moves together with its ring, and if either is blocked nothing moves.
 */
#include "puzzle/objects/movers/ConveyorPortalTileObject.h"
#include "puzzle/objects/movers/RotatingWheelTileObject.h"
#include "puzzle/playfield/IGridView.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

namespace {

// One object's move. PlanSteps keeps at most one step per object.
struct Step {
    TileObject* t = nullptr;
    IntVec2 from;
    IntVec2 to;
    // The wheel on the belt that takes it along, also for the wheel itself. A wheel and its ring go together or not at all.
    RotatingWheelTileObject* wheel = nullptr;
};
using Steps = std::vector<Step>;

// Wheels keep what they carry, whether they stand beside the belt or ride on it. Locks stay.
bool IsCarriedBy(const MoverTileObject& conveyor, const TileObject& t)
{
    if (IsLockType(t.GetTileObjectType()))
        return false;
    // Free to ride are objects without a host, those hosted by this conveyor, and those whose host
    // is gone.
    return !t.GetHostMover() || t.GetHostMover() == &conveyor || t.GetHostMover()->IsDisposed();
}

void PlanStepsOfRing(RotatingWheelTileObject& wheel, IntVec2 to, const GameGrid& grid, Steps& steps)
{
    const std::vector<IntVec2> ring = wheel.GetTargetMovingPositions();
    const std::vector<IntVec2> newRing = wheel.FindRing(to);
    for (std::size_t i = 0; i < ring.size(); i++) {
        TileObject* t = grid.GetTileObjectAtPosition(ring[i]);
        if (!t || IsLockType(t->GetTileObjectType()))
            continue;
        // The ring shifts with the wheel and turns by one place as well: of six cells, what lay at
        // index 5 goes to index 0 of the new ring.
        const Step step{.t = t, .from = ring[i], .to = newRing[(i + 1) % newRing.size()], .wheel = &wheel};
        // It may lie on the belt as well.
        if (const auto planned = std::ranges::find(steps, t, &Step::t); planned != steps.end())
            *planned = step;
        else
            steps.push_back(step);
    }
}

// From the end of the belt to its start, so that everybody moves into a cell that was left before.
Steps PlanSteps(const ConveyorPortalTileObject& conveyor, const GameGrid& grid)
{
    const std::vector<IntVec2>& belt = conveyor.GetBelt();
    Steps steps;
    // Tests before it decrements, so the unsigned index does not wrap, and an empty belt yields no
    // steps.
    for (std::size_t i = belt.size(); i-- > 0;) {
        // The last cell leads back to the first: on a belt of 5, index 4 goes to 0.
        const IntVec2 next = belt[(i + 1) % belt.size()];
        TileObject* t = grid.GetTileObjectAtPosition(belt[i]);
        // Objects already planned with a ring are skipped here, while PlanStepsOfRing overwrites a
        // belt step planned earlier. The ring wins either way.
        if (!t || !IsCarriedBy(conveyor, *t) || std::ranges::find(steps, t, &Step::t) != steps.end())
            continue;
        auto* wheel = dynamic_cast<RotatingWheelTileObject*>(t);
        steps.push_back({.t = t, .from = belt[i], .to = next, .wheel = wheel});
        if (wheel)
            PlanStepsOfRing(*wheel, next, grid, steps);
    }
    return steps;
}

bool HasRoom(const Step& step, const Steps& steps, const GameGrid& grid)
{
    const TileObject* occupant = grid.GetTileObjectAtPosition(step.to);
    // An occupant with a step of its own counts as leaving, so a completely full belt can still
    // move.
    const bool isCellLeft = !occupant || occupant->IsDisposed() || std::ranges::find(steps, occupant, &Step::t) != steps.end();
    // When two steps lead to one cell, a wheel's step gives way only to that of another wheel, and
    // an ordinary one to any other.
    const bool isCellTaken
        = std::ranges::any_of(steps, [&step](const Step& other) { return other.t != step.t && other.to == step.to && (other.wheel || !step.wheel); });
    return isCellLeft && !isCellTaken;
}

// A wheel needs room for its whole ring, also where nothing lies on it.
bool FitsOnBoard(const Step& step, const GameGrid& grid)
{
    // Checked once per wheel, at the step of the wheel itself; all other steps pass.
    return step.t != step.wheel || std::ranges::all_of(step.wheel->FindRing(step.to), [&grid](IntVec2 pos) { return grid.IsValidLocation(pos); });
}

// Lets everything wait that would run into something that stays. False when a wheel is among it: then the conveyor has to stay.
bool MakeRoom(Steps& steps, const GameGrid& grid)
{
    if (!std::ranges::all_of(steps, [&grid](const Step& step) { return FitsOnBoard(step, grid); }))
        return false;
    const auto findBlocked = [&] { return std::ranges::find_if(steps, [&](const Step& step) { return !HasRoom(step, steps, grid); }); };
    // Starts over after each removal, because an object that stays can block the one behind it. If
    // the object in cell 3 has to wait, the one moving there from cell 2 is found next. Of two
    // ordinary objects that want the same cell, only the first found is removed, and the other may
    // then have room. The list shrinks each time, so this ends.
    for (auto blocked = findBlocked(); blocked != steps.end(); blocked = findBlocked()) {
        if (blocked->wheel)
            return false;
        steps.erase(blocked);
    }
    return true;
}

}

ConveyorPortalTileObject::ConveyorPortalTileObject(Type type, IntVec2 pos, int health, int variant, int groupId)
    : MoverTileObject(type, pos, health, variant)
{
    SetGroupId(groupId);
    // Belt pieces hang over the grid, so that other objects can lie in their cells; end points do
    // not.
    SetFloatingOverGrid(!IsConveyorPortalEndPoint());
}

void ConveyorPortalTileObject::Setup(Playfield& playfield)
{
    // Belt pieces keep empty lists, which OnDisposed relies on to tell them from end points.
    if (!IsConveyorPortalEndPoint())
        return;
    // The group has to be registered with all its pieces by now, and may hold nothing but conveyor
    // pieces: the cast to a reference throws on anything else.
    for (TileObject* t : playfield.GetGrid().FindTileObjectGroup(GetGroupId())->GetObjects()) {
        auto& piece = dynamic_cast<ConveyorPortalTileObject&>(*t);
        if (piece.IsConveyorPortalEndPoint())
            m_endPoints.push_back(&piece);
        else
            m_belt.push_back(piece.GetTilePos());
    }
    if (IsController())
        MoverTileObject::Setup(playfield);
}

void ConveyorPortalTileObject::SetupCollider(const GameGrid& grid)
{
    if (IsConveyorPortalEndPoint())
        MoverTileObject::SetupCollider(grid);
}

void ConveyorPortalTileObject::UpdateMoverTargets(Playfield& playfield)
{
    GameGrid& grid = playfield.GetGrid();
    // Both ends know the belt, so this keeps it to the one in control.
    if (!IsController() || !IsActive())
        return;
    Steps steps = PlanSteps(*this, grid);
    if (!MakeRoom(steps, grid))
        return;

    playfield.GetGridView().OnConveyorMoved();
    // All positions are set before anyone is told, so TellTurn and the events find every object at
    // its new place, while the grid cells are still the old ones.
    for (const Step& step : steps)
        step.t->SetTilePos(step.to);
    for (const Step& step : steps)
        if (step.t == step.wheel)
            step.wheel->TellTurn(playfield);
    for (const Step& step : steps) {
        playfield.GetEvents().Relocated(*this, *step.t, step.from, step.to);
        // Needs the old cell, since the object itself already reports the new one.
        grid.ApplyPositionChange(*step.t, step.from);
    }
    if (!GetBelt().empty() && grid.GetTileObjectAtPosition(GetBelt().front()))
        playfield.GetGridView().OnConveyorTeleported(*this);
}

ConveyorPortalTileObject* ConveyorPortalTileObject::GetPortalPair() const
{
    // A belt piece has no end points in its list and gets null.
    const auto other = std::ranges::find_if(m_endPoints, [this](const ConveyorPortalTileObject* endPoint) { return endPoint != this; });
    return other == m_endPoints.end() ? nullptr : *other;
}

int ConveyorPortalTileObject::GetLowestBeltPosition() const
{
    // Rows count downwards, so the lowest is the largest y: an end point in row 4 with a belt down
    // to row 9 gives 9. When inactive, only its own row counts.
    int lowest = GetTileY();
    if (IsActive())
        for (const IntVec2 pos : GetBelt())
            lowest = std::max(lowest, pos.y);
    return lowest;
}

void ConveyorPortalTileObject::OnDisposed(Playfield& playfield)
{
    MoverTileObject::OnDisposed(playfield);
    if (m_endPoints.empty())
        return;
    // Losing one end stops both.
    for (ConveyorPortalTileObject* endPoint : m_endPoints)
        endPoint->SetActive(playfield, false);
    // Only the floating belt pieces are disposed, so the other end stays on the board. Their own
    // OnDisposed stops at the empty list above and does not come back here.
    if (const TileObjectGroup* pieces = playfield.GetGrid().FindTileObjectGroup(GetGroupId()))
        for (TileObject* piece : pieces->GetObjects())
            if (piece->IsFloatingOverGrid())
                piece->Dispose(playfield, DisposeReasons::Disconnected);
}

}
