/*
 * Picks a logic and a line style for the bubble type and writes the paths of an aim into m_output.
 * CalculateShot sets the kind, turns away aims beyond the limit, lays the straight path, lets the
 * assistant replace it and then adds the side paths of a triple shot along the final direction.
 * The assistant calls back into DetermineShot for the angles it tries, and depends on the kind and
 * type that ChooseKind has set. The finders, resolvers and logics live together in ShotLogics and
 * refer to one another, so that object stays in one place on the heap.
 */
#include "puzzle/shot/ZarnShotPathCalculator.h"
#include "puzzle/config/EngineConfig.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/shot/ShotLogic.h"
#include "puzzle/shot/finders/ContinuousCollisionFinder.h"
#include "puzzle/shot/finders/RegularCollisionFinder.h"
#include "puzzle/shot/resolvers/BounceResolver.h"
#include "puzzle/shot/resolvers/CollectResolver.h"
#include "puzzle/shot/resolvers/DealDamageToExtraBounces.h"
#include "puzzle/shot/resolvers/HitResolver.h"
#include "puzzle/shot/resolvers/PassThroughContactResolver.h"
#include "puzzle/shot/resolvers/PortalResolver.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace zarn {

using engine::Vec2;

namespace {

// In degrees, a little less than it is, so that an aim exactly at a limit is within it.
float GetAngleFromUp(Vec2 direction)
{
    constexpr float TOLERANCE = 0.001F;
    // Left and right give the same value, so one limit serves both sides: (1, 0) and (-1, 0) both
    // come out at 89.999.
    return std::acos(std::clamp(direction.y, -1.0F, 1.0F)) * 180 / std::numbers::pi_v<float> - TOLERANCE;
}

}

// How a type of bubble is shot.
struct ZarnShotPathCalculator::ShotKind {
    TileObjectType bubbleType;
    // Belongs to ShotLogics, and several kinds may share it.
    ShotLogic& logic;
    LineStyle style;
    // This flag and the next are what CheckMultiple and UseExplosionPattern answer with.
    bool actsAlongTheWay = false;
    bool explodesAtTheEnd = false;
};

// The ways to fly, put together from shared parts.
struct ZarnShotPathCalculator::ShotLogics {
    // The last thing that it hits stops it.
    static constexpr int PirraExtraBounceCount = GetExtraBounceCount(TileObjectType::BoosterShot6) - 1;

    ShotLogics(const EngineConfig& config, Playfield& playfield)
        : grid(playfield.GetGrid())
        , collision(playfield.GetCollision())
        , borumWidth(config.borumShotExtraWidth)
    {
    }

    // How far, or through how much, a piercing shot goes.
    void SetPenetration(int penetration)
    {
        // One setting is used in two ways: a 3 is a distance of 3 after a hit for dris and umbek,
        // but an amount of 3 for borum. The finder of borum gets the same number as its resolver,
        // so that both change together.
        drisPassThrough.SetDistanceAfterHit(static_cast<float>(penetration));
        umbekPassThrough.SetDistanceAfterHit(static_cast<float>(penetration));
        borumPassThrough.SetAmount(penetration);
        borumFinder.SetHitCountAfterWhichToTreatCollectiblesAsHits(penetration);
    }

    // Members are initialized in the order in which they stand, and later ones use earlier ones:
    // grid gives the radius, collision and radius go into the finders, finders and resolvers into
    // the logics, and the kinds refer to those. A member moved above what it needs would be built
    // from something not yet set.
    const GameGrid& grid;
    GameCollision& collision;
    const float borumWidth;
    const float radius = grid.GetHexColliderSphereCastSize();

    // A resolver can serve several logics, as bounce does for regular, pirra and dris. Shots are
    // calculated one after the other, and BeginShot tells the resolver when the next one starts.
    HitResolver hit;
    BounceResolver bounce{collision};
    BounceOnlyFromScreenEdgesResolver bounceOnlyFromScreenEdges{collision};
    PortalResolver::Portals reportedPortals;
    PortalResolver portal{grid, collision, reportedPortals};
    // The finder of borum gets the extra width once, this resolver twice; both follow the same
    // setting.
    PortalResolver borumPortal{grid, collision, reportedPortals, 2 * borumWidth};
    CollectResolver collect;
    DealDamageToExtraBounces dealDamageToExtraBounces{PirraExtraBounceCount};
    PassThroughContactsByDistanceResolver drisPassThrough{PathEvent::DealDamagePassing, PathEvent::DealDamagePassing};
    PassThroughContactsByDistanceResolver umbekPassThrough{PathEvent::FlyOver, PathEvent::FlyOver};
    PassThroughContactsByHitAmountResolver borumPassThrough{PathEvent::DealDamagePassing, PathEvent::SnapRubberWire};

