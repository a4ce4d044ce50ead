#include "engine/draw/Atlas.h"
#include <SDL_render.h>
#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

constexpr int PAGE_SIZE = 2048;
// Larger ones would leave too little of a page to others, and are seldom painted side by side.
constexpr int LARGE_AREA = PAGE_SIZE * PAGE_SIZE / 8;
constexpr std::size_t PIXEL_BYTES = 4;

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

int Atlas::GetPageSize() { return PAGE_SIZE; }

bool Atlas::IsLarge(int width, int height) { return width * height > LARGE_AREA || std::max(width, height) > PAGE_SIZE; }

std::size_t Atlas::GetNewBytes(int width, int height)
{
    return PIXEL_BYTES * static_cast<std::size_t>(IsLarge(width, height) ? width * height : PAGE_SIZE * PAGE_SIZE);
}

std::optional<Atlas::Place> Atlas::Take(int width, int height)
{
    if (IsLarge(width, height))
        return std::nullopt;
    for (Page& page : m_pages)
        if (page.shelves)
            if (const auto place = page.shelves->Take(width, height))
                return Place{page.texture, place->x, place->y, width, height};
    return std::nullopt;
}

Atlas::Place Atlas::TakeNew(int width, int height)
{
    if (IsLarge(width, height))
        return {AddPage(width, height).texture, 0, 0, width, height};
    AddPage(PAGE_SIZE, PAGE_SIZE).shelves.emplace(PAGE_SIZE);
    return *Take(width, height);
}

Atlas::Page& Atlas::AddPage(int width, int height)
{
    SDL_Texture* texture = SDL_CreateTexture(&m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
    if (!texture)
        throw std::runtime_error("no texture of " + std::to_string(width) + " x " + std::to_string(height) + ": " + SDL_GetError());
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    const SDL_BlendMode premultiplied = SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
        SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    SDL_SetTextureBlendMode(texture, m_premultiplied ? premultiplied : SDL_BLENDMODE_BLEND);
    m_bytes += PIXEL_BYTES * static_cast<std::size_t>(width * height);
    return m_pages.emplace_back(Page{texture, width, height, std::nullopt, false});
}

void Atlas::Fill(const Place& place, std::span<const std::uint32_t> argb)
{
    const SDL_Rect area{place.x, place.y, place.width, place.height};
    SDL_UpdateTexture(place.texture, &area, argb.data(), place.width * static_cast<int>(PIXEL_BYTES));
}

void Atlas::GiveBack(const Place& place)
{
    Page& page = *std::ranges::find(m_pages, place.texture, &Page::texture);
    if (page.shelves)
        page.shelves->GiveBack({place.x, place.y});
    page.empty = !page.shelves || page.shelves->IsEmpty();
}

void Atlas::DropEmpty()
{
    std::erase_if(m_pages, [this](const Page& page) {
        if (!page.empty || (page.shelves && !page.shelves->IsEmpty()))
            return false;
        SDL_DestroyTexture(page.texture);
        m_bytes -= PIXEL_BYTES * static_cast<std::size_t>(page.width * page.height);
        return true;
    });
}

}
