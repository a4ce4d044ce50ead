/*
 * Turns a drawn board into one that can be shot at with a single call. The constructor builds the
 * board with the catapult's cell left free, finds that cell in the text, and gives the calculator
 * its window and source before the colliders are set up.
 */
#pragma once
#include "puzzle/grid/GameMath.h"
#include "puzzle/shot/ZarnShotPathCalculator.h"
#include "tests/puzzle/GridPicture.h"

namespace zarn {

// Portals, gates and bands; each character is a group of its own.
inline const GridLegend SHOT_LEGEND = {
    {'(', {.type = TileObjectType::PortalColor1, .groupId = 1}},
    {')', {.type = TileObjectType::PortalColor2, .groupId = 2}},
    {'|', {.type = TileObjectType::LaserGateColor1, .groupId = 3}},
    {'%', {.type = TileObjectType::WoodRubberWire, .groupId = 4}},
    {'&', {.type = TileObjectType::WoodRubberWire, .groupId = 5}},
};

// A level in which "^" marks the catapult.
class ShotPicture : public GridPicture {
public:
    explicit ShotPicture(std::string_view picture)
        : GridPicture(WithoutCatapult(picture), SHOT_LEGEND)
    {
        // The picture must contain a "^", since the cell is worked out from its position in the
        // text.
        const auto catapult = static_cast<int>(picture.find('^'));
        // A row of w cells takes 2w - 1 characters and a line break. With 7 cells that is 14, so
        // position 62 is column 6 of row 4, which is cell 3,4.
        const int rowLength = 2 * grid.GetWidth();
        source = GridUtils::HexToCoord({catapult % rowLength / 2, catapult / rowLength});
        calculator.SetClipWindow(GetPlayArea(grid));
        calculator.SetShotSource(source);
        calculator.SetAssistanceEnabled(false);
        playfield.GetCollision().SetupColliders(grid);
    }

    // In degrees from straight up to the right.
    void Shoot(TileObjectType bubble, float angle) { calculator.CalculateShot(bubble, source + GameMath::Rotate({0, 5}, -angle)); }

    // Refers to members of the base class, which is built before it and destroyed after it.
    ZarnShotPathCalculator calculator{config, playfield};
    engine::Vec2 source;

private:
    static std::string WithoutCatapult(std::string_view picture)
    {
        std::string text(picture);
        std::ranges::replace(text, '^', '.');
        return text;
    }
};

}
