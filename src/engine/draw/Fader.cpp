/*
 * Keeps a stack of layers, one for each open group, whose textures are reused by depth from frame
 * to frame. Begin and End must come in pairs, the innermost group ending first. With premultiplied
 * colors Begin turns the renderer to the layer's texture and End paints that onto the former
 * target. Otherwise Begin copies what is already painted, and End blends that copy over the group.
 */
#include "engine/draw/Fader.h"
#include "engine/draw/Atlas.h"
#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

namespace engine {

namespace {

// Textures as large as the screen are not made anew for each fade, but neither kept for the next one that may never come.
constexpr int MOST_IDLE_FRAMES = 600;

// Clamped first, as a share above 1 would not fit into a byte; 0.5 becomes 128.
Uint8 ToByte(float share) { return static_cast<Uint8>(std::lround(std::clamp(share, 0.0F, 1.0F) * 255)); }

}

Fader::Fader(SDL_Renderer& renderer, bool premultiplied)
    : m_renderer(renderer)
    , m_isPremultiplied(premultiplied)
{
}

Fader::~Fader() { DropTextures(); }

void Fader::DropTextures()
{
    for (const Layer& layer : m_layers)
        SDL_DestroyTexture(layer.texture);
    m_layers.clear();
}

void Fader::BeginFrame(int width, int height)
{
    // Begin sets the count back to 0, so the textures go once more than 600 frames have begun
    // without a fade. No group may be open here, since its layer would vanish.
    if (m_width != width || m_height != height || ++m_idleFrames > MOST_IDLE_FRAMES)
        DropTextures();
    m_width = width;
    m_height = height;
}

SDL_Texture& Fader::MakeTexture() const
{
    // The first kind can be painted into. The second is written by the processor and has no alpha
    // of its own, so the copy in it is opaque.
    SDL_Texture* texture = m_isPremultiplied ? SDL_CreateTexture(&m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, m_width, m_height)
                                             : SDL_CreateTexture(&m_renderer, SDL_PIXELFORMAT_RGB888, SDL_TEXTUREACCESS_STREAMING, m_width, m_height);
    if (!texture)
        throw std::runtime_error(std::string("no group can fade: ") + SDL_GetError());
    Atlas::Prepare(*texture, m_isPremultiplied);
    return *texture;
}

void Fader::Begin(const SDL_Rect& area)
{
    m_idleFrames = 0;
    if (m_open == m_layers.size())
        m_layers.push_back({.texture = &MakeTexture()});
    Layer& layer = m_layers[m_open++];
    layer.area = area;
    // With premultiplied colors this is the outer group's texture if groups are nested, and End
    // lays the inner one on that.
    layer.target = SDL_GetRenderTarget(&m_renderer);
    SDL_RenderGetScale(&m_renderer, &layer.scale.x, &layer.scale.y);
    if (!m_isPremultiplied)
        return KeepBelow(layer);
    SDL_SetRenderTarget(&m_renderer, layer.texture);
    SDL_RenderSetScale(&m_renderer, 1, 1);
    SDL_SetRenderDrawColor(&m_renderer, 0, 0, 0, 0);
    SDL_RenderClear(&m_renderer);
}

// From here on the area is that of the target, which may be smaller than the screen.
void Fader::KeepBelow(Layer& layer) const
{
    // Rounded outwards, so that pixels covered in part are kept too: at scale 0.5, x = 3 and a
    // width of 4 reach from 1.5 to 3.5 and become 1 to 4.
    const auto left = static_cast<int>(std::floor(static_cast<float>(layer.area.x) * layer.scale.x));
    const auto top = static_cast<int>(std::floor(static_cast<float>(layer.area.y) * layer.scale.y));
    const auto right = static_cast<int>(std::ceil(static_cast<float>(layer.area.x + layer.area.w) * layer.scale.x));
    const auto bottom = static_cast<int>(std::ceil(static_cast<float>(layer.area.y + layer.area.h) * layer.scale.y));
    SDL_Rect whole{};
    SDL_GetRendererOutputSize(&m_renderer, &whole.w, &whole.h);
    const SDL_Rect wanted{left, top, right - left, bottom - top};
    SDL_IntersectRect(&wanted, &whole, &layer.area);
    const SDL_Rect kept{0, 0, layer.area.w, layer.area.h};
    void* pixels = nullptr;
    int pitch = 0;
    if (SDL_RectEmpty(&kept) || SDL_LockTexture(layer.texture, &kept, &pixels, &pitch))
        return;
    // This has to happen before the group paints its first shape, or the copy would hold parts of
    // the group.
    SDL_RenderReadPixels(&m_renderer, &layer.area, SDL_PIXELFORMAT_RGB888, pixels, pitch);
    SDL_UnlockTexture(layer.texture);
}

void Fader::End(float alpha)
{
    const Layer& layer = m_layers[--m_open];
    const SDL_Rect& area = layer.area;
    if (m_isPremultiplied) {
        SDL_SetRenderTarget(&m_renderer, layer.target);
        SDL_RenderSetScale(&m_renderer, layer.scale.x, layer.scale.y);
        const Uint8 share = ToByte(alpha);
        // Premultiplied colors already contain their alpha, so they must shrink along with it;
        // alpha alone would leave the group too bright.
        SDL_SetTextureColorMod(layer.texture, share, share, share);
        SDL_SetTextureAlphaMod(layer.texture, share);
        SDL_RenderCopy(&m_renderer, layer.texture, &area, &area);
        return;
    }
    const SDL_Rect kept{0, 0, area.w, area.h};
    // SDL multiplies places by the scale, while the area is already in the target's pixels;
    // dividing cancels that out.
    const SDL_FRect place{static_cast<float>(area.x) / layer.scale.x, static_cast<float>(area.y) / layer.scale.y,
        static_cast<float>(area.w) / layer.scale.x, static_cast<float>(area.h) / layer.scale.y};
    // At alpha 0.25 the copy is laid on with 191 of 255, which leaves the group a quarter. Where
    // the group painted nothing, equal colors mix and nothing changes.
    SDL_SetTextureAlphaMod(layer.texture, ToByte(1 - alpha));
    SDL_RenderCopyF(&m_renderer, layer.texture, &kept, &place);
}

}
