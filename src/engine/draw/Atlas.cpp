#include "engine/draw/Atlas.h"
#include <SDL_render.h>
#include <algorithm>
#include <stdexcept>
#include <string>

namespace engine {

namespace {

constexpr int PAGE_WIDTH = 2048;
constexpr int PAGE_HEIGHT = 1024;

std::size_t CountBytes(int width, int height) { return static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4; }

}

Atlas::Atlas(SDL_Renderer& renderer, bool premultiplied)
    : m_renderer(renderer)
    , m_premultiplied(premultiplied)
{
}

Atlas::~Atlas()
{
    for (const Page& page : m_pages)
        SDL_DestroyTexture(page.texture);
}

bool Atlas::FitsOnPage(int width, int height) { return width <= PAGE_WIDTH && height <= PAGE_HEIGHT; }
std::size_t Atlas::GetPageBytes() { return CountBytes(PAGE_WIDTH, PAGE_HEIGHT); }

std::size_t Atlas::GetBytes() const
{
    std::size_t bytes = 0;
    for (const Page& page : m_pages)
        if (!page.isEmpty)
            bytes += CountBytes(page.width, page.height);
    return bytes;
}

std::optional<AtlasPlace> Atlas::Take(int width, int height)
{
    for (Page& page : m_pages) {
        if (!page.shelves)
            continue;
        if (const auto place = page.shelves->Take(width, height)) {
            page.isEmpty = false;
            return AtlasPlace{page.texture, page.width, page.height, place->x, place->y};
        }
    }
    return std::nullopt;
}

void Atlas::AddPage()
{
    const AtlasPlace page = TakeOwnTexture(PAGE_WIDTH, PAGE_HEIGHT);
    m_pages.back().shelves.emplace(page.textureWidth, page.textureHeight);
}

AtlasPlace Atlas::TakeOwnTexture(int width, int height)
{
    SDL_Texture* texture = SDL_CreateTexture(&m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
    if (!texture)
        throw std::runtime_error("no texture of " + std::to_string(width) + " x " + std::to_string(height) + ": " + SDL_GetError());
    return Adopt(*texture);
}

AtlasPlace Atlas::Adopt(SDL_Texture& texture)
{
    SDL_SetTextureScaleMode(&texture, SDL_ScaleModeLinear);
    const SDL_BlendMode premultiplied = SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
        SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    SDL_SetTextureBlendMode(&texture, m_premultiplied ? premultiplied : SDL_BLENDMODE_BLEND);
    int width = 0;
    int height = 0;
    SDL_QueryTexture(&texture, nullptr, nullptr, &width, &height);
    m_pages.push_back({&texture, width, height});
    return {&texture, width, height, 0, 0};
}

void Atlas::Fill(const AtlasPlace& place, const Bitmap& bitmap)
{
    const SDL_Rect area{place.x, place.y, bitmap.width, bitmap.height};
    SDL_UpdateTexture(place.texture, &area, bitmap.argb.data(), bitmap.width * 4);
}

void Atlas::GiveBack(const AtlasPlace& place)
{
    Page& page = *std::ranges::find(m_pages, place.texture, &Page::texture);
    if (page.shelves)
        page.shelves->GiveBack({place.x, place.y});
    page.isEmpty = !page.shelves || page.shelves->IsEmpty();
}

void Atlas::DropEmpty()
{
    std::erase_if(m_pages, [](const Page& page) {
        if (page.isEmpty)
            SDL_DestroyTexture(page.texture);
        return page.isEmpty;
    });
}

}
