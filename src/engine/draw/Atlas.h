#pragma once
#include "engine/draw/Shelves.h"
#include <cstdint>
#include <memory>
#include <span>

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

// Textures shared by many pictures, so that many can be painted in one go. Large pictures get a texture of their own.
class Atlas {
public:
    // Pixels on one of the textures; x and y count from its upper left corner.
    struct Place {
        SDL_Texture* texture = nullptr;
        int x = 0;
        int y = 0;
        int width = 0;
        int height = 0;
    };

    Atlas(SDL_Renderer& renderer, bool premultiplied);
    ~Atlas();

    // Whether so many pixels find a place without more texture memory.
    std::optional<Place> Take(int width, int height);
    // The same on a new texture.
    Place TakeNew(int width, int height);
    // Memory that TakeNew would need.
    static std::size_t GetNewBytes(int width, int height);
    void Fill(const Place& place, std::span<const std::uint32_t> argb);
    void GiveBack(const Place& place);
    // Drops textures on which nothing lies any more.
    void DropEmpty();

    static int GetPageSize();
    std::size_t GetBytes() const { return m_bytes; }

private:
    struct Page {
        SDL_Texture* texture = nullptr;
        int width = 0;
        int height = 0;
        // None for a texture that belongs to one large picture.
        std::optional<Shelves> shelves;
        bool empty = false;
    };
    static bool IsLarge(int width, int height);
    Page& AddPage(int width, int height);

    SDL_Renderer& m_renderer;
    bool m_premultiplied;
    std::vector<Page> m_pages;
    std::size_t m_bytes = 0;
};

}
