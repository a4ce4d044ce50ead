#include "engine/draw/Painter.h"
#include "engine/draw/Blur.h"
#include "engine/draw/DrawCalls.h"
#include "engine/draw/PictureFile.h"
#include "engine/draw/Pictures.h"
#include <SDL.h>
#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <stdexcept>
#include <utility>

namespace engine {

namespace {

SDL_Color MakeTint(const Color& color, Blending blending, bool premultiplied)
{
    const auto byte = [](float value) { return static_cast<Uint8>(std::clamp(value, 0.0F, 1.0F) * 255 + 0.5F); };
    const float share = premultiplied ? std::clamp(color.a, 0.0F, 1.0F) : 1;
    // What covers nothing but still shines adds up: so both kinds of blending can be painted in one go.
    const float cover = premultiplied && blending == Blending::Additive ? 0 : color.a;
    return {byte(color.r * share), byte(color.g * share), byte(color.b * share), byte(cover)};
}

Rect GetBounds(std::span<const Corner> corners)
{
    Rect bounds{corners.front().position, corners.front().position};
    for (const Corner& corner : corners) {
        bounds.min = {std::min(bounds.min.x, corner.position.x), std::min(bounds.min.y, corner.position.y)};
        bounds.max = {std::max(bounds.max.x, corner.position.x), std::max(bounds.max.y, corner.position.y)};
    }
    return bounds;
}

// Where the area shows its picture mirrored, a place in it belongs to the opposite one.
Vec2 Mirror(Vec2 place, const Rect& area, const Paint& paint)
{
    return {paint.flipX ? area.min.x + area.max.x - place.x : place.x, paint.flipY ? area.min.y + area.max.y - place.y : place.y};
}

// How far beyond the screen pictures are loaded, in shares of its size, so that they are there when they come into view.
constexpr float NEAR = 0.3F;
constexpr float FAR = std::numeric_limits<float>::infinity();
constexpr Rect NOWHERE{{FAR, FAR}, {-FAR, -FAR}};
// SDL's software renderer crashes on triangles whose area, in quarters of a pixel, times a place on the texture passes 31 bits. Pieces of
// this size are safe with textures of 8192 pixels.
constexpr float LARGEST_PIECE = 256;
// What is smaller in either direction cannot be seen.
constexpr float SMALLEST = 0.05F;
// The least change of an alpha that a screen can show.
constexpr float LEAST_ALPHA = 0.5F / 255;
// Groups with more shapes than this count as overlapping, without a look at each pair.
constexpr std::size_t MOST_COMPARED = 12;

// SDL's software renderer takes two triangles for a rectangle that it can copy when they meet from the upper left to the lower right. Where
// less than a pixel of the picture is stretched, it then fills the rectangle with the plain tint.
bool IsTakenForCopy(std::span<const Corner> corners)
{
    const Vec2 diagonal = corners[2].position - corners[0].position;
    return corners.size() == 4 && diagonal.x * diagonal.y < 0;
}

bool IsSeen(const Shape& shape) { return shape.firstIndex != shape.endIndex; }

// Whether the pieces of a background are all there, and reach from corner to corner.
bool DoFill(std::span<const Shape> pieces, Vec2 window)
{
    Rect filled = NOWHERE;
    for (const Shape& piece : pieces) {
        if (!piece.region)
            return false;
        if (IsSeen(piece))
            filled = Span(filled, piece.bounds);
    }
    return filled.Contains({1, 1}) && filled.Contains(window - Vec2{1, 1});
}

// The key and the index of the uppermost background that fills the window: what comes before it in the draw order cannot be seen.
std::pair<std::uint64_t, std::size_t> FindCover(const std::vector<Shape>& shapes, Vec2 window)
{
    std::pair<std::uint64_t, std::size_t> cover{};
    for (auto first = shapes.begin(); first != shapes.end();) {
        const auto isOther = [first](const Shape& shape) { return !shape.isBackground || shape.key != first->key; };
        const auto end = std::find_if(first, shapes.end(), isOther);
        if (end != first && DoFill({first, end}, window))
            cover = std::max(cover, {first->key, static_cast<std::size_t>(first - shapes.begin())});
        first = std::max(end, first + 1);
    }
    return cover;
}

bool DoOverlap(std::span<const Shape> shapes)
{
    if (shapes.size() > MOST_COMPARED)
        return true;
    for (const Shape& shape : shapes)
        for (const Shape* below = shapes.data(); below != &shape; below++)
            if (IsSeen(shape) && IsSeen(*below) && shape.bounds.Overlaps(below->bounds))
                return true;
    return false;
}

}

// A line across an area at which its picture is cut, and the place on the picture that belongs there.
struct Painter::Line {
    float place = 0;
    float texture = 0;
};

// Turns places of a shape into places on the screen.
struct Painter::Pen {
    Transform screen;
    Vec2 pixels;
    SDL_Color tint;
};

Painter::Painter(SDL_Renderer& renderer, Pictures& pictures, const View& view)
    : m_renderer(renderer)
    , m_pictures(pictures)
    , m_view(view)
    , m_blur(std::make_unique<Blur>(renderer))
    , m_collected(std::make_unique<ShapeList>())
    , m_calls(std::make_unique<DrawCalls>(renderer, pictures.IsPremultiplied()))
    , m_fade(Fade::NONE)
{
}

Painter::~Painter() = default;

void Painter::DrawPicture(const Picture& picture, const Transform& world, const Rect& area, const Paint& paint, const Rect& part)
{
    const Pen pen = Begin(picture, world, paint);
    const Vec2 size = area.GetSize();
    const Vec2 shown = part.GetSize();
    m_collected->shapes.back().pixelsPerUnit
        = std::max(pen.pixels.x * size.x / (picture.GetSize().x * shown.x), pen.pixels.y * size.y / (picture.GetSize().y * shown.y));
    Line columns[]{{area.min.x, part.min.x}, {area.max.x, part.max.x}};
    Line rows[]{{area.min.y, part.min.y}, {area.max.y, part.max.y}};
    if (part == WHOLE && !picture.IsLarge()) {
        AddRim(columns, pen.pixels.x);
        AddRim(rows, pen.pixels.y);
    }
    AddGrid(pen, area, paint, columns, rows);
    End();
}

void Painter::DrawSliced(const Picture& picture, const Transform& world, const Rect& area, const Paint& paint, float unit)
{
    const Pen pen = Begin(picture, world, paint);
    m_collected->shapes.back().pixelsPerUnit = std::max(pen.pixels.x, pen.pixels.y) * unit;
    const Margins& margins = picture.GetMargins();
    // Where there is too little room for both margins, they share it.
    const auto cut = [unit](float from, float to, float low, float high, float size) {
        const float fit = low + high > 0 ? std::min(unit, (to - from) / (low + high)) : unit;
        return std::array<Line, 4>{{{from, 0}, {from + low * fit, low / size}, {to - high * fit, 1 - high / size}, {to, 1}}};
    };
    auto columns = cut(area.min.x, area.max.x, margins.left, margins.right, picture.GetSize().x);
    auto rows = cut(area.min.y, area.max.y, margins.bottom, margins.top, picture.GetSize().y);
    AddRim(columns, pen.pixels.x);
    AddRim(rows, pen.pixels.y);
    AddGrid(pen, area, paint, columns, rows);
    End();
}

void Painter::DrawFilled(const Picture& picture, const Transform& world, const Rect& area, const Paint& paint, const Filling& filling)
{
    const float amount = std::clamp(filling.amount, 0.0F, 1.0F);
    if (filling.kind == FillKind::Radial)
        return DrawPie(picture, world, area, paint, filling, amount);
    const bool upright = filling.kind == FillKind::Vertical;
    float Vec2::*axis = upright ? &Vec2::y : &Vec2::x;
    Rect part = WHOLE;
    // A name of its own, because g++ 12 changes a copy when a pointer to a member follows ?: directly.
    Vec2& end = filling.reverse ? part.min : part.max;
    end.*axis = filling.reverse ? 1 - amount : amount;
    const Vec2 size = area.GetSize();
    const auto at = [&](Vec2 share) { return Mirror(area.min + Vec2{share.x * size.x, share.y * size.y}, area, paint); };
    const Vec2 a = at(part.min);
    const Vec2 b = at(part.max);
    if (amount > 0)
        DrawPicture(picture, world, {{std::min(a.x, b.x), std::min(a.y, b.y)}, {std::max(a.x, b.x), std::max(a.y, b.y)}}, paint, part);
}

void Painter::DrawExtended(const Picture& picture, const Transform& world, const Rect& area, float bottom, const Paint& paint)
{
    const Pen pen = Begin(picture, world, paint);
    m_collected->shapes.back().pixelsPerUnit = std::max(pen.pixels.x, pen.pixels.y);
    const Vec2 size = picture.GetSize();
    const Vec2 first{1 / size.x, 1 / size.y};
    const Vec2 last = Vec2{1, 1} - first;
    const Line columns[]{{area.min.x, first.x}, {area.max.x, last.x}};
    const Line rows[]{{area.min.y, first.y}, {bottom, first.y}, {bottom + size.y, last.y}, {area.max.y, last.y}};
    AddGrid(pen, area, paint, columns, rows);
    End();
}

void Painter::DrawPie(const Picture& picture, const Transform& world, const Rect& area, const Paint& paint, const Filling& filling, float amount)
{
    const Pen pen = Begin(picture, world, paint);
    const Vec2 size = area.GetSize();
    m_collected->shapes.back().pixelsPerUnit = std::max(pen.pixels.x * size.x / picture.GetSize().x, pen.pixels.y * size.y / picture.GetSize().y);
    // Angles are those of a square picture, so that a quarter of the amount is a quarter of any picture.
    const auto corner = [&](float degrees) {
        const float radians = degrees * std::numbers::pi_v<float> / 180;
        const Vec2 way{std::sin(radians), std::cos(radians)};
        const Vec2 share = Vec2{0.5F, 0.5F} + way * (0.5F / std::max(std::abs(way.x), std::abs(way.y)));
        return Corner{pen.screen * Mirror(area.min + Vec2{share.x * size.x, share.y * size.y}, area, paint), share, pen.tint};
    };
    const Corner center{pen.screen * area.GetCenter(), {0.5F, 0.5F}, pen.tint};
    const float turn = filling.reverse ? -1 : 1;
    // From corner to corner the border is straight.
    for (float from = 0; from < amount * 360;) {
        const float past = std::fmod(std::fmod(turn * filling.start + from + 45, 90.0F) + 90, 90.0F);
        const float to = std::min(from + std::max(90 - past, 0.1F), amount * 360);
        const Corner slice[]{center, corner(filling.start + turn * from), corner(filling.start + turn * to)};
        AddPolygon(slice);
        from = to;
    }
    End();
}

void Painter::DrawPlain(const Transform& world, const Rect& area, const Paint& paint)
{
    // From the middle of the white square, so that the edges are as hard as the area's.
    DrawPicture(m_pictures.GetPlain(), world, area, paint, {{0.25F, 0.25F}, {0.75F, 0.75F}});
}

void Painter::DrawMesh(const Picture& picture, std::span<const MeshPoint> points, std::span<const int> indices, const Paint& paint, MeshEnds ends)
{
    const Pen pen = Begin(picture, {}, paint);
    m_collected->shapes.back().ends = ends;
    const auto area = [](Vec2 a, Vec2 b, Vec2 c) { return std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)); };
    float covered = 0;
    float used = 0;
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        Corner corners[3];
        for (std::size_t j = 0; j < 3; j++) {
            const MeshPoint& point = points[static_cast<std::size_t>(indices[i + j])];
            corners[j] = {pen.screen * point.position, point.texture,
                MakeTint(paint.color * GetTint() * point.color, paint.blending, m_pictures.IsPremultiplied())};
        }
        covered += area(corners[0].position, corners[1].position, corners[2].position);
        used += area(corners[0].texture, corners[1].texture, corners[2].texture);
        AddPolygon(corners);
    }
    if (used > 0)
        m_collected->shapes.back().pixelsPerUnit = std::sqrt(covered / (used * picture.GetSize().x * picture.GetSize().y));
    End();
}

