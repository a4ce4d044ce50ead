#pragma once
#include "engine/draw/Picture.h"
#include <span>

namespace engine {

enum class LayoutDirection { Row, Column, Grid };
BOOST_DESCRIBE_ENUM(LayoutDirection, Row, Column, Grid)

enum class Alignment { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
BOOST_DESCRIBE_ENUM(Alignment, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)

// 0 to 1 from the lower left corner.
Vec2 GetShare(Alignment alignment);

// How a row, a column or a grid places things of given sizes.
struct Arrangement {
    LayoutDirection direction = LayoutDirection::Row;
    Margins padding{};
    Vec2 spacing{};
    Alignment alignment = Alignment::Center;
    // All things are as high as the row, or as wide as the column.
    bool stretch = false;
    // A grid's cells are equal: without a size they are as large as the largest thing. Zero columns: as many as fit.
    Vec2 cell{};
    int columns = 0;

    struct Item {
        Vec2 size{};
        // Its share of the room that a row or column has left over.
        float grow = 0;
        Rect place{};
    };

    // The room that the items need; a grid wraps where the width ends.
    Vec2 Measure(std::span<const Item> items, float width) const;
    void Place(std::span<Item> items, const Rect& room) const;

private:
    Vec2 GetPaddingSize() const { return {padding.left + padding.right, padding.top + padding.bottom}; }
    Vec2 GetCell(std::span<const Item> items) const;
    int GetColumns(std::size_t count, float cellWidth, float width) const;
    void PlaceLine(std::span<Item> items, const Rect& room) const;
    void PlaceGrid(std::span<Item> items, const Rect& room) const;
};
BOOST_DESCRIBE_STRUCT(Arrangement, (), (direction, padding, spacing, alignment, stretch, cell, columns))

}
