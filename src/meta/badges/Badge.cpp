/*
 * Looks up a badge's levels and picture, and decides whether a disposed tile or a point of a
 * shot's path counts towards it. Both kinds of Accepts join a check of what happened with a search
 * through a list of tile types.
 */
#include "meta/badges/Badge.h"
#include "foundation/definitions/IconMappingGroup.h"
#include "puzzle/playfield/TileObject.h"
#include <algorithm>

namespace zarn {

BadgeLevel Badge::GetBadgeLevel(int index) const
{
    return index >= 0 && index < GetMaxLevel() ? badgeLevels[static_cast<std::size_t>(index)] : BadgeLevel();
}

engine::ImageName Badge::GetIcon(const IconMappingGroup* icons) const { return m_icon.IsEmpty() && icons ? icons->GetIcon(iconId) : m_icon; }

void Badge::SetIcon(engine::ImageName picture)
{
    m_icon = picture;
    // The identifier follows the picture, since it is the described field while the picture itself
    // is not.
    iconId = picture.GetText();
}

bool SimpleDisposeBadge::IsAcceptedTarget(TileObjectType target) const
{
    // An empty list accepts no tile, unlike the list of collisions below.
    return std::ranges::find(disposeTargets, target, &StoredTileType::type) != disposeTargets.end();
}

bool SimpleDisposeBadge::Accepts(TileObjectType target, DisposeReasons reason) const
{
    return HasAll(acceptedDisposeMethods, reason) && IsAcceptedTarget(target);
}

bool AimLineEventBadge::IsAcceptedCollision(const TileObject* tileObject) const
{
    return collisionTargets.empty()
        || (tileObject && std::ranges::find(collisionTargets, tileObject->GetTileObjectType(), &StoredTileType::type) != collisionTargets.end());
}

bool AimLineEventBadge::Accepts(const PathPoint& point) const
{
    // The indirect object counts only when the shot met none directly. There may be neither, which
    // an empty target list still accepts.
    return std::ranges::find(pathEvents, point.pathEvent) != pathEvents.end()
        && IsAcceptedCollision(point.collisionObject ? point.collisionObject : point.indirectCollisionObject);
}

}
