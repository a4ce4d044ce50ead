#include "engine/draw/DrawCalls.h"
#include "engine/core/Log.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Pictures.h"
#include <algorithm>
#include <bit>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr int CAMERA_SHIFT = 62;
constexpr std::size_t NONE = ~std::size_t{0};
// How many calls are looked through for one that a shape can join. More would cost more than it saves.
constexpr std::size_t LOOK_BACK = 12;

}

std::uint64_t Shape::MakeKey(const Stacking& stacking)
{
    const auto limited = [](int value, int half) { return static_cast<std::uint64_t>(std::clamp(value, -half, half - 1) + half); };
    // The bits of a float sort like the number itself once the sign is dealt with. What is nearer comes later.
    const auto bits = std::bit_cast<std::uint32_t>(stacking.depth + 0.0F);
    const std::uint32_t nearness = bits >> 31 ? bits : ~bits & 0x7fffffff;
    return static_cast<std::uint64_t>(stacking.camera) << CAMERA_SHIFT | limited(stacking.layer, 0x2000) << 48 | limited(stacking.order, 0x8000) << 32
        | nearness;
}

CameraKind Shape::GetCamera() const { return static_cast<CameraKind>(key >> CAMERA_SHIFT); }

void ShapeList::Clear()
{
    shapes.clear();
    corners.clear();
    indices.clear();
    fades.clear();
}

DrawCalls::DrawCalls(SDL_Renderer& renderer, bool premultiplied)
    : m_renderer(renderer)
    , m_isPremultiplied(premultiplied)
    , m_fader(renderer, premultiplied)
{
}

void DrawCalls::Build(const ShapeList& list, Vec2 screen)
{
    m_screen = screen;
    m_fades = list.fades;
    m_fader.BeginFrame(static_cast<int>(screen.x), static_cast<int>(screen.y));
    Sort(list.shapes);
    m_next.assign(list.shapes.size(), NONE);
    m_calls.clear();
    for (const auto& [key, index] : m_order)
        Join(list.shapes, index);
    m_vertices.clear();
    m_indices.clear();
    for (Call& call : m_calls)
        Fill(call, list);
}

void DrawCalls::Sort(const std::vector<Shape>& shapes)
{
    m_order.clear();
    for (std::size_t i = 0; i < shapes.size(); i++)
        if (shapes[i].region && shapes[i].firstIndex != shapes[i].endIndex)
            m_order.emplace_back(shapes[i].key, i);
    std::ranges::sort(m_order);
}

// Adds a shape to the last call with its texture, unless something that lies between them would change places with it. So texts and
// backgrounds that take turns still need only two calls.
void DrawCalls::Join(const std::vector<Shape>& shapes, std::size_t index)
{
    const Shape& shape = shapes[index];
    SDL_Texture* texture = shape.region->page->texture;
    for (std::size_t back = 1; back <= std::min(m_calls.size(), LOOK_BACK); back++) {
        Call& call = m_calls[m_calls.size() - back];
        if (call.camera != shape.GetCamera() || call.fade != shape.fade)
            break;
        if (call.texture == texture && (call.blending == shape.blending || m_isPremultiplied)) {
            m_next[std::exchange(call.lastShape, index)] = index;
            call.bounds = Span(call.bounds, shape.bounds);
            return;
        }
        if (Covers(call, shapes, shape.bounds))
            break;
    }
    m_calls.push_back({shape.GetCamera(), texture, shape.blending, shape.fade, shape.bounds, index, index});
}

bool DrawCalls::Covers(const Call& call, const std::vector<Shape>& shapes, const Rect& area) const
{
    if (!call.bounds.Overlaps(area))
        return false;
    for (std::size_t i = call.firstShape; i != NONE; i = m_next[i])
        if (shapes[i].bounds.Overlaps(area))
            return true;
    return false;
}

