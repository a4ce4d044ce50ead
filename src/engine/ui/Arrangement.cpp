/*
 * Computes sizes and positions for things in a row, a column or a grid. Measure tells how much
 * room the items need, and Place writes a rectangle into each of them. For a grid both ask GetCell
 * and GetColumns, so they agree as long as they get the same width. As y points upwards, columns
 * and the lines of a grid begin at room.max.y and go down.
 */
#include "engine/ui/Arrangement.h"
#include <algorithm>

namespace engine {

Vec2 GetShare(Alignment alignment)
{
    // Relies on the order of the enum: the remainder is the column from the left, the quotient the
    // line from the top. Right is 5, which gives x = 2 / 2 = 1 and y = 1 - 1 / 2 = 0.5.
    const int index = static_cast<int>(alignment);
    return {static_cast<float>(index % 3) / 2, 1 - static_cast<float>(index / 3) / 2};
}

Vec2 Arrangement::GetCell(std::span<const Item> items) const
{
    Vec2 largest;
    for (const Item& item : items)
        largest = {std::max(largest.x, item.size.x), std::max(largest.y, item.size.y)};
    return {cell.x > 0 ? cell.x : largest.x, cell.y > 0 ? cell.y : largest.y};
}

int Arrangement::GetColumns(std::size_t count, float cellWidth, float width) const
{
    const int most = std::max(1, static_cast<int>(count));
    if (columns > 0)
        return std::min(columns, most);
    // A hair more room, so that rounding never costs the last column.
    const float fitting = (width - GetPaddingSize().x + spacing.x + 0.01F) / std::max(cellWidth + spacing.x, 0.01F);
    // Some n columns have only n - 1 gaps, hence the one spacing added above. A width of 320
    // without padding, cells of 100 and a spacing of 10 give 330.01 / 110, so three columns if
    // there are that many items. The lower bound of 1 keeps the callers from dividing by zero.
    return static_cast<int>(std::clamp(fitting, 1.0F, static_cast<float>(most)));
}

Vec2 Arrangement::Measure(std::span<const Item> items, float width) const
{
    if (items.empty())
        return GetPaddingSize();
    if (direction == LayoutDirection::Grid) {
        const Vec2 size = GetCell(items);
        const int across = GetColumns(items.size(), size.x, width);
        // Rounds up: 7 items in 3 columns give (7 + 2) / 3 = 3 lines.
        const int down = (static_cast<int>(items.size()) + across - 1) / across;
        return GetPaddingSize()
            + Vec2{size.x * static_cast<float>(across) + spacing.x * static_cast<float>(across - 1),
                size.y * static_cast<float>(down) + spacing.y * static_cast<float>(down - 1)};
    }
    Vec2 sum;
    Vec2 largest;
    for (const Item& item : items) {
        sum += item.size;
        largest = {std::max(largest.x, item.size.x), std::max(largest.y, item.size.y)};
    }
    // The size is unsigned and would wrap around for no items; the return above rules that out.
    const float gaps = static_cast<float>(items.size() - 1);
    return GetPaddingSize()
        + (direction == LayoutDirection::Row ? Vec2{sum.x + gaps * spacing.x, largest.y} : Vec2{largest.x, sum.y + gaps * spacing.y});
}

void Arrangement::Place(std::span<Item> items, const Rect& room) const
{
    const Rect inner{{room.min.x + padding.left, room.min.y + padding.bottom}, {room.max.x - padding.right, room.max.y - padding.top}};
    if (items.empty())
        return;
    if (direction == LayoutDirection::Grid)
        PlaceGrid(items, inner);
    else
        PlaceLine(items, inner);
}

void Arrangement::PlaceLine(std::span<Item> items, const Rect& room) const
{
    const bool row = direction == LayoutDirection::Row;
    const Vec2 share = GetShare(alignment);
    const Vec2 size = room.GetSize();
    float used = (row ? spacing.x : spacing.y) * static_cast<float>(items.size() - 1);
    float growing = 0;
    for (const Item& item : items) {
        used += row ? item.size.x : item.size.y;
        growing += item.grow;
    }
    const float left = (row ? size.x : size.y) - used;
    // Items grow but do not shrink. If 60 units are left for items that grow by 1 and 2, a share
    // is 20, and they get 20 and 40 more.
    const float perShare = growing > 0 ? std::max(left, 0.0F) / growing : 0;
    // Growing items use up what is left, so there is nothing to align. Otherwise a column turns
    // its share round, because it is filled from the top. Where the items need too much, this is
    // negative, and centered ones stick out equally at both ends.
    const float before = growing > 0 && left > 0 ? 0 : left * (row ? share.x : 1 - share.y);

    float next = row ? room.min.x + before : room.max.y - before;
    for (Item& item : items) {
        Vec2 own = item.size + (row ? Vec2{item.grow * perShare, 0} : Vec2{0, item.grow * perShare});
        if (stretch)
            (row ? own.y : own.x) = row ? size.y : size.x;
        const Vec2 corner = row ? Vec2{next, room.min.y + (size.y - own.y) * share.y} : Vec2{room.min.x + (size.x - own.x) * share.x, next - own.y};
        item.place = {corner, corner + own};
        next += row ? own.x + spacing.x : -own.y - spacing.y;
    }
}

void Arrangement::PlaceGrid(std::span<Item> items, const Rect& room) const
{
    const Vec2 share = GetShare(alignment);
    const Vec2 size = GetCell(items);
    // GetColumns takes the padding off, but this room has already lost it, so it is added again.
    const std::size_t across = static_cast<std::size_t>(GetColumns(items.size(), size.x, room.GetSize().x + GetPaddingSize().x));
    const float down = static_cast<float>((items.size() + across - 1) / across);
    const float height = size.y * down + spacing.y * (down - 1);
    float top = room.max.y - (room.GetSize().y - height) * (1 - share.y);
    for (std::size_t first = 0; first < items.size(); first += across) {
        // Each line is aligned by itself, so that a last line of two stands in the middle below three.
        const float count = static_cast<float>(std::min(across, items.size() - first));
        const float width = size.x * count + spacing.x * (count - 1);
        float left = room.min.x + (room.GetSize().x - width) * share.x;
        for (Item& item : items.subspan(first, static_cast<std::size_t>(count))) {
            item.place = {{left, top - size.y}, {left + size.x, top}};
            left += size.x + spacing.x;
        }
        top -= size.y + spacing.y;
    }
}

}
