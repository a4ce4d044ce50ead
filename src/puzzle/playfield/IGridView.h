#pragma once
#include "engine/core/Geometry.h"

namespace zarn {

class ConveyorPortalTileObject;
class TileObject;

struct RowRange {
    int first = 0;
    int last = -1;
};

// All that the rules need of the screen. Without a screen HeadlessGridView answers.
class IGridView {
public:
    virtual ~IGridView() = default;

    // The rows on the screen, from the top. Blasts reach as far as the player sees.
    virtual RowRange GetVisibleRows() const = 0;
    // From the grid's own world to the screen's.
    virtual engine::Vec2 GetGlobalSpaceOffset() const = 0;
    // Whether the player has met the object yet: far above the screen there are no views.
    virtual bool IsShown(const TileObject& t) const = 0;

    // Portals work only when all of their color can be seen.
    virtual void ActivateOrDeactivatePortalsWhereNeeded() = 0;
    // The level is won: the rows above the screen are shown as they end.
    virtual void CreateAllLines() = 0;
    virtual void OnHammered(TileObject& t) = 0;
    // A collectible leaves with the rows that it hung over.
    virtual void OnCollectibleDropped(TileObject& t) = 0;
    virtual void OnConveyorMoved() = 0;
    // Something lies where the conveyor comes out of its portal.
    virtual void OnConveyorTeleported(ConveyorPortalTileObject& conveyor) = 0;
    // The turn that a charged booster brings is not shown as a move.
    virtual void OnTirloBoosterLoaded() = 0;
};

}
