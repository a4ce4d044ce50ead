/*
 * Finds an aim that brings the shot to the touched cell by trying angles and testing the resulting
 * paths. DetermineAssistedShot tests the straight path first, then searches for the touched cell
 * or, when something solid is in it, for the free cells beside it. A search is spread over calls:
 * each call makes up to 49 tries per cell, and the angle or the number of failures stays in
 * m_cache. Each try overwrites the calculator's output, so before returning the output is set to
 * the found path or back to the straight one.
 */
#include "puzzle/shot/ZarnShotPathAssistant.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/shot/ZarnShotPathCalculator.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace zarn {

using engine::Vec2;

namespace {

// Paths tried in one search, and searches for one target.
constexpr int MAX_ITERATIONS_PER_FRAME_CYCLE = 50;
constexpr int MAX_ITERATIONS_CYCLES = 10;

constexpr float ToRadians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

// Left (-1, 0) gives 0, up (0, 1) gives half of pi, right (1, 0) gives pi. Up and down are not
// told apart, so GetDirection gives the same vector back only if it has length one and does not
// point below the horizontal. The clamp keeps a rounded 1.0000001 from turning into NaN.
float GetAngle(Vec2 direction) { return std::acos(std::clamp(-direction.x, -1.0F, 1.0F)); }

Vec2 GetDirection(float angle) { return {-std::cos(angle), std::sin(angle)}; }

// Each new search begins a little beside the ones before, so that its angles fall between theirs. In steps of a search.
float GetShift(int failures)
{
    if (failures == 0)
        return 0;
    // After one failure the counter is -2 and the shift -0.1, after three it is -4 and the shift
    // -0.2. Even numbers of failures shift to the other side.
    const int counter = -failures - 1;
    const int half = GameMath::RoundToInt(static_cast<float>(counter) / 2);
    return static_cast<float>(counter % 2 == 0 ? half : -half) / 10;
}

}

ZarnShotPathAssistant::ZarnShotPathAssistant(ZarnShotPathCalculator& pathCalculator, Playfield& playfield)
    : m_hostPathCalculator(pathCalculator)
    , m_playfield(playfield)
    , m_cursorRadius(playfield.GetGrid().GetHexColliderSize() / 2)
{
}

void ZarnShotPathAssistant::ClearCache() { m_cache = {}; }

AssistanceResult ZarnShotPathAssistant::DetermineAssistedShot(
    const ShotPath& path, TileObjectType bubbleType, Vec2 cursorPosition, float maxShotAngle, Vec2& shotDirection)
{
    // An angle found for another bubble or another state of the collision may lead elsewhere, so
    // either change empties the cache before it is read.
    const int revision = m_playfield.GetCollision().GetRevision();
    if (bubbleType != m_bubbleType || revision != m_collisionRevision)
        ClearCache();
    m_bubbleType = bubbleType;
    m_collisionRevision = revision;
    // The tests and searches below read m_aim, so it is filled first. A maxShotAngle of 80 gives
    // angles from 10 to 170 degrees, kept in radians.
    m_aim = {.cursorPosition = cursorPosition,
        .angle = GetAngle(shotDirection),
        .minAngle = ToRadians(90 - maxShotAngle),
        .maxAngle = ToRadians(90 + maxShotAngle)};

    const IntVec2 touched = GridUtils::CoordToHex(cursorPosition);
    const bool fliesThrough = IsFlyThroughOrJumpOverTirloBooster(bubbleType);
    if (TouchesTarget(path, touched, fliesThrough ? TouchMode::FlyPathTouches : TouchMode::Any)) {
        // The path lies in the calculator's output and is lost with the first try of a search, so
        // it is read before that. try_emplace keeps the first angle known for a cell; later aims
        // that end there do not replace it.
        if (const IntVec2 hitHex = path.GetHitHex(); hitHex != GridUtils::InvalidPos)
            m_cache.manuallyFoundHitAngles.try_emplace(hitHex, m_aim.angle);
        return AssistanceResult::NoNeedForAssistance;
    }

    std::optional<float> angle;
    const TileObject* occupant = m_playfield.GetGrid().GetTileObjectAtPosition(touched);
    if (!occupant || IsShootThroughType(occupant->GetTileObjectType()) || fliesThrough)
        angle = FindPathToTarget(touched, false);
    else
        for (const IntVec2 cell : FindCellsBeside(touched))
            if (angle = FindPathToTarget(cell, true); angle)
                break;

    if (!angle) {
        // The tries have left another path in the output; this puts back the one of the unchanged
        // aim.
        m_hostPathCalculator.DetermineShot(shotDirection);
        return AssistanceResult::NoPathFoundToTarget;
    }
    shotDirection = GetDirection(*angle);
    return AssistanceResult::AssistanceWasUsed;
}

std::vector<IntVec2> ZarnShotPathAssistant::FindCellsBeside(IntVec2 touched) const
{
    const GameGrid& grid = m_playfield.GetGrid();
    std::vector<IntVec2> cells = grid.GetClosestTilePositionsUnoccupiedByBlockingTiles(touched);
    std::erase_if(cells, [&grid](IntVec2 cell) { return !grid.IsValidLocation(cell); });
    // The order decides the result, as the caller stops at the first cell for which an angle is
    // found.
    std::ranges::sort(cells, {}, [this](IntVec2 cell) { return (GridUtils::HexToCoord(cell) - m_aim.cursorPosition).GetSquaredLength(); });
    return cells;
}