Painter::Pen Painter::Begin(const Picture& picture, const Transform& world, const Paint& paint)
{
    Stacking stacking = m_stackings.empty() ? paint.stacking : m_stackings.back();
    stacking.layer += m_lift;
    m_collected->shapes.push_back({.key = Shape::MakeKey(stacking),
        .picture = &picture,
        .blending = paint.blending,
        .isBackground = paint.isBackground && m_fade == Fade::NONE && paint.color.a * GetTint().a >= 1,
        .fade = m_fade,
        .firstCorner = m_collected->corners.size(),
        .firstIndex = m_collected->indices.size()});
    m_isNear = false;
    m_seen = {{0, 0}, m_view.GetPixelSize()};
    if (!m_clips.empty())
        m_seen
            = Overlap(m_seen, {m_view.WorldToScreen(m_clips.back().min, stacking.camera), m_view.WorldToScreen(m_clips.back().max, stacking.camera)});
    // What is clear costs nothing, but its picture may already come.
    if (paint.color.a * GetTint().a <= 0)
        m_seen = NOWHERE;
    const float scale = m_view.GetCamera(stacking.camera).zoom * m_view.GetPixelsPerUnit();
    const Transform screen = Transform{{scale, 0}, {0, scale}, m_view.WorldToScreen({0, 0}, stacking.camera)} * world;
    return {
        screen, {screen.right.GetLength(), screen.up.GetLength()}, MakeTint(paint.color * GetTint(), paint.blending, m_pictures.IsPremultiplied())};
}

