#pragma once
#include <optional>
#include <vector>

namespace engine {

// Divides an area among small rectangles that come and go. What is free is cut in two until a rectangle fits, and the two become one
// again when both are free.
class Patchwork {
public:
    struct Place {
        int x = 0;
        int y = 0;
    };

    Patchwork(Place corner, int width, int height);
    // Adds so much room below all that is there.
    void Grow(int height);

    std::optional<Place> Take(int width, int height);
    void GiveBack(Place place);
    bool IsEmpty() const { return m_patches[m_root].IsFree(); }

private:
    static constexpr std::size_t NONE = ~std::size_t{0};
    enum class Cut { Upright, Level };

    struct Patch {
        int x = 0;
        int y = 0;
        int width = 0;
        int height = 0;
        std::size_t parent = NONE;
        // The left or upper part of a cut patch, and the rest.
        std::size_t first = NONE;
        std::size_t rest = NONE;
        bool isTaken = false;

        bool IsFree() const { return first == NONE && !isTaken; }
    };

    std::size_t Add(const Patch& patch);
    // Leaves the given size in the first part; nothing happens if that is all.
    std::size_t Divide(std::size_t patch, Cut cut, int size);

    std::vector<Patch> m_patches;
    // Indices that can be used again.
    std::vector<std::size_t> m_unused;
    std::size_t m_root = 0;
};

}
