#pragma once
#include "engine/core/Geometry.h"
#include <limits>
#include <vector>

namespace zarn {

class GameCollider;
class GameCollision;
class TileObject;
struct DebugVisualization;

// Where a flying bubble first touches something.
struct CollisionHit {
    // Of the surface, towards the bubble.
    engine::Vec2 normal = {};
    // The bubble's center at that moment.
    engine::Vec2 hitPos = {};
    // The point that both share.
    engine::Vec2 contactPos = {};
    // From where the bubble started to hitPos.
    float distance = 0;
    TileObject* tileObjectHit = nullptr;
    const GameCollider* collidee = nullptr;
    // Of several hits at the same distance, the lowest counts.
    int order = 0;

    bool IsBefore(const CollisionHit& o) const { return distance != o.distance ? distance < o.distance : order < o.order; }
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
    // How far from the middle of its box it can be touched by a bubble without size.
    virtual float GetReach() const { return GetBoundingBox().GetSize().GetLength() / 2; }
    // With a width, drawn where the center of a bubble with that radius is stopped.
    virtual void DebugDraw(DebugVisualization& drawing, engine::Vec2 offset, const engine::Color& color, float width) const = 0;

protected:
    // To be called with every change of the shape.
    void OnChanged();

private:
    friend class GameCollision;

    ColliderType m_type;
    TileObject* m_host;
    // The layer that wants to know of changes.
    GameCollision* m_collision = nullptr;
};

class CircleCollider : public GameCollider {
public:
    CircleCollider(TileObject* host, float radius, engine::Vec2 position)
        : GameCollider(ColliderType::Circle, host)
        , m_radius(radius)
        , m_position(position)
    {
    }

    void SetPosition(engine::Vec2 position);

    bool Collide(engine::Vec2 start, engine::Vec2 end, float radius, CollisionHit& hit) const override;
    engine::Rect GetBoundingBox() const override;
    float GetReach() const override { return m_radius; }
    void DebugDraw(DebugVisualization& drawing, engine::Vec2 offset, const engine::Color& color, float width) const override;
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
    };

    SegmentCollider(TileObject* host, const Style& style)
        : GameCollider(ColliderType::Segment, host)
        , m_style(style)
    {
    }

    // Walls that run clockwise look inwards.
    void AddSegment(engine::Vec2 start, engine::Vec2 end);
    // A wall that stops what comes from either side.
    void AddBand(engine::Vec2 start, engine::Vec2 end);
    void Clear();

    bool Collide(engine::Vec2 start, engine::Vec2 end, float radius, CollisionHit& hit) const override;
    engine::Rect GetBoundingBox() const override;
    float GetReach() const override { return GameCollider::GetReach() + m_style.width; }
    void DebugDraw(DebugVisualization& drawing, engine::Vec2 offset, const engine::Color& color, float width) const override;

private:
    // How far from a wall the center of a bubble is stopped. A line without width gets to the wall itself.
    float GetGap(float radius) const { return radius > 0 ? m_style.width + radius : 0; }

    std::vector<Segment> m_segments;
    Style m_style;
};

// The four sides of the play area, seen from within. They have no end: wherever a bubble comes from, it does not get past them. Only
// from below it flies in.
class EdgeOfScreenCollider : public GameCollider {
public:
    EdgeOfScreenCollider()
        : GameCollider(ColliderType::EdgeOfScreen, nullptr)
    {
    }

    void SetArea(const engine::Rect& area) { m_area = area; }

    // Only what lies before the end. In a corner the bubble goes straight back.
    bool Collide(engine::Vec2 start, engine::Vec2 end, float radius, CollisionHit& hit) const override;
    engine::Rect GetBoundingBox() const override { return m_area; }
    void DebugDraw(DebugVisualization& drawing, engine::Vec2 offset, const engine::Color& color, float width) const override;

private:
    static constexpr float NO_SIDE = std::numeric_limits<float>::infinity();

    engine::Rect m_area{{-NO_SIDE, -NO_SIDE}, {NO_SIDE, NO_SIDE}};
};

}
