#pragma once
#include <optional>
#include <vector>

namespace engine {

// Divides an area among small rectangles that come and go: shelves of different heights, with boxes side by side.
class Shelves {
public:
    struct Place {
        int x = 0;
        int y = 0;
    };

    Shelves(int width, int height);

    std::optional<Place> Take(int width, int height);
    void GiveBack(Place place);
    bool IsEmpty() const { return m_shelves.size() == 1 && m_shelves.front().IsEmpty(); }

private:
    struct Box {
        int x = 0;
        int width = 0;
        bool taken = false;
    };
    struct Shelf {
        int y = 0;
        int height = 0;
        std::vector<Box> boxes;

        bool IsEmpty() const { return boxes.size() == 1 && !boxes.front().taken; }
        std::size_t FindFree(int width) const;
    };

    std::vector<Shelf> m_shelves;
};

}
