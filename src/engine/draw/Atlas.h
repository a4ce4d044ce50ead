#pragma once
#include "engine/draw/Bitmap.h"
#include "engine/draw/Patchwork.h"
#include <cstddef>
#include <memory>

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

// A texture on which pictures lie. It may be replaced by a larger one; what lies on it then keeps its place.
struct AtlasPage {
    SDL_Texture* texture = nullptr;
    int width = 0;
    int height = 0;
    // None for a texture that belongs to one large picture.
    std::optional<Patchwork> patches{};
    // Letters come and go all the time. Among the others they would soon leave no room where one of those fits. Only on the first page.
    std::optional<Patchwork> letters{};
    bool isEmpty = false;
};

// Pixels on a page, counted from its upper left corner.
struct AtlasPlace {
    AtlasPage* page = nullptr;
    int x = 0;
    int y = 0;
};

// Textures shared by many pictures, so that many can be painted in one go: as a rule, a single one that grows. Large pictures get a
// texture of their own.
class Atlas {
public:
    Atlas(SDL_Renderer& renderer, bool premultiplied);
    Atlas(const Atlas&) = delete;
    Atlas& operator=(const Atlas&) = delete;
    ~Atlas();

    // None when there is no room left.
    std::optional<AtlasPlace> Take(int width, int height);
    std::optional<AtlasPlace> TakeForLetter(int width, int height);
    // Makes room, for more memory; but not for letters.
    void Extend();
    AtlasPlace TakeOwnTexture(int width, int height);
    // A texture made elsewhere, for one picture.
    AtlasPlace Adopt(SDL_Texture& texture);
    void Fill(const AtlasPlace& place, const Bitmap& bitmap);
    void GiveBack(const AtlasPlace& place);
    // Frees the textures that nothing needs any more, and tells how many bytes they took. Until then the last frame can still be painted again.
    std::size_t DropUnused();
    // Makes all textures anew, with nothing on them.
    void Restore();

    // How a texture is stretched, and mixed with what lies below it.
    static void Prepare(SDL_Texture& texture, bool premultiplied);
    static bool IsShareable(int width, int height);
    // Whether there is a shared texture that has its full size.
    bool IsFullyGrown() const;
    // What Extend takes.
    static std::size_t GetExtensionBytes();
    // Without what the next DropUnused frees.
    std::size_t GetBytes() const;

private:
    std::optional<AtlasPlace> TakeFrom(std::optional<Patchwork> AtlasPage::*patches, int width, int height);
    SDL_Texture& MakeTexture(int width, int height) const;
    void Grow(AtlasPage& page);

    SDL_Renderer& m_renderer;
    bool m_premultiplied;
    std::vector<std::unique_ptr<AtlasPage>> m_pages;
    std::vector<SDL_Texture*> m_replaced;
};

}