void Painter::End()
{
    Shape& shape = m_collected->shapes.back();
    shape.endCorner = m_collected->corners.size();
    shape.endIndex = m_collected->indices.size();
    if (!m_isNear)
        m_collected->shapes.pop_back();
    else if (shape.firstCorner != shape.endCorner)
        shape.bounds = GetBounds(std::span(m_collected->corners).subspan(shape.firstCorner));
}

// Moves the outer lines out by one pixel into the clear rim round every picture: so edges stay smooth when it turns.
void Painter::AddRim(std::span<Line> lines, float pixelsPerPlace)
{
    const auto push = [pixelsPerPlace](Line& outer, const Line& inner) {
        const float way = inner.place - outer.place;
        if (std::abs(way) * pixelsPerPlace < SMALLEST)
            return;
        const float out = std::copysign(1 / pixelsPerPlace, way);
        outer.texture -= (inner.texture - outer.texture) * out / way;
        outer.place -= out;
    };
    push(lines.front(), lines[1]);
    push(lines.back(), lines[lines.size() - 2]);
}

void Painter::AddGrid(const Pen& pen, const Rect& area, const Paint& paint, std::span<const Line> columns, std::span<const Line> rows)
{
    const auto corner = [&](const Line& column, const Line& row) {
        return Corner{pen.screen * Mirror({column.place, row.place}, area, paint), {column.texture, row.texture}, pen.tint};
    };
    for (std::size_t y = 1; y < rows.size(); y++)
        for (std::size_t x = 1; x < columns.size(); x++) {
            const Corner cell[]{
                corner(columns[x - 1], rows[y - 1]), corner(columns[x], rows[y - 1]), corner(columns[x], rows[y]), corner(columns[x - 1], rows[y])};
            AddPolygon(cell);
        }
}

