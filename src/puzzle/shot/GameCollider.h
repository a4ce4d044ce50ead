#pragma once
#include "engine/core/Geometry.h"
#include <span>
#include <vector>

namespace zarn {

class GameCollider;
class TileObject;

// Where a flying bubble first touches something.
struct CollisionHit {
    // Of the surface, towards the bubble.
    engine::Vec2 normal;
    // The bubble's centre at that moment.
    engine::Vec2 hitPos;
    // The point that both share.
    engine::Vec2 contactPos;
    // From where the bubble started to hitPos.
    float distance = 0;
    TileObject* tileObjectHit = nullptr;
    const GameCollider* collidee = nullptr;
};

enum class ColliderType { Circle, Segment, EdgeOfScreen };

// A shape that flying bubbles can touch. It belongs to a tile object, or, without a host, to the play area itself.
class GameCollider {
public:
    GameCollider(ColliderType type, TileObject* host)
        : m_type(type)
        , m_host(host)
    {
    }
    GameCollider(const GameCollider&) = delete;
    GameCollider& operator=(const GameCollider&) = delete;
    virtual ~GameCollider() = default;

    ColliderType GetType() const { return m_type; }
    TileObject* GetHost() const { return m_host; }
    // A disposed host's colliders take part in nothing.
    bool IsAlive() const;

    // A bubble with that radius flies straight from start towards end. What lies beyond the end is found too. Fills the hit only
    // when there is one.
    virtual bool Collide(engine::Vec2 start, engine::Vec2 end, float radius, CollisionHit& hit) const = 0;
    virtual engine::Rect GetBoundingBox() const = 0;

private:
    ColliderType m_type;
    TileObject* m_host;
};

class CircleCollider : public GameCollider {
public:
    CircleCollider(TileObject* host, float radius, engine::Vec2 position)
        : GameCollider(ColliderType::Circle, host)
        , m_radius(radius)
        , m_position(position)
    {
    }

    void SetPosition(engine::Vec2 position) { m_position = position; }
    engine::Vec2 GetPosition() const { return m_position; }
    float GetRadius() const { return m_radius; }

    bool Collide(engine::Vec2 start, engine::Vec2 end, float radius, CollisionHit& hit) const override;
    engine::Rect GetBoundingBox() const override;
    // Whether the line enters the circle between its two ends. A line that starts inside does not enter it.
    bool IsEnteredBy(engine::Vec2 start, engine::Vec2 end) const;

private:
    float m_radius;
    engine::Vec2 m_position;
};

// Straight walls. Each stops only what comes against its normal.
class SegmentCollider : public GameCollider {
public:
    struct Segment {
        engine::Vec2 start;
        engine::Vec2 end;
        engine::Vec2 normal;
    };

    struct Style {
        // Added to the radius of the bubble.
        float width = 0;
        // The ends of each wall are hit like small circles.
        bool hasCircularEnds = false;
        // Each wall begins where the one before it ends, and the last leads back to the first. A bubble in a corner goes straight back.
        bool isJoined = false;
    };

    SegmentCollider(TileObject* host, const Style& style)
        : SegmentCollider(ColliderType::Segment, host, style)
    {
    }

    void AddSegment(engine::Vec2 start, engine::Vec2 end, engine::Vec2 normal) { m_segments.push_back({start, end, normal}); }
    // Walls that run clockwise look inwards.
    void AddSegment(engine::Vec2 start, engine::Vec2 end);
    // A wall that stops what comes from either side.
    void AddBand(engine::Vec2 start, engine::Vec2 end);
    void Clear() { m_segments.clear(); }
    std::span<const Segment> GetSegments() const { return m_segments; }

    bool Collide(engine::Vec2 start, engine::Vec2 end, float radius, CollisionHit& hit) const override;
    engine::Rect GetBoundingBox() const override;

protected:
    SegmentCollider(ColliderType type, TileObject* host, const Style& style)
        : GameCollider(type, host)
        , m_style(style)
    {
    }

private:
    std::vector<Segment> m_segments;
    Style m_style;
};

// The four sides of the play area.
class EdgeOfScreenCollider : public SegmentCollider {
public:
    EdgeOfScreenCollider()
        : SegmentCollider(ColliderType::EdgeOfScreen, nullptr, {.isJoined = true})
    {
    }
};

}
