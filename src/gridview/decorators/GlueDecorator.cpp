/*
 * Lays a piece of glue on each suitable neighbor when the bubble spawns, and keeps neighbor and
 * piece together in a list. A neighbor that is destroyed takes its own entry out; the end of the
 * bubble clears the whole list.
 */
#include "gridview/decorators/GlueDecorator.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <numbers>

using namespace engine;

namespace zarn {

static const ComponentType<GlueDecorator> TYPE;

namespace {

bool CanBeGlued(TileObjectType type) { return type != TileObjectType::Goal && type != TileObjectType::FloatingCollectible && !IsEnemyType(type); }

}

void GlueDecorator::Inject(Container& container) { container.Get(m_templates); }

void GlueDecorator::OnParentSpawned(TileObjectView& view)
{
    for (const Ref<TileObjectView>& neighbor : view.GetNeighbours()) {
        if (!neighbor || !CanBeGlued(neighbor->GetTileObject()->GetTileObjectType()))
            continue;
        SceneObject& piece = m_templates->Create(m_glueTemplate, neighbor->GetObject());
        // Its upper side meets this bubble, however the neighbor itself is turned.
        const Vec2 way = GetObject().GetWorldPosition() - neighbor->GetObject().GetWorldPosition();
        // Seen from the neighbor, a bubble at (0, 1) gives 90 - 90 = 0 degrees, and one at (1, 0)
        // gives 0 - 90 = -90. The neighbor's own turn is taken off because the piece hangs under
        // it: at 30 degrees, the second case becomes -120.
        piece.SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> - 90 - neighbor->GetObject().GetRotation());
        m_glueDecorations.push_back({.neighbor = neighbor, .object = &piece});
    }
}

void GlueDecorator::OnNeighbourDestroyed(TileObjectView& neighbor)
{
    std::erase_if(m_glueDecorations, [&neighbor](const Piece& piece) {
        if (piece.neighbor.Get() != &neighbor)
            return false;
        // The piece may already be gone, but its entry is dropped all the same.
        if (piece.object)
            piece.object->Destroy();
        return true;
    });
}

std::vector<SceneObject*> GlueDecorator::GetGlueDecorations() const
{
    std::vector<SceneObject*> objects;
    for (const Piece& piece : m_glueDecorations)
        if (piece.object)
            objects.push_back(piece.object.Get());
    return objects;
}

void GlueDecorator::RemoveAll()
{
    for (const Piece& piece : m_glueDecorations)
        if (piece.object)
            piece.object->Destroy();
    // More than one event can lead here for the same bubble; the emptied list makes the later
    // calls do nothing.
    m_glueDecorations.clear();
}

}
