/*
 * Blurs by painting into small textures and averaging shifted copies of them. Apply has the
 * picture painted at half size, halves it until the radius is small enough, and smears it three
 * times; Use hands each step a target that is not its source. The textures stay in a list for
 * later calls, and the renderer's target and scale are put back at the end.
 */
#include "engine/draw/Blur.h"
#include "engine/core/Geometry.h"
#include <SDL_render.h>
#include <algorithm>
#include <stdexcept>
#include <string>

namespace engine {

namespace {

// How far the small picture is smeared, in its own pixels; above that it is made smaller still.
constexpr float MOST_SMEAR = 4;
constexpr float PASSES[]{0.125F, 0.375F, 0.625F};

}

Blur::Blur(SDL_Renderer& renderer)
    : m_renderer(renderer)
{
}

Blur::~Blur() { DropTargets(); }

void Blur::DropTargets()
{
    for (const Target& target : m_targets)
        SDL_DestroyTexture(target.texture);
    m_targets.clear();
}

Blur::Target Blur::Use(int width, int height, const Target& source)
{
    // Halving a narrow picture can end at 0, which SDL refuses as a texture size.
    const Target size{nullptr, std::max(width, 1), std::max(height, 1)};
    // A texture cannot be read while it is painted into, so the source is passed over. The passes
    // thus swap between two textures of one size.
    const auto suits
        = [&](const Target& target) { return target.width == size.width && target.height == size.height && target.texture != source.texture; };
    auto target = std::ranges::find_if(m_targets, suits);
    if (target == m_targets.end()) {
        SDL_Texture* texture = SDL_CreateTexture(&m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, size.width, size.height);
        if (!texture)
            throw std::runtime_error(std::string("nothing can be blurred: ") + SDL_GetError());
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
        target = m_targets.insert(target, {texture, size.width, size.height});
    }
    SDL_SetRenderTarget(&m_renderer, target->texture);
    return *target;
}

SDL_Texture& Blur::Apply(int width, int height, float radius, const std::function<void()>& paint)
{
    // This also destroys the last result, unless it was taken.
    if (m_width != width || m_height != height)
        DropTargets();
    m_width = width;
    m_height = height;

    SDL_Texture* screen = SDL_GetRenderTarget(&m_renderer);
    Vec2 screenScale;
    SDL_RenderGetScale(&m_renderer, &screenScale.x, &screenScale.y);
    int parts = 2;
    m_result = Use(width / parts, height / parts, {});
    // Set after the target, since SDL starts a texture target at scale 1. So paint can go on using
    // the screen's coordinates.
    SDL_RenderSetScale(&m_renderer, static_cast<float>(m_result.width) / static_cast<float>(width),
        static_cast<float>(m_result.height) / static_cast<float>(height));
    SDL_SetRenderDrawColor(&m_renderer, 0, 0, 0, 255);
    SDL_RenderClear(&m_renderer);
    paint();
    // A radius of 20 is 10 pixels at half size and 5 at a quarter, both above 4, so it stops at an
    // eighth with 2.5.
    for (; radius / static_cast<float>(parts) > MOST_SMEAR; parts *= 2) {
        const Target smaller = Use(width / parts / 2, height / parts / 2, m_result);
        SDL_SetTextureBlendMode(m_result.texture, SDL_BLENDMODE_NONE);
        SDL_RenderCopy(&m_renderer, m_result.texture, nullptr, nullptr);
        m_result = smaller;
    }
    for (const float pass : PASSES) {
        const Target smeared = Use(m_result.width, m_result.height, m_result);
        Smear(m_result, pass * radius / static_cast<float>(parts));
        m_result = smeared;
    }
    SDL_SetTextureBlendMode(m_result.texture, SDL_BLENDMODE_NONE);
    SDL_SetRenderTarget(&m_renderer, screen);
    SDL_RenderSetScale(&m_renderer, screenScale.x, screenScale.y);
    return *m_result.texture;
}

// Paints the mean of the picture and four copies that are moved towards its corners.
void Blur::Smear(const Target& from, float distance)
{
    SDL_SetTextureBlendMode(from.texture, SDL_BLENDMODE_NONE);
    SDL_RenderCopy(&m_renderer, from.texture, nullptr, nullptr);
    SDL_SetTextureBlendMode(from.texture, SDL_BLENDMODE_BLEND);
    int copies = 1;
    for (const float x : {-distance, distance})
        for (const float y : {-distance, distance}) {
            const SDL_FRect place{x, y, static_cast<float>(from.width), static_cast<float>(from.height)};
            // The copies get the weights 1/2, 1/3, 1/4 and 1/5. Each one dims those before it, so
            // that all five pictures end with about a fifth.
            SDL_SetTextureAlphaMod(from.texture, static_cast<Uint8>(255 / ++copies));
            SDL_RenderCopyF(&m_renderer, from.texture, nullptr, &place);
        }
    SDL_SetTextureAlphaMod(from.texture, 255);
}

SDL_Texture* Blur::TakeResult()
{
    // Once off the list it is neither reused nor destroyed here; that is left to the caller.
    std::erase_if(m_targets, [this](const Target& target) { return target.texture == m_result.texture; });
    return m_result.texture;
}

}