    RegularCollisionFinder regularFinder{collision, radius};
    // Gets the same count as dealDamageToExtraBounces, so that the finder and the resolver work
    // with one number.
    RegularCollisionFinder pirraFinder{collision, radius, PirraExtraBounceCount};
    ContinuousCollisionFinder drisFinder{collision, radius, {}};
    // A finder that treats bouncy elements as hits is paired below with bounceOnlyFromScreenEdges
    // in place of bounce. Change both together.
    ContinuousCollisionFinder umbekFinder{collision, radius, {.treatBouncyElementsAsHits = true}};
    ContinuousCollisionFinder borumFinder{collision, radius, {.treatBouncyElementsAsHits = true, .extraCollisionWidth = borumWidth}};

    // The order in the braces is the order of asking. For the continuous logics it also decides
    // who is left out: once a resolver has handled a contact and the shot has turned or lost its
    // force, those behind it are not asked.
    RegularShotLogic regular{regularFinder, {&hit, &bounce, &portal, &collect}};
    RegularShotLogic pirra{pirraFinder, {&hit, &dealDamageToExtraBounces, &bounce, &portal, &collect}};
    ContinuousCollisionShotLogic dris{drisFinder, {&drisPassThrough, &bounce, &portal, &collect}};
    ContinuousCollisionShotLogic umbek{umbekFinder, {&umbekPassThrough, &bounceOnlyFromScreenEdges, &portal, &collect}};
    ContinuousCollisionShotLogic borum{borumFinder, {&borumPassThrough, &bounceOnlyFromScreenEdges, &borumPortal, &collect}};

    // The first one serves all types that are not listed.
    const ShotKind kinds[9] = {
        {.bubbleType = TileObjectType::Empty, .logic = regular, .style = LineStyle::Normal},
        {.bubbleType = TileObjectType::RainbowBubble, .logic = regular, .style = LineStyle::Rainbow},
        {.bubbleType = TileObjectType::BoosterShot1, .logic = regular, .style = LineStyle::Normal, .explodesAtTheEnd = true},
        {.bubbleType = TileObjectType::BoosterShot2, .logic = dris, .style = LineStyle::DrisBooster, .actsAlongTheWay = true},
        {.bubbleType = TileObjectType::BoosterShot3,
            .logic = umbek,
            .style = LineStyle::UmbekBooster,
            .actsAlongTheWay = true,
            .explodesAtTheEnd = true},
        {.bubbleType = TileObjectType::BoosterShot4, .logic = regular, .style = LineStyle::Normal, .explodesAtTheEnd = true},
        {.bubbleType = TileObjectType::BoosterShot5, .logic = regular, .style = LineStyle::TriskaMain, .explodesAtTheEnd = true},
        {.bubbleType = TileObjectType::BoosterShot6,
            .logic = pirra,
            .style = LineStyle::PirraBooster,
            .actsAlongTheWay = true,
            .explodesAtTheEnd = true},
        {.bubbleType = TileObjectType::BoosterShot7, .logic = borum, .style = LineStyle::BorumBooster, .actsAlongTheWay = true},
    };
};

// The kind points into m_logics, which therefore has to be declared before it. Starting with the
// first kind lets CheckMultiple and UseExplosionPattern answer, with false, before any shot was
// calculated.
ZarnShotPathCalculator::ZarnShotPathCalculator(const EngineConfig& config, Playfield& playfield)
    : m_config(config)
    , m_playfield(playfield)
    , m_logics(std::make_unique<ShotLogics>(config, playfield))
    , m_kind(&m_logics->kinds[0])
    , m_shotPathAssistant(*this, playfield)
{
}

// Stands here because unique_ptr needs the complete ShotLogics to delete it, and the header only
// declares that type.
ZarnShotPathCalculator::~ZarnShotPathCalculator() = default;

