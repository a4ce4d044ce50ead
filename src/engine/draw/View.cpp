/*
 * Converts points between world and screen through a camera; the two formulas must stay inverse to
 * each other.
 */
#include "engine/draw/View.h"
#include <algorithm>

namespace engine {

// The smaller ratio lets the whole frame fit: 1080 x 2400 pixels give 137.1, not 171.4.
float View::GetPixelsPerUnit() const { return std::min(m_pixels.x / FRAME.x, m_pixels.y / FRAME.y); }

Vec2 View::WorldToScreen(Vec2 world, CameraKind kind) const
{
    const Camera& camera = GetCamera(kind);
    return (world - camera.position - camera.shake) * (camera.zoom * GetPixelsPerUnit()) + m_pixels / 2;
}

Vec2 View::ScreenToWorld(Vec2 screen, CameraKind kind) const
{
    const Camera& camera = GetCamera(kind);
    return (screen - m_pixels / 2) / (camera.zoom * GetPixelsPerUnit()) + camera.position + camera.shake;
}

}