void DrawCalls::Fill(Call& call, const ShapeList& list)
{
    call.firstVertex = m_vertices.size();
    call.firstIndex = m_indices.size();
    for (std::size_t i = call.firstShape; i != NONE; i = m_next[i]) {
        const Shape& shape = list.shapes[i];
        const int shift = static_cast<int>(m_vertices.size() - call.firstVertex) - static_cast<int>(shape.firstCorner);
        AddVertices(shape, std::span(list.corners).subspan(shape.firstCorner, shape.endCorner - shape.firstCorner));
        for (std::size_t j = shape.firstIndex; j < shape.endIndex; j++)
            m_indices.push_back(list.indices[j] + shift);
    }
    call.endVertex = m_vertices.size();
    call.endIndex = m_indices.size();
}

void DrawCalls::AddVertices(const Shape& shape, std::span<const Corner> corners)
{
    const PictureRegion& region = *shape.region;
    const Vec2 page{static_cast<float>(region.page->width), static_cast<float>(region.page->height)};
    const Vec2 pixel{1 / region.span.x, -1 / region.span.y};
    // What lies further out belongs to a neighbor on the page. It begins to show half a pixel before, where pixels are mixed.
    const Vec2 outside = pixel * std::max(region.rim - 0.5F, 0.0F);
    const float left = shape.ends == MeshEnds::Seamless ? pixel.x / 2 : -outside.x;
    // SDL's software renderer cuts off fractions, however small, and pieces that meet would come apart.
    const auto place = [this](float pixels) { return m_isPremultiplied ? pixels : std::floor(pixels + 0.01F); };
    for (const Corner& corner : corners) {
        const float x = region.origin.x + std::clamp(corner.texture.x, left, 1 - left) * region.span.x;
        const float y = region.origin.y + std::clamp(corner.texture.y, -outside.y, 1 + outside.y) * region.span.y;
        m_vertices.push_back({{place(corner.position.x), place(m_screen.y - corner.position.y)}, corner.color,
            {std::clamp(x / page.x, 0.0F, 1.0F), std::clamp(y / page.y, 0.0F, 1.0F)}});
    }
}

void DrawCalls::Submit(CameraKind camera)
{
    int fade = Fade::NONE;
    for (const Call& call : m_calls) {
        if (call.camera != camera)
            continue;
        if (call.fade != fade) {
            EndFades(fade, call.fade);
            BeginFades(call.fade, fade);
            fade = call.fade;
        }
        Paint(call);
    }
    EndFades(fade, Fade::NONE);
}

void DrawCalls::Paint(const Call& call) const
{
    if (!m_isPremultiplied)
        SDL_SetTextureBlendMode(call.texture, call.blending == Blending::Additive ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
    if (SDL_RenderGeometry(&m_renderer, call.texture, &m_vertices[call.firstVertex], static_cast<int>(call.endVertex - call.firstVertex),
            &m_indices[call.firstIndex], static_cast<int>(call.endIndex - call.firstIndex)))
        LogError(std::string("painting failed: ") + SDL_GetError());
}

bool DrawCalls::IsWithin(int fade, int around) const
{
    while (fade > around)
        fade = m_fades[static_cast<std::size_t>(fade)].around;
    return fade == around;
}

// Begins those that hold the given one but not what was painted before it, from the outermost to itself.
void DrawCalls::BeginFades(int fade, int last)
{
    if (IsWithin(last, fade))
        return;
    const Fade& begun = m_fades[static_cast<std::size_t>(fade)];
    BeginFades(begun.around, last);
    const auto left = static_cast<int>(std::floor(begun.bounds.min.x));
    const auto top = static_cast<int>(std::floor(m_screen.y - begun.bounds.max.y));
    const auto right = static_cast<int>(std::ceil(begun.bounds.max.x));
    const auto bottom = static_cast<int>(std::ceil(m_screen.y - begun.bounds.min.y));
    m_fader.Begin({left, top, right - left, bottom - top});
}

// Ends those that do not hold the next one.
void DrawCalls::EndFades(int fade, int next)
{
    for (; !IsWithin(next, fade); fade = m_fades[static_cast<std::size_t>(fade)].around)
        m_fader.End(m_fades[static_cast<std::size_t>(fade)].alpha);
}

}