void Painter::AddPolygon(std::span<const Corner> corners)
{
    const Rect bounds = GetBounds(corners);
    const Vec2 size = bounds.GetSize();
    const Vec2 screen = m_view.GetPixelSize();
    if (!(size.x > SMALLEST && size.y > SMALLEST) || !bounds.Overlaps({-screen * NEAR, screen * (1 + NEAR)}))
        return;
    m_isNear = true;
    if (!bounds.Overlaps(m_seen))
        return;
    if (!m_pictures.IsPremultiplied() && std::max(size.x, size.y) > LARGEST_PIECE)
        return AddPieces(corners, Overlap(bounds, m_seen));
    // The window cuts off what lies beyond its own edges.
    if (m_clips.empty() || (m_seen.Contains(bounds.min) && m_seen.Contains(bounds.max)))
        return AddFan(corners);
    Polygon polygon(corners);
    polygon.Cut(m_seen);
    AddFan(polygon.GetCorners());
}

void Painter::AddPieces(std::span<const Corner> corners, const Rect& area)
{
    const auto before = [](float place) { return std::floor(place / LARGEST_PIECE) * LARGEST_PIECE; };
    for (float y = before(area.min.y); y < area.max.y; y += LARGEST_PIECE)
        for (float x = before(area.min.x); x < area.max.x; x += LARGEST_PIECE) {
            Polygon piece(corners);
            piece.Cut(Overlap(area, {{x, y}, {x + LARGEST_PIECE, y + LARGEST_PIECE}}));
            AddFan(piece.GetCorners());
        }
}

