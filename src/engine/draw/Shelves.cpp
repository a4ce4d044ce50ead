#include "engine/draw/Shelves.h"
#include <algorithm>

namespace engine {

namespace {

// Heights are rounded up, so that pictures of almost the same height can take each other's places later.
constexpr int STEP = 8;

}

Shelves::Shelves(int width, int height)
    : m_shelves{{0, height, {{0, width, false}}}}
{
}

std::size_t Shelves::Shelf::FindFree(int width) const
{
    return static_cast<std::size_t>(std::ranges::find_if(boxes, [&](const Box& box) { return !box.taken && box.width >= width; }) - boxes.begin());
}

std::optional<Shelves::Place> Shelves::Take(int width, int height)
{
    const int wanted = (height + STEP - 1) / STEP * STEP;
    // The lowest shelf that fits wastes least; an empty one can be cut to measure, but only when no other is close.
    Shelf* best = nullptr;
    const auto waste = [&](const Shelf& shelf) { return shelf.IsEmpty() ? wanted / 2 : shelf.height - height; };
    for (Shelf& shelf : m_shelves)
        if (shelf.height >= height && shelf.FindFree(width) < shelf.boxes.size() && (!best || waste(shelf) < waste(*best)))
            best = &shelf;
    if (!best)
        return std::nullopt;
    if (best->IsEmpty() && best->height > wanted) {
        const Shelf rest{best->y + wanted, best->height - wanted, best->boxes};
        best->height = wanted;
        best = &*std::prev(m_shelves.insert(m_shelves.begin() + (best - m_shelves.data()) + 1, rest));
    }
    const std::size_t index = best->FindFree(width);
    const Box box = best->boxes[index];
    best->boxes[index] = {box.x, width, true};
    if (box.width > width)
        best->boxes.insert(best->boxes.begin() + static_cast<std::ptrdiff_t>(index) + 1, {box.x + width, box.width - width, false});
    return Place{box.x, best->y};
}

void Shelves::GiveBack(Place place)
{
    const auto shelf = std::ranges::find(m_shelves, place.y, &Shelf::y);
    std::vector<Box>& boxes = shelf->boxes;
    auto box = std::ranges::find(boxes, place.x, &Box::x);
    box->taken = false;
    if (const auto next = box + 1; next != boxes.end() && !next->taken) {
        box->width += next->width;
        boxes.erase(next);
    }
    if (box != boxes.begin() && !(box - 1)->taken) {
        (box - 1)->width += box->width;
        boxes.erase(box);
    }
    if (!shelf->IsEmpty())
        return;
    // Empty neighbours become one shelf again, from which any height can be cut.
    if (const auto above = shelf + 1; above != m_shelves.end() && above->IsEmpty()) {
        shelf->height += above->height;
        m_shelves.erase(above);
    }
    if (shelf != m_shelves.begin() && (shelf - 1)->IsEmpty()) {
        (shelf - 1)->height += shelf->height;
        m_shelves.erase(shelf);
    }
}

}
