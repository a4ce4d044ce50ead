/*
 * Hands out rectangles on large SDL textures that many pictures or letters share, and whole
 * textures for what does not fit. A page can hold a Patchwork for letters and one for pictures, or
 * neither when a single picture owns it. Take only looks for room; when it finds none, Extend
 * makes some for another try. An AtlasPlace points to the page and not to its texture, so Grow and
 * Restore can exchange the texture under places already given out.
 */
#include "engine/draw/Atlas.h"
#include <SDL_render.h>
#include <algorithm>
#include <stdexcept>
#include <string>

namespace engine {

namespace {

constexpr int PAGE_WIDTH = 2048;
// The first page, whose uppermost part belongs to letters.
constexpr int FIRST_HEIGHT = 2560;
// Letters get the rows 0 to 1535, and pictures the 1024 rows from 1536 to 2559.
constexpr int LETTERS_HEIGHT = 1536;
// Others begin with this height, and all grow by it.
constexpr int PAGE_STEP = 1024;
constexpr int MOST_PAGE_HEIGHT = 3584;

// Four bytes a pixel. Widening before the product keeps large sizes from overflowing an int.
std::size_t CountBytes(int width, int height) { return static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4; }

}

Atlas::Atlas(SDL_Renderer& renderer, bool premultiplied)
    : m_renderer(renderer)
    , m_premultiplied(premultiplied)
{
    AtlasPage& first = *TakeOwnTexture(PAGE_WIDTH, FIRST_HEIGHT).page;
    first.letters.emplace(Patchwork::Place{}, PAGE_WIDTH, LETTERS_HEIGHT);
    first.patches.emplace(Patchwork::Place{0, LETTERS_HEIGHT}, PAGE_WIDTH, FIRST_HEIGHT - LETTERS_HEIGHT);
}

Atlas::~Atlas()
{
    for (const auto& page : m_pages)
        SDL_DestroyTexture(page->texture);
    for (SDL_Texture* texture : m_replaced)
        SDL_DestroyTexture(texture);
}

// Extend adds PAGE_STEP rows, so a higher picture might find no room even afterwards; it needs
// TakeOwnTexture.
bool Atlas::IsShareable(int width, int height) { return width <= PAGE_WIDTH && height <= PAGE_STEP; }
std::size_t Atlas::GetExtensionBytes() { return CountBytes(PAGE_WIDTH, PAGE_STEP); }

bool Atlas::IsFullyGrown() const
{
    return std::ranges::any_of(m_pages, [](const auto& page) { return page->patches && page->height >= MOST_PAGE_HEIGHT; });
}

std::size_t Atlas::GetBytes() const
{
    // Empty pages and replaced textures are left out, though they hold memory until DropUnused.
    std::size_t bytes = 0;
    for (const auto& page : m_pages)
        if (!page->isEmpty)
            bytes += CountBytes(page->width, page->height);
    return bytes;
}

std::optional<AtlasPlace> Atlas::Take(int width, int height) { return TakeFrom(&AtlasPage::patches, width, height); }
std::optional<AtlasPlace> Atlas::TakeForLetter(int width, int height) { return TakeFrom(&AtlasPage::letters, width, height); }

std::optional<AtlasPlace> Atlas::TakeFrom(std::optional<Patchwork> AtlasPage::*patches, int width, int height)
{
    for (const auto& page : m_pages) {
        std::optional<Patchwork>& part = (*page).*patches;
        if (!part)
            continue;
        if (const auto place = part->Take(width, height)) {
            page->isEmpty = false;
            return AtlasPlace{page.get(), place->x, place->y};
        }
    }
    return std::nullopt;
}

void Atlas::Extend()
{
    // Growing goes before a new page: the first page goes from 2560 to 3584 rows and then grows no
    // more.
    for (const auto& page : m_pages)
        if (page->patches && page->height < MOST_PAGE_HEIGHT)
            return Grow(*page);
    TakeOwnTexture(PAGE_WIDTH, PAGE_STEP).page->patches.emplace(Patchwork::Place{}, PAGE_WIDTH, PAGE_STEP);
}

void Atlas::Grow(AtlasPage& page)
{
    SDL_Texture& larger = MakeTexture(page.width, page.height + PAGE_STEP);
    const SDL_Rect same{0, 0, page.width, page.height};
    SDL_Texture* target = SDL_GetRenderTarget(&m_renderer);
    SDL_SetRenderTarget(&m_renderer, &larger);
    // Without blending, the copy brings over color and alpha as they are. Blended, it would mix
    // with the new texture's undefined content.
    SDL_SetTextureBlendMode(page.texture, SDL_BLENDMODE_NONE);
    SDL_RenderCopy(&m_renderer, page.texture, nullptr, &same);
    SDL_SetRenderTarget(&m_renderer, target);
    m_replaced.push_back(page.texture);
    page.texture = &larger;
    page.height += PAGE_STEP;
    page.patches->Grow(PAGE_STEP);
}

AtlasPlace Atlas::TakeOwnTexture(int width, int height) { return Adopt(MakeTexture(width, height)); }

SDL_Texture& Atlas::MakeTexture(int width, int height) const
{
    // As a target, it can be filled from another texture.
    SDL_Texture* texture = SDL_CreateTexture(&m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
    if (!texture)
        throw std::runtime_error("no texture of " + std::to_string(width) + " x " + std::to_string(height) + ": " + SDL_GetError());
    Prepare(*texture, m_premultiplied);
    return *texture;
}

void Atlas::Prepare(SDL_Texture& texture, bool premultiplied)
{
    SDL_SetTextureScaleMode(&texture, SDL_ScaleModeLinear);
    // With premultiplied colors the source is added as it is. SDL_BLENDMODE_BLEND would multiply
    // by alpha again: white at half alpha, stored as 128, would add only 64.
    const SDL_BlendMode laidOn = SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
        SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    SDL_SetTextureBlendMode(&texture, premultiplied ? laidOn : SDL_BLENDMODE_BLEND);
}

AtlasPlace Atlas::Adopt(SDL_Texture& texture)
{
    Prepare(texture, m_premultiplied);
    // Held by pointer, so that its address, which places keep, does not change when further pages
    // join.
    auto page = std::make_unique<AtlasPage>(AtlasPage{&texture});
    SDL_QueryTexture(&texture, nullptr, nullptr, &page->width, &page->height);
    return {m_pages.emplace_back(std::move(page)).get()};
}

void Atlas::Fill(const AtlasPlace& place, const Bitmap& bitmap)
{
    const SDL_Rect area{place.x, place.y, bitmap.width, bitmap.height};
    SDL_UpdateTexture(place.page->texture, &area, bitmap.argb.data(), bitmap.width * 4);
}

void Atlas::GiveBack(const AtlasPlace& place)
{
    AtlasPage& page = *place.page;
    // Places count from the top of the page, so y alone tells the part: 1600 belongs to the
    // pictures.
    if (page.letters && place.y < LETTERS_HEIGHT)
        page.letters->GiveBack({place.x, place.y});
    else if (page.patches)
        page.patches->GiveBack({place.x, place.y});
    // A page with a texture of its own has neither part, so giving back its one place makes it
    // empty at once.
    page.isEmpty = (!page.patches || page.patches->IsEmpty()) && (!page.letters || page.letters->IsEmpty());
}

// The pages come back cleared and at their old sizes, so places in use still hold, but their
// pictures have to be filled in again.
void Atlas::Restore()
{
    DropUnused();
    // First all of them: the graphics card may give their numbers to the new ones.
    for (const auto& page : m_pages)
        SDL_DestroyTexture(page->texture);
    SDL_Texture* target = SDL_GetRenderTarget(&m_renderer);
    for (const auto& page : m_pages) {
        page->texture = &MakeTexture(page->width, page->height);
        SDL_SetRenderTarget(&m_renderer, page->texture);
        SDL_SetRenderDrawColor(&m_renderer, 0, 0, 0, 0);
        SDL_RenderClear(&m_renderer);
    }
    SDL_SetRenderTarget(&m_renderer, target);
}

std::size_t Atlas::DropUnused()
{
    std::size_t bytes = 0;
    for (SDL_Texture* texture : m_replaced) {
        int width = 0;
        int height = 0;
        SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
        bytes += CountBytes(width, height);
        SDL_DestroyTexture(texture);
    }
    m_replaced.clear();
    // The test also frees the texture, which works because it runs once for each page. Places on a
    // dropped page must not be used afterwards.
    std::erase_if(m_pages, [&bytes](const auto& page) {
        if (page->isEmpty) {
            SDL_DestroyTexture(page->texture);
            bytes += CountBytes(page->width, page->height);
        }
        return page->isEmpty;
    });
    return bytes;
}

}