void Painter::AddFan(std::span<const Corner> corners)
{
    if (corners.size() < 3)
        return;
    const int first = static_cast<int>(m_collected->corners.size());
    if (!m_pictures.IsPremultiplied() && IsTakenForCopy(corners))
        m_collected->indices.insert(m_collected->indices.end(), {first + 1, first + 2, first + 3, first + 1, first + 3, first});
    else
        for (int i = 2; i < static_cast<int>(corners.size()); i++)
            m_collected->indices.insert(m_collected->indices.end(), {first, first + i - 1, first + i});
    m_collected->corners.insert(m_collected->corners.end(), corners.begin(), corners.end());
}

void Painter::PushClip(const Rect& world) { m_clips.push_back(m_clips.empty() ? world : Overlap(world, m_clips.back())); }

void Painter::PopClip() { m_clips.pop_back(); }

void Painter::PushFade(float alpha)
{
    const bool isClear = alpha < LEAST_ALPHA;
    PushTint(Color().WithAlpha(isClear ? 0 : 1));
    m_openFades.push_back({m_fade, m_collected->shapes.size()});
    if (isClear || alpha > 1 - LEAST_ALPHA)
        return;
    m_collected->fades.push_back({.alpha = alpha, .around = m_fade});
    m_fade = static_cast<int>(m_collected->fades.size()) - 1;
}

void Painter::PopFade()
{
    PopTint();
    const OpenFade open = m_openFades.back();
    m_openFades.pop_back();
    if (m_fade == open.around)
        return;
    Fade& fade = m_collected->fades[static_cast<std::size_t>(std::exchange(m_fade, open.around))];
    const std::span<Shape> shapes = std::span(m_collected->shapes).subspan(open.firstShape);
    if (!DoOverlap(shapes))
        return MakeClearer(shapes, fade.alpha);
    fade.bounds = NOWHERE;
    for (const Shape& shape : shapes)
        if (IsSeen(shape))
            fade.bounds = Span(fade.bounds, shape.bounds);
    fade.bounds = Overlap(fade.bounds, {{0, 0}, m_view.GetPixelSize()});
}

