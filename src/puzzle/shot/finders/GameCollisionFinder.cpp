/*
 * Translates a collider's hit into the contact that the resolvers read: the kind of collider tells
 * bounces from the rest, and the object's type tells the rest apart.
 */
#include "puzzle/shot/finders/GameCollisionFinder.h"
#include "puzzle/playfield/GameCollider.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

namespace {

PathEvent GetEvent(TileObjectType met)
{
    if (IsPortalType(met))
        return PathEvent::EnterPortal;
    if (met == TileObjectType::FloatingCollectible || met == TileObjectType::SoapBubble)
        return PathEvent::CollectItem;
    return PathEvent::Hit;
}

}

ShotCollisionContact GameCollisionFinder::GetContact(const CollisionHit& hit)
{
    ShotCollisionContact contact{.hitPosition = hit.hitPos, .normal = hit.normal, .contactPos = hit.contactPos, .collider = hit.collidee};
    contact.wasBounce = hit.collidee->GetType() != ColliderType::Circle;
    // For a wire tileObjectCollidedWith stays null, which is how resolvers tell bands and beams
    // from things hit directly.
    const bool isWire = contact.wasBounce && hit.tileObjectHit && IsWireType(hit.tileObjectHit->GetTileObjectType());
    (isWire ? contact.tileObjectIndirectlyAffected : contact.tileObjectCollidedWith) = hit.tileObjectHit;
    // A circle has to carry a tile object, since its type is read unchecked; other colliders may
    // come without one.
    contact.pathEvent = contact.wasBounce ? PathEvent::Bounce : GetEvent(hit.tileObjectHit->GetTileObjectType());
    return contact;
}

}
