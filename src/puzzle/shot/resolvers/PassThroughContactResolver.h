#pragma once
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/shot/resolvers/ICollisionContactResolver.h"
#include <optional>

namespace zarn {

class GameCollider;

// The shot flies through what it hits, as far as its force reaches. Everything is passed once.
class PassThroughContactResolver : public ICollisionContactResolver {
public:
    // What happens to things in the way, and to the bands and beams between them.
    PassThroughContactResolver(PathEvent directHit, PathEvent indirectHit)
        : m_hitResultPathEvent(directHit)
        , m_inDirectHitResultPathEvent(indirectHit)
    {
    }

    void BeginShot() override;
    bool ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path) override;

protected:
    // How far the shot can fly on from the contact, or none when its force does not reach so far.
    virtual std::optional<float> ProcessPassThroughStep(const ShotCollisionContact& contact, const ShotLineSegment& lineSegment) = 0;
    bool HasPassedAnything() const { return !m_passed.empty(); }
    // Without bands and beams.
    int GetHitCount() const { return m_hitCount; }

private:
    PathEvent m_hitResultPathEvent;
    PathEvent m_inDirectHitResultPathEvent;
    std::vector<const GameCollider*> m_passed;
    int m_hitCount = 0;
};

// Its force lasts for a distance, counted from the first hit.
class PassThroughContactsByDistanceResolver : public PassThroughContactResolver {
public:
    using PassThroughContactResolver::PassThroughContactResolver;

    void SetDistanceAfterHit(float distance) { m_distanceAfterHit = distance; }

protected:
    std::optional<float> ProcessPassThroughStep(const ShotCollisionContact& contact, const ShotLineSegment& lineSegment) override;

private:
    float m_distanceAfterHit = 0;
};

// Its force lasts for a number of things; the last one stops it. Bands and beams cost nothing.
class PassThroughContactsByHitAmountResolver : public PassThroughContactResolver {
public:
    using PassThroughContactResolver::PassThroughContactResolver;

    void SetAmount(int amount) { m_amount = amount; }

protected:
    std::optional<float> ProcessPassThroughStep(const ShotCollisionContact& contact, const ShotLineSegment& lineSegment) override;

private:
    int m_amount = 1;
};

}