void ZarnShotPathCalculator::SetShotSource(Vec2 shotSource)
{
    m_shotSource = shotSource;
    // The angles in the cache were found from the old place and lead elsewhere from the new one.
    m_shotPathAssistant.ClearCache();
}

void ZarnShotPathCalculator::SetClipWindow(const engine::Rect& clipWindow) { m_playfield.GetCollision().SetClipRect(clipWindow); }

void ZarnShotPathCalculator::CalculateShot(TileObjectType bubbleType, Vec2 cursorPosition)
{
    ChooseKind(bubbleType);
    // Done before the limit is checked, so that an aim out of reach leaves an empty output and not
    // the paths of the last one.
    m_output.Reset();
    const bool isTriple = IsTripleShot(bubbleType);
    // The side shots lean further out than the middle one. With a limit of 70 and a spread of 10
    // the middle may go to 60, which keeps the outer side shot at 70.
    const float maxAngle = isTriple ? m_config.maxTripleShotAngle - m_config.tripleShotSpreadAngle : m_config.maxShotAngle;
    Vec2 direction = (cursorPosition - m_shotSource).GetNormalized();
    if (GetAngleFromUp(direction) > maxAngle)
        return;

    const ShotPath& path = DetermineShot(direction);
    // May turn the direction and put another path into the output in place of the straight one.
    if (m_isAssistanceEnabled)
        m_latestAssistanceResult = m_shotPathAssistant.DetermineAssistedShot(path, bubbleType, cursorPosition, maxAngle, direction);

    // Added last, as each DetermineShot empties the output and would drop them, and because they
    // spread around the corrected direction. They fly by the logic of the main bubble, though with
    // a type and style of their own.
    if (isTriple)
        for (const float angle : {-m_config.tripleShotSpreadAngle, m_config.tripleShotSpreadAngle})
            AddPath(GetSecondaryType(bubbleType), LineStyle::TriskaSide, GameMath::Rotate(direction, angle));
}

void ZarnShotPathCalculator::ChooseKind(TileObjectType bubbleType)
{
    const auto kind = std::ranges::find(m_logics->kinds, bubbleType, &ShotKind::bubbleType);
    m_kind = kind == std::end(m_logics->kinds) ? &m_logics->kinds[0] : kind;
    m_bubbleType = bubbleType;
    // Set anew for each calculation, so a changed booster value counts from the next aim on.
    m_logics->SetPenetration(m_playfield.GetBoosterShotValues().booster1PenetrationDistance);
}

const ShotPath& ZarnShotPathCalculator::DetermineShot(Vec2 direction)
{
    // The output then holds just this path, so front() is the new one. The returned reference
    // points into the output and is good until the next call.
    m_output.Reset();
    AddPath(m_bubbleType, m_kind->style, direction);
    return m_output.GetResults().front().path;
}

void ZarnShotPathCalculator::AddPath(TileObjectType bubbleType, LineStyle style, Vec2 direction)
{
    // Exactly upwards it would touch two neighbors at the same moment, deal with one of them and fly through the other.
    constexpr float LEAST_TILT = 0.0001F;
    // Slight tilts to the left are turned to the right as well: -0.00005 becomes 0.0001. The
    // vector gets a little longer by this, which does no harm because the logic normalizes it.
    if (std::abs(direction.x) < LEAST_TILT)
        direction.x = LEAST_TILT;
    m_kind->logic.CalculateShot(bubbleType, m_shotSource, direction, m_output.AttachNext(bubbleType, style).path);
}

bool ZarnShotPathCalculator::CheckMultiple() const { return m_kind->actsAlongTheWay; }

bool ZarnShotPathCalculator::UseExplosionPattern() const { return m_kind->explodesAtTheEnd; }

bool ZarnShotPathCalculator::AllowTapShotFiring() const
{
    // With the assistance switched off, the result of the last assisted aim may be an old one and
    // is not asked.
    return !m_isAssistanceEnabled || m_latestAssistanceResult != AssistanceResult::NoPathFoundToTarget;
}

bool ZarnShotPathCalculator::LastPathWasAssisted() const
{
    return m_isAssistanceEnabled && m_latestAssistanceResult == AssistanceResult::AssistanceWasUsed;
}

}