// Shapes beside each other need not become one picture first.
void Painter::MakeClearer(std::span<Shape> shapes, float alpha)
{
    const auto reduce = [alpha](Uint8& channel) { channel = static_cast<Uint8>(std::lround(static_cast<float>(channel) * alpha)); };
    for (Shape& shape : shapes) {
        shape.fade = m_fade;
        for (std::size_t i = shape.firstCorner; i < shape.endCorner; i++) {
            SDL_Color& color = m_collected->corners[i].color;
            reduce(color.a);
            if (!m_pictures.IsPremultiplied())
                continue;
            reduce(color.r);
            reduce(color.g);
            reduce(color.b);
        }
    }
}

void Painter::Finish()
{
    m_pictures.Update();
    Locate();
    if (m_pictures.WaitForMissing())
        Locate();
    m_calls->Build(*m_collected, m_view.GetPixelSize());
    m_collected->Clear();
}

void Painter::Locate()
{
    std::vector<Shape>& shapes = m_collected->shapes;
    const auto locate = [this](Shape& shape) { shape.region = m_pictures.Locate(*shape.picture, shape.pixelsPerUnit); };
    for (Shape& shape : shapes)
        if (shape.isBackground)
            locate(shape);
    const auto cover = FindCover(shapes, m_view.GetPixelSize());
    for (std::size_t i = 0; i < shapes.size(); i++) {
        const bool isCovered = std::pair(shapes[i].key, i) < cover;
        // Below a cover no pictures are needed, except those that the program made: somebody still holds them, such as texts their letters.
        if (!isCovered || shapes[i].picture->GetName().IsEmpty())
            locate(shapes[i]);
        if (isCovered)
            shapes[i].region = nullptr;
    }
}

void Painter::Submit()
{
    const float blur = m_view.GetCamera(CameraKind::Level).blur;
    if (blur > 0)
        SDL_RenderCopy(&m_renderer, &Smear(*m_blur, blur, [this] { m_calls->Submit(CameraKind::Level); }), nullptr, nullptr);
    else
        m_calls->Submit(CameraKind::Level);
    m_calls->Submit(CameraKind::Interface);
}

SDL_Texture& Painter::Smear(Blur& blur, float radius, const std::function<void()>& paint)
{
    const Vec2 size = m_view.GetPixelSize();
    return blur.Apply(static_cast<int>(size.x), static_cast<int>(size.y), radius * View::CANVAS_UNIT * m_view.GetPixelsPerUnit(), paint);
}

std::unique_ptr<Picture> Painter::CopyBlurred(float radius)
{
    // One of its own, because the level in the frame may be blurred already.
    Blur blur(m_renderer);
    Smear(blur, radius, [this] { Submit(); });
    return m_pictures.Adopt(*blur.TakeResult(), m_view.GetCanvasSize());
}

void Painter::ForgetTextures()
{
    m_blur = std::make_unique<Blur>(m_renderer);
    m_calls = std::make_unique<DrawCalls>(m_renderer, m_pictures.IsPremultiplied());
}

int Painter::GetDrawCalls() const { return m_calls->GetCount(); }

Pixels Painter::Photograph()
{
    Pixels pixels{static_cast<int>(m_view.GetPixelSize().x), static_cast<int>(m_view.GetPixelSize().y), {}};
    pixels.rgba.resize(static_cast<std::size_t>(pixels.width * pixels.height * 4));
    // Painted anew, because what a window shows cannot be read back everywhere.
    SDL_Texture* target = SDL_CreateTexture(&m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, pixels.width, pixels.height);
    SDL_SetRenderTarget(&m_renderer, target);
    SDL_SetRenderDrawColor(&m_renderer, 0, 0, 0, 255);
    SDL_RenderClear(&m_renderer);
    Submit();
    const int failed = SDL_RenderReadPixels(&m_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, pixels.rgba.data(), pixels.width * 4);
    SDL_SetRenderTarget(&m_renderer, nullptr);
    SDL_DestroyTexture(target);
    if (failed)
        throw std::runtime_error(std::string("the frame cannot be read: ") + SDL_GetError());
    return pixels;
}

void Painter::SavePng(const std::string& file) { engine::SavePng(Photograph(), file); }

}
