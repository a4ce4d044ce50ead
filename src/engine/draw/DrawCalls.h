#pragma once
#include "engine/draw/Fader.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Polygon.h"
#include <SDL_render.h>

namespace engine {

struct PictureRegion;

// Shapes that are seen as one picture, more or less clear.
struct Fade {
    static constexpr int NONE = -1;

    float alpha = 1;
    // The one that holds it.
    int around = NONE;
    Rect bounds{};
};

// One thing in the draw order: some triangles with the same picture.
struct Shape {
    // The whole draw order in one number.
    std::uint64_t key = 0;
    const Picture* picture = nullptr;
    float pixelsPerUnit = 1;
    Blending blending = Blending::Normal;
    MeshEnds ends = MeshEnds::Soft;
    bool isBackground = false;
    // The innermost one that it belongs to.
    int fade = Fade::NONE;
    // Its part of all corners and indices. There are none when it is only about to come into view.
    std::size_t firstCorner = 0;
    std::size_t endCorner = 0;
    std::size_t firstIndex = 0;
    std::size_t endIndex = 0;
    Rect bounds{};
    // None as long as the picture has not arrived, or if something covers it.
    const PictureRegion* region = nullptr;

    static std::uint64_t MakeKey(const Stacking& stacking);
    CameraKind GetCamera() const;
};

// What a frame has collected. Places are on the screen, in pixels from its lower left corner.
struct ShapeList {
    std::vector<Shape> shapes;
    std::vector<Corner> corners;
    std::vector<int> indices;
    // Those around others come first.
    std::vector<Fade> fades;

    void Clear();
};

// A frame as the graphics card takes it: shapes on the same texture go together, as far as the draw order allows it.
class DrawCalls {
public:
    // Premultiplied colors need no calls of their own to be added up.
    DrawCalls(SDL_Renderer& renderer, bool premultiplied);

    void Build(const ShapeList& list, Vec2 screen);
    void Submit(CameraKind camera);
    int GetCount() const { return static_cast<int>(m_calls.size()); }

private:
    struct Call {
        CameraKind camera = CameraKind::Level;
        SDL_Texture* texture = nullptr;
        Blending blending = Blending::Normal;
        int fade = Fade::NONE;
        Rect bounds{};
        std::size_t firstShape = 0;
        std::size_t lastShape = 0;
        std::size_t firstVertex = 0;
        std::size_t endVertex = 0;
        std::size_t firstIndex = 0;
        std::size_t endIndex = 0;
    };

    void Sort(const std::vector<Shape>& shapes);
    void Join(const std::vector<Shape>& shapes, std::size_t index);
    bool Covers(const Call& call, const std::vector<Shape>& shapes, const Rect& area) const;
    void Fill(Call& call, const ShapeList& list);
    void AddVertices(const Shape& shape, std::span<const Corner> corners);
    void Paint(const Call& call) const;
    bool IsWithin(int fade, int around) const;
    void BeginFades(int fade, int last);
    void EndFades(int fade, int next);

    SDL_Renderer& m_renderer;
    bool m_isPremultiplied;
    std::vector<std::pair<std::uint64_t, std::size_t>> m_order;
    // For each shape the one that follows it in its call.
    std::vector<std::size_t> m_next;
    std::vector<Call> m_calls;
    std::vector<SDL_Vertex> m_vertices;
    std::vector<int> m_indices;
    std::vector<Fade> m_fades;
    Fader m_fader;
    Vec2 m_screen;
};

}
