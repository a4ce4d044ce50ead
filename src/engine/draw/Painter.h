#pragma once
#include "engine/draw/View.h"
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

struct SDL_Renderer;
struct SDL_Texture;

namespace engine {

class Blur;
class DrawCalls;
class Picture;
class Pictures;
struct Corner;
struct Pixels;
struct Shape;
struct ShapeList;

enum class Blending { Normal, Additive };
BOOST_DESCRIBE_ENUM(Blending, Normal, Additive)

// Where something lies: the level camera's things below the interface's, then higher layers and orders on top,
// then smaller depths, then what was painted later.
struct Stacking {
    CameraKind camera = CameraKind::Level;
    int layer = 0;
    int order = 0;
    float depth = 0;
};

struct Paint {
    Stacking stacking{};
    // Multiplied with the picture's colors.
    Color color{};
    Blending blending = Blending::Normal;
    bool flipX = false;
    bool flipY = false;
    // One of the pieces of a background that leaves no gaps. Once they are there and fill the window, nothing below them is painted.
    bool isBackground = false;
};

enum class FillKind { Horizontal, Vertical, Radial };
BOOST_DESCRIBE_ENUM(FillKind, Horizontal, Vertical, Radial)

// How a bar, a ring or a pie fills up.
struct Filling {
    FillKind kind = FillKind::Horizontal;
    // From 0, nothing, to 1, all.
    float amount = 1;
    // Fills from the right or from above; a radial one turns counter-clockwise instead of clockwise.
    bool reverse = false;
    // Where a radial filling starts, in degrees clockwise from the top.
    float start = 0;
};

// What a mesh shows at the left and right ends of its picture: the clear rim that keeps edges soft, or no rim, because there the picture
// begins anew.
enum class MeshEnds { Soft, Seamless };

// A corner of a mesh: in the world, and on the picture, whose lower left corner is (0, 0) and upper right one (1, 1).
struct MeshPoint {
    Vec2 position;
    Vec2 texture;
    Color color{};
};

// Collects the shapes of a frame, sorts them, and hands them to the graphics card in few calls.
// Areas are in the units of the given transform, which leads to the world.
class Painter {
public:
    static constexpr Rect WHOLE{{0, 0}, {1, 1}};

    Painter(SDL_Renderer& renderer, Pictures& pictures, const View& view);
    ~Painter();

    // Stretches the picture, or the part of it given in shares from its lower left corner, over the area.
    void DrawPicture(const Picture& picture, const Transform& world, const Rect& area, const Paint& paint, const Rect& part = WHOLE);
    // Stretches only what lies inside the picture's margins, whose units measure so many of the area's.
    void DrawSliced(const Picture& picture, const Transform& world, const Rect& area, const Paint& paint, float unit = 1);
    void DrawFilled(const Picture& picture, const Transform& world, const Rect& area, const Paint& paint, const Filling& filling);
    // The picture in its own size, with its lower edge at this height. Its lowest and uppermost lines go on to the ends of the area. Without
    // the soft rims of their sides, neighbors meet without a line between them.
    void DrawExtended(const Picture& picture, const Transform& world, const Rect& area, float bottom, const Paint& paint);
    // One plain color.
    void DrawPlain(const Transform& world, const Rect& area, const Paint& paint);
    // Triangles, three indices each.
    void DrawMesh(
        const Picture& picture, std::span<const MeshPoint> points, std::span<const int> indices, const Paint& paint, MeshEnds ends = MeshEnds::Soft);

    // Until the matching PopClip, only what lies in this part of the world is seen; clips within clips narrow down.
    void PushClip(const Rect& world);
    void PopClip();
    // Until the matching pop, everything lies here, whatever it says itself, so that what a canvas holds stays together.
    void PushStacking(const Stacking& stacking) { m_stackings.push_back(stacking); }
    void PopStacking() { m_stackings.pop_back(); }
    // Until the matching pop, all colors are multiplied with this one, and with those around it.
    void PushTint(const Color& tint) { m_tints.push_back(tint * GetTint()); }
    void PopTint() { m_tints.pop_back(); }
    // Until the matching pop, everything is seen as one picture that is more or less clear: nothing shines through what lies above it.
    // While something of the group overlaps, that takes a texture as large as the screen. If other things lie between its layers, those
    // below and above them fade each for themselves.
    void PushFade(float alpha);
    void PopFade();
    // From here on, everything lies so many layers higher, and keeps its order. The same number below zero takes it back.
    void Lift(int layers) { m_lift += layers; }

    // All that was collected is a frame now.
    void Finish();
    // Paints the last finished frame, as often as somebody wants to see it.
    void Submit();
    Pixels Photograph();
    // The same smeared by so many canvas units, to lie behind a screen that opens. Stretch it over the view.
    std::unique_ptr<Picture> CopyBlurred(float radius);
    void SavePng(const std::string& file);

    // Before the textures that the last frame was painted with end.
    void ForgetTextures();

    const View& GetView() const { return m_view; }
    int GetDrawCalls() const;

private:
    struct Line;
    struct Pen;
    struct OpenFade {
        int around = 0;
        std::size_t firstShape = 0;
    };

    void DrawPie(const Picture& picture, const Transform& world, const Rect& area, const Paint& paint, const Filling& filling, float amount);
    Color GetTint() const { return m_tints.empty() ? Color() : m_tints.back(); }
    // Starts a shape whose places are in the units of the given transform.
    Pen Begin(const Picture& picture, const Transform& world, const Paint& paint);
    void End();
    static void AddRim(std::span<Line> lines, float pixelsPerPlace);
    void AddGrid(const Pen& pen, const Rect& area, const Paint& paint, std::span<const Line> columns, std::span<const Line> rows);
    void AddPolygon(std::span<const Corner> corners);
    void AddPieces(std::span<const Corner> corners, const Rect& area);
    void AddFan(std::span<const Corner> corners);
    void MakeClearer(std::span<Shape> shapes, float alpha);
    void Locate();
    SDL_Texture& Smear(Blur& blur, float radius, const std::function<void()>& paint);

    SDL_Renderer& m_renderer;
    Pictures& m_pictures;
    const View& m_view;
    std::unique_ptr<Blur> m_blur;

    std::unique_ptr<ShapeList> m_collected;
    // The last finished frame.
    std::unique_ptr<DrawCalls> m_calls;

    std::vector<Rect> m_clips;
    std::vector<Stacking> m_stackings;
    std::vector<Color> m_tints;
    std::vector<OpenFade> m_openFades;
    // The innermost one.
    int m_fade;
    int m_lift = 0;
    // Of the shape that is being collected: the part of the screen that can show it, and whether it is there or nearby.
    Rect m_seen;
    bool m_isNear = false;
};

}