std::optional<float> ZarnShotPathAssistant::FindPathToTarget(IntVec2 target, bool pathShouldEndAtTarget)
{
    Search& search = (pathShouldEndAtTarget ? m_cache.assistedHits : m_cache.assistedPassThroughs)[target];
    // After a failed search, an angle that was found elsewhere in the meantime is taken without
    // another test: its path ended in this cell, which both kinds of search accept. This stands
    // before the limit on failures, so it also helps a cell that has been given up.
    if (!search.angle && search.failures > 0)
        search.angle = GetAngleFromOtherSearches(target, pathShouldEndAtTarget);
    if (search.angle) {
        // Knowing the angle is not enough, as the output holds whatever was tried last.
        m_hostPathCalculator.DetermineShot(GetDirection(*search.angle));
        return search.angle;
    }
    // No more tries for this cell until the cache is cleared.
    if (search.failures == MAX_ITERATIONS_CYCLES)
        return std::nullopt;
    search.angle = TryAngles(target, pathShouldEndAtTarget, search.failures);
    if (!search.angle) {
        search.failures++;
        return std::nullopt;
    }
    // Whoever aims at the thing beside keeps the way that was found for it.
    std::optional<float>& hitAngle = m_cache.assistedHits[target].angle;
    // The output still holds the path just found. A search that accepts a mere fly-over adds its
    // angle to the hits only if that path also ended in this cell.
    if (!hitAngle && m_hostPathCalculator.GetOutput().GetResults().front().path.GetHitHex() == target)
        hitAngle = search.angle;
    return search.angle;
}

std::optional<float> ZarnShotPathAssistant::TryAngles(IntVec2 target, bool pathShouldEndAtTarget, int failures)
{
    const TouchMode touchMode = pathShouldEndAtTarget ? TouchMode::DirectHitToTarget : TouchMode::DirectHitOrFlyPathTouch;
    const auto reaches = [&](float angle) { return TouchesTarget(m_hostPathCalculator.DetermineShot(GetDirection(angle)), target, touchMode); };

    // From the straight aim on to both sides, in turns; the last try is left for what other searches know.
    const float start = m_aim.angle + GetShift(failures) * (m_aim.maxAngle - m_aim.minAngle) / MAX_ITERATIONS_PER_FRAME_CYCLE;
    if (reaches(start))
        return start;
    // With limits of 10 and 170 degrees and a start at 90, a step is 3.2 degrees and the tries are
    // 86.8, 93.2, 83.6, 96.4 and so on. The last, i = 48, is 24 steps out at 13.2, so the limits
    // themselves are not tried. Steps are a share of the way to their limit, and are therefore
    // smaller on the side where the limit is nearer.
    for (int i = 2; i < MAX_ITERATIONS_PER_FRAME_CYCLE - 1; i++) {
        const float limit = i % 2 == 0 ? m_aim.minAngle : m_aim.maxAngle;
        const float angle = start + (limit - start) * 2 / MAX_ITERATIONS_PER_FRAME_CYCLE * static_cast<float>(i / 2);
        if (reaches(angle))
            return angle;
    }
    // Tested like the others, which also puts its path into the output.
    const std::optional<float> known = GetAngleFromOtherSearches(target, pathShouldEndAtTarget);
    return known && reaches(*known) ? known : std::nullopt;
}

std::optional<float> ZarnShotPathAssistant::GetAngleFromOtherSearches(IntVec2 target, bool pathShouldEndAtTarget) const
{
    const auto manual = m_cache.manuallyFoundHitAngles.find(target);
    if (manual != m_cache.manuallyFoundHitAngles.end())
        return manual->second;
    const auto assisted = m_cache.assistedHits.find(target);
    // A path that ends in the cell also serves a search that may merely fly over it. The entry can
    // be there without an angle, when its own search has failed so far.
    if (!pathShouldEndAtTarget && assisted != m_cache.assistedHits.end())
        return assisted->second.angle;
    return std::nullopt;
}

bool ZarnShotPathAssistant::TouchesTarget(const ShotPath& path, IntVec2 target, TouchMode touchMode) const
{
    const IntVec2 hitHex = path.GetHitHex();
    // A bubble that ends nowhere is beside no cell, not even the first one.
    if (hitHex != GridUtils::InvalidPos) {
        if (HasAny(touchMode, TouchMode::DirectHitToTarget) && hitHex == target)
            return true;
        if (HasAny(touchMode, TouchMode::DirectHitToNeighbour) && GridUtils::PositionsAreNeighbours(hitHex, target))
            return true;
    }
    return HasAny(touchMode, TouchMode::FlyPathTouches) && FliesOverCursor(path);
}

bool ZarnShotPathAssistant::FliesOverCursor(const ShotPath& path) const
{
    // The measure is a circle around the touched point, not the touched cell, so the same path can
    // pass or fail as the cursor moves within one cell.
    const CircleCollider cursor(nullptr, m_cursorRadius, m_aim.cursorPosition);
    Vec2 previous = path.GetPathPoints().front().coord;
    for (const PathPoint& point : path.GetPathPoints()) {
        // A shot counts as flying straight on from where it entered a portal.
        if (point.pathEvent == PathEvent::ExitPortal)
            continue;
        if (cursor.IsEnteredBy(previous, point.coord))
            return true;
        previous = point.coord;
    }
    return false;
}

}
