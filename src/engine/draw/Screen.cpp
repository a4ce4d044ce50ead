#include "engine/draw/Screen.h"
#include "engine/core/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include <SDL.h>
#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace engine {

namespace {

// Video stays up until the process ends. To start it takes longer than all else here, and the drivers would be loaded
// anew for every screen.
void StartVideo(bool headless)
{
    if (SDL_WasInit(SDL_INIT_VIDEO))
        return;
    if (headless) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        // The threads of the software driver for OpenGL now and then write into memory that it has freed.
        SDL_setenv("LP_NUM_THREADS", "0", 1);
    }
    if (SDL_InitSubSystem(SDL_INIT_VIDEO))
        throw std::runtime_error(std::string("there is no screen to draw on: ") + SDL_GetError());
    // SDL would rather play unseen than say that there is no display.
    if (!headless && !std::getenv("SDL_VIDEODRIVER") && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("there is no display for a window; --headless with --screenshot does without");
    }
    SDL_GL_LoadLibrary(nullptr);
}

// A window that is higher than the desktop could neither be moved nor seen as a whole.
Vec2 FitDesktop(Vec2 size)
{
    constexpr float WITHOUT_TITLE = 0.93F;
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(0, &desktop))
        return size;
    return size * std::min({static_cast<float>(desktop.w) / size.x, static_cast<float>(desktop.h) * WITHOUT_TITLE / size.y, 1.0F});
}

}

Screen::Screen(const ScreenOptions& options)
    : m_isHeadless(options.headless)
{
    StartVideo(options.headless);
    // The software renderer works everywhere, but is slow and leaves turned pictures with rough edges.
    Open(options, "opengl");
    // An old card, or one at the other end of a network, may not draw into textures, as the pictures need it.
    if (m_renderer && !SDL_RenderTargetSupported(m_renderer)) {
        Close();
        SDL_SetError("OpenGL cannot draw into textures");
    }
    if (!m_renderer) {
        LogWarning(std::string("drawing without a graphics card: ") + SDL_GetError());
        Close();
        Open(options, "software");
    }
    if (!m_renderer) {
        Close();
        throw std::runtime_error(std::string("the window cannot be drawn in: ") + SDL_GetError());
    }
    // Nothing shows the frames of a headless run, so the driver would gather their commands until memory runs short.
    if (options.headless && SDL_GL_GetCurrentContext())
        m_flush = reinterpret_cast<void (*)()>(SDL_GL_GetProcAddress("glFlush"));
    m_pictures = std::make_unique<Pictures>(*m_renderer, PicturesOptions{options.artFolder, options.cacheFolder, options.headless});
    m_painter = std::make_unique<Painter>(*m_renderer, *m_pictures, m_view);
    Update();
}

Screen::~Screen()
{
    m_painter.reset();
    m_pictures.reset();
    Close();
}

void Screen::Open(const ScreenOptions& options, const char* driver)
{
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, driver);
    // SDL hands every call to the driver at once when a driver was chosen by name, unless it is told not to.
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    // Otherwise the software renderer hands over the finished picture to OpenGL, which may show nothing of it.
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    const Uint32 flags = options.headless ? 0 : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    const Vec2 wanted{static_cast<float>(options.width), static_cast<float>(options.height)};
    const Vec2 size = options.headless ? wanted : FitDesktop(wanted);
    m_window = SDL_CreateWindow(
        options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.x), static_cast<int>(size.y), flags);
    if (m_window)
        m_renderer = SDL_CreateRenderer(m_window, -1, options.headless ? 0 : SDL_RENDERER_PRESENTVSYNC);
}

void Screen::Close()
{
    if (m_renderer)
        SDL_DestroyRenderer(std::exchange(m_renderer, nullptr));
    if (m_window)
        SDL_DestroyWindow(std::exchange(m_window, nullptr));
}

void Screen::Update()
{
    int width = 0;
    int height = 0;
    SDL_GetRendererOutputSize(m_renderer, &width, &height);
    if (width > 0 && height > 0)
        m_view.SetPixelSize({static_cast<float>(width), static_cast<float>(height)});
    m_pictures->SetPixelsPerCanvasUnit(m_view.GetPixelsPerUnit() * View::CANVAS_UNIT);
}

void Screen::Show()
{
    SDL_SetRenderDrawColor(m_renderer, 0, 0, 0, 255);
    SDL_RenderClear(m_renderer);
    m_painter->Finish();
    if (!m_isHeadless)
        m_painter->Submit();
    if (m_paintOverlay)
        m_paintOverlay();
    SDL_RenderPresent(m_renderer);
    if (m_flush)
        m_flush();
}

void Screen::Resize(int width, int height)
{
    SDL_SetWindowSize(m_window, width, height);
    Update();
}

bool Screen::IsVSyncOn() const
{
    SDL_RendererInfo info{};
    return SDL_GetRendererInfo(m_renderer, &info) == 0 && (info.flags & SDL_RENDERER_PRESENTVSYNC) != 0;
}

void Screen::TurnVSyncOff() { SDL_RenderSetVSync(m_renderer, 0); }

void Screen::Restore()
{
    m_painter->ForgetTextures();
    m_pictures->Restore();
}

Vec2 Screen::PointToScreen(Vec2 point) const
{
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(m_window, &width, &height);
    const Vec2 pixels = m_view.GetPixelSize();
    return {point.x * pixels.x / static_cast<float>(width), pixels.y - point.y * pixels.y / static_cast<float>(height)};
}

}
