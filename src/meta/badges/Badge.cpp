#include "meta/badges/Badge.h"
#include "engine/core/RecordCode.h"
#include "foundation/definitions/IconMappingGroup.h"
#include "puzzle/tiles/TileObject.h"
#include "puzzle/tiles/TileTypeEncoder.h"
#include <algorithm>
#include <stdexcept>

namespace zarn {

void FromJson(const engine::json::value& from, StoredTileType& to, const engine::JsonPlace& place)
{
    if (from.is_string())
        return engine::ReadValue(from, to.type, place);
    int code = 0;
    engine::ReadValue(from, code, place);
    try {
        to.type = TileTypeEncoder::Decode(code);
    } catch (const std::invalid_argument& error) {
        place.Fail(error.what());
    }
}

engine::json::value ToJson(const StoredTileType& from) { return engine::WriteValue(from.type); }

BadgeLevel Badge::GetBadgeLevel(int index) const
{
    return index >= 0 && index < GetMaxLevel() ? badgeLevels[static_cast<std::size_t>(index)] : BadgeLevel();
}

engine::ImageName Badge::GetIcon(const IconMappingGroup* icons) const
{
    return m_icon.IsEmpty() && icons ? icons->GetIcon(iconId) : m_icon;
}

void Badge::SetIcon(engine::ImageName picture)
{
    m_icon = picture;
    iconId = picture.GetText();
}

bool SimpleDisposeBadge::IsAcceptedTarget(TileObjectType target) const
{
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
    return std::ranges::find(pathEvents, point.pathEvent) != pathEvents.end()
        && IsAcceptedCollision(point.collisionObject ? point.collisionObject : point.indirectCollisionObject);
}

}
