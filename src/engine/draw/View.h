#pragma once
#include "engine/core/Geometry.h"

namespace engine {

enum class CameraKind { Level, Interface };
BOOST_DESCRIBE_ENUM(CameraKind, Level, Interface)

// Looks straight at the plane of the game. At rest every camera shows the same place.
struct Camera {
    Vec2 position;
    Vec2 shake;
    float zoom = 1;
    // How far a blurred camera smears its picture, in canvas units.
    float blur = 0;
};

// What the window shows of the world. The playable frame always fits; taller or wider windows show more around it.
//
// Three planes, all with y upwards: the world; the screen in pixels from the window's lower left corner; and the
// view, where the lower left corner is (0, 0) and the upper right one (1, 1).
class View {
public:
    static constexpr Vec2 FRAME{7.875F, 14};
    // A canvas is laid out in units of this size, 1080 x 1920 of them in the playable frame.
    static constexpr float CANVAS_UNIT = FRAME.y / 1920;

    void SetPixelSize(Vec2 pixels) { m_pixels = pixels; }
    Vec2 GetPixelSize() const { return m_pixels; }
    // The world's width and height that a resting camera shows.
    Vec2 GetWorldSize() const { return m_pixels / GetPixelsPerUnit(); }
    // The same in canvas units.
    Vec2 GetCanvasSize() const { return GetWorldSize() / CANVAS_UNIT; }
    float GetPixelsPerUnit() const;

    Camera& GetCamera(CameraKind kind) { return m_cameras[static_cast<int>(kind)]; }
    const Camera& GetCamera(CameraKind kind) const { return m_cameras[static_cast<int>(kind)]; }

    Vec2 WorldToScreen(Vec2 world, CameraKind kind = CameraKind::Interface) const;
    Vec2 ScreenToWorld(Vec2 screen, CameraKind kind = CameraKind::Interface) const;
    Vec2 ScreenToView(Vec2 screen) const { return {screen.x / m_pixels.x, screen.y / m_pixels.y}; }
    Vec2 ViewToScreen(Vec2 view) const { return {view.x * m_pixels.x, view.y * m_pixels.y}; }
    Vec2 WorldToView(Vec2 world, CameraKind kind = CameraKind::Interface) const { return ScreenToView(WorldToScreen(world, kind)); }
    Vec2 ViewToWorld(Vec2 view, CameraKind kind = CameraKind::Interface) const { return ScreenToWorld(ViewToScreen(view), kind); }

private:
    Vec2 m_pixels{1080, 1920};
    Camera m_cameras[2];
};

}
