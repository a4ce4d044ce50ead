#pragma once
#include "engine/draw/View.h"
#include <functional>
#include <memory>
#include <string>

struct SDL_Renderer;
struct SDL_Window;

namespace engine {

class Painter;
class Pictures;

struct ScreenOptions {
    std::string title{};
    // Of a window in points, as far as the desktop has room for it; without a window, pixels.
    int width = 540;
    int height = 960;
    // Draws into memory instead of a window, on machines with or without a display.
    bool headless = false;
    std::string artFolder{};
    // Where drawn pictures are kept for the next start; empty for nowhere.
    std::string cacheFolder{};
};

// The window and all that is needed to paint in it. Without a window everything works the same.
class Screen {
public:
    explicit Screen(const ScreenOptions& options);
    Screen(const Screen&) = delete;
    Screen& operator=(const Screen&) = delete;
    ~Screen();

    View& GetView() { return m_view; }
    Pictures& GetPictures() { return *m_pictures; }
    Painter& GetPainter() { return *m_painter; }

    // Follows the window's size, which the player may have changed. Call it first in a frame.
    void Update();
    // Paints what the painter has collected and shows it. Without a window nobody would see it, so only photographs are painted.
    void Show();
    // Comes over every finished picture, and paints with SDL itself. Photographs do not show it.
    void SetOverlay(std::function<void()> paint) { m_paintOverlay = std::move(paint); }
    void Resize(int width, int height);
    // Whether each frame waits for the display.
    bool IsVSyncOn() const;
    void TurnVSyncOff();
    // The graphics card has lost all textures.
    void Restore();

    // From the points in which events tell of the window, counted from its upper left corner, to the view's screen.
    Vec2 PointToScreen(Vec2 point) const;

    SDL_Window& GetWindow() { return *m_window; }
    SDL_Renderer& GetRenderer() { return *m_renderer; }

private:
    void Open(const ScreenOptions& options, const char* driver);
    void Close();

    const bool m_isHeadless;
    SDL_Window* m_window = nullptr;
    SDL_Renderer* m_renderer = nullptr;
    View m_view;
    std::unique_ptr<Pictures> m_pictures;
    std::unique_ptr<Painter> m_painter;
    std::function<void()> m_paintOverlay;
    void (*m_flush)() = nullptr;
};

}
