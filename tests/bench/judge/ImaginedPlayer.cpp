#include "tests/bench/judge/ImaginedPlayer.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/playfield/TileObjectSet.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "tests/bench/judge/HeadlessLevel.h"
#include <algorithm>

namespace zarn {

namespace {

// People look from one side to the other, in steps that miss no bubble in sight. In degrees.
constexpr float WIDEST_ANGLE = 72;
constexpr float ANGLE_STEP = 3;
// The chance to notice a shot that flies straight, and one that bounces on its way.
constexpr float NOTICES_STRAIGHT = 0.4F;
constexpr float NOTICES_BOUNCE = 0.12F;
// How far an estimate may be wrong, as a share of what the shot is worth.
constexpr float MISJUDGES = 0.4F;
// At most, in degrees; mostly much less.
constexpr float AIMS_OFF = 1.7F;
// Whoever finds no shot so many times in a row has nothing to shoot at.
constexpr int TRIES = 12;

// How many plain bubbles people would leave for a thing: what the level asks for, what helps, and what only other levels ask for.
constexpr float GOAL = 9;
constexpr float MORE_MOVES = 5;
constexpr float CHARGE = 3;
constexpr float OTHER_GOAL = 2;
// The lowest rows are in the way, and the lower they hang, the more so.
constexpr int LOW_ROWS = 6;
constexpr float LOWER_ROW = 0.15F;

}

ImaginedPlayer::ImaginedPlayer(HeadlessLevel& level, int seed)
    : m_level(level)
    , m_random(static_cast<std::uint64_t>(seed))
{
}

bool ImaginedPlayer::Play()
{
    const ZarnGameLogic& logic = m_level.GetLogic();
    while (logic.IsIdle()) {
        if (m_level.IsEmpty())
            return false;
        m_level.CallGrob();
        if (logic.IsIdle() && !Shoot())
            return false;
    }
    return true;
}

bool ImaginedPlayer::Shoot()
{
    for (int i = 0; i < TRIES; i++) {
        // Whoever notices nothing shoots anywhere.
        const Idea idea = FindBestShot().value_or(Idea{.shot = m_level.GetShots().front(), .angle = m_random.Range(-WIDEST_ANGLE, WIDEST_ANGLE)});
        const float off = m_random.Range(-AIMS_OFF, AIMS_OFF) * m_random.Fraction();
        if (!m_level.Aim(idea.shot, idea.angle + off).IsValid())
            continue;
        m_level.Shoot(idea.shot);
        return true;
    }
    return false;
}

std::optional<ImaginedPlayer::Idea> ImaginedPlayer::FindBestShot()
{
    std::optional<Idea> best;
    for (const TileObjectType shot : m_level.GetShots()) {
        m_cells.clear();
        for (float angle = -WIDEST_ANGLE; angle <= WIDEST_ANGLE; angle += ANGLE_STEP)
            if (const std::optional<Idea> idea = LookAt(shot, angle); idea && (!best || idea->worth > best->worth))
                best = idea;
    }
    return best;
}

std::optional<ImaginedPlayer::Idea> ImaginedPlayer::LookAt(TileObjectType shot, float angle)
{
    const ShotPathResultCollection& aimed = m_level.Aim(shot, angle);
    if (!aimed.IsValid())
        return std::nullopt;
    const ShotPath& path = aimed.GetResults().front().path;
    // A friend's shot acts on its way, too, and so does one that ends nowhere.
    const IntVec2 cell = path.GetHitHex();
    const bool isKnown = !IsTirloBooster(shot) && cell != GridUtils::InvalidPos && std::ranges::find(m_cells, cell) != m_cells.end();
    m_cells.push_back(cell);
    if (isKnown || !Notices(path))
        return std::nullopt;
    return Idea{.shot = shot, .angle = angle, .worth = GetWorth(shot, path) * m_random.Range(1 - MISJUDGES, 1 + MISJUDGES)};
}

bool ImaginedPlayer::Notices(const ShotPath& path)
{
    const bool bounces = std::ranges::any_of(path.GetPathPoints(),
        [](const PathPoint& point) { return point.pathEvent == PathEvent::Bounce || point.pathEvent == PathEvent::SideBounce; });
    return m_random.Chance(bounces ? NOTICES_BOUNCE : NOTICES_STRAIGHT);
}

// Of all that the shot meets, touches or pops. Nobody foresees what falls afterwards.
float ImaginedPlayer::GetWorth(TileObjectType shot, const ShotPath& path) const
{
    float worth = 0;
    for (const PathPoint& point : path.GetPathPoints())
        if (point.collisionObject
            && (point.pathEvent == PathEvent::CollectItem || point.pathEvent == PathEvent::DealDamagePassing
                || point.pathEvent == PathEvent::FlyOver))
            worth += GetWorth(*point.collisionObject);
    ZarnGameLogic& logic = m_level.GetLogic();
    const int damage = logic.GetCharacters().left.boosterConfig.DamagePerShot;
    for (const TileObject* t : logic.GetMatchLogic().PreviewObjectsToRemove(path.GetHitHex(), shot, damage))
        worth += GetWorth(*t);
    return worth;
}

float ImaginedPlayer::GetWorth(const TileObject& t) const
{
    const LevelObjectiveType goal = m_level.GetLogic().GetCurrentLevel().levelObjectiveType;
    const auto getWorthFor = [goal](LevelObjectiveType own) { return goal == own || goal == LevelObjectiveType::OpenAllLocks ? GOAL : OTHER_GOAL; };
    const TileObjectType type = t.GetTileObjectType();
    float worth = 1;
    if (type == TileObjectType::Goal)
        worth = GOAL;
    else if (IsEnemyType(type))
        worth = getWorthFor(LevelObjectiveType::DefeatEnemies);
    else if (type == TileObjectType::FloatingCollectible)
        worth = getWorthFor(LevelObjectiveType::CollectAllCollectibles);
    else if (type == TileObjectType::TurnBonus)
        worth = MORE_MOVES;
    else if (type == TileObjectType::BoosterChargerA || type == TileObjectType::BoosterChargerB)
        worth = CHARGE;
    return worth + LOWER_ROW * static_cast<float>(std::max(LOW_ROWS - (m_level.GetBottomRow() - t.GetTileY()), 0));
}

}
