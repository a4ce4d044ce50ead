#pragma once
#include "engine/draw/Bitmap.h"
#include "engine/draw/Shelves.h"
#include <cstddef>

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

// Pixels on a texture, counted from its upper left corner.
struct AtlasPlace {
    SDL_Texture* texture = nullptr;
    int textureWidth = 0;
    int textureHeight = 0;
    int x = 0;
    int y = 0;
};

// Textures shared by many pictures, so that many can be painted in one go. Large pictures get a texture of their own.
class Atlas {
public:
    Atlas(SDL_Renderer& renderer, bool premultiplied);
    Atlas(const Atlas&) = delete;
    Atlas& operator=(const Atlas&) = delete;
    ~Atlas();

    // None when the textures that are there have no room left.
    std::optional<AtlasPlace> Take(int width, int height);
    void AddPage();
    AtlasPlace TakeOwnTexture(int width, int height);
    // A texture made elsewhere, for one picture.
    AtlasPlace Adopt(SDL_Texture& texture);
    void Fill(const AtlasPlace& place, const Bitmap& bitmap);
    void GiveBack(const AtlasPlace& place);
    // Frees the textures on which nothing lies any more.
    void DropEmpty();

    static bool FitsOnPage(int width, int height);
    static std::size_t GetPageBytes();
    // Without what the next DropEmpty frees.
    std::size_t GetBytes() const;

private:
    struct Page {
        SDL_Texture* texture = nullptr;
        int width = 0;
        int height = 0;
        // None for a texture that belongs to one large picture.
        std::optional<Shelves> shelves{};
        bool isEmpty = false;
    };

    SDL_Renderer& m_renderer;
    bool m_premultiplied;
    std::vector<Page> m_pages;
};

}
