/*
 * Drains SDL's queue and turns events into calls on the runtime, the screen or the input. Poll
 * offers an event to the filter first; what the filter leaves goes through Handle, which picks a
 * handler by type. The mouse, finger and key handlers translate positions and codes and push input
 * events, while the window handler pauses, resumes or cancels pointers. The list of fingers lasts
 * between events, so that a finger keeps its number from down to up.
 */
#include "engine/ui/WindowEvents.h"
#include "engine/core/Runtime.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Input.h"
#include <SDL.h>
#include <algorithm>

namespace engine {

namespace {

// What one notch of a wheel scrolls, in canvas units; trackpads report small parts of a notch.
constexpr float NOTCH = 130;

constexpr std::int64_t NO_FINGER = -1;

// Arrows, page keys and Back have SDL codes far above 127, so they need cases of their own. Codes
// 1 to 127 pass through unchanged, as 'a' becomes Key(97), and the rest are None.
Key ToKey(SDL_Keycode code)
{
    switch (code) {
    case SDLK_AC_BACK:
        return Key::Back;
    case SDLK_PAGEUP:
        return Key::PageUp;
    case SDLK_PAGEDOWN:
        return Key::PageDown;
    case SDLK_LEFT:
        return Key::Left;
    case SDLK_RIGHT:
        return Key::Right;
    case SDLK_UP:
        return Key::Up;
    case SDLK_DOWN:
        return Key::Down;
    default:
        return code > 0 && code < 128 ? Key(code) : Key::None;
    }
}

}

WindowEvents::WindowEvents(Screen& screen, Input& input, Runtime& runtime)
    : m_screen(screen)
    , m_input(input)
    , m_runtime(runtime)
{
    // Touches and mouse come as what they are, not a second time as each other.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
}

void WindowEvents::Poll()
{
    SDL_Event event;
    while (SDL_PollEvent(&event))
        if (!m_takes || !m_takes(event))
            Handle(event);
}

// The null pointer leaves the event in the queue, so the next Poll still finds it.
void WindowEvents::Wait() { SDL_WaitEvent(nullptr); }

void WindowEvents::Handle(const SDL_Event& event)
{
    switch (event.type) {
    case SDL_QUIT:
        return m_runtime.Quit();
    case SDL_WINDOWEVENT:
        return HandleWindow(event.window.event);
    case SDL_APP_WILLENTERBACKGROUND:
        return m_runtime.Pause();
    case SDL_APP_DIDENTERFOREGROUND:
        return m_runtime.Resume();
    case SDL_RENDER_TARGETS_RESET:
    case SDL_RENDER_DEVICE_RESET:
        return m_screen.Restore();
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
    case SDL_MOUSEMOTION:
    case SDL_MOUSEWHEEL:
        return HandleMouse(event);
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_FINGERMOTION:
        return HandleFinger(event);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return HandleKey(event);
    default:
        return;
    }
}

void WindowEvents::HandleWindow(int what)
{
    switch (what) {
    case SDL_WINDOWEVENT_FOCUS_LOST:
        // Another window may get to hear that the finger has gone.
        return m_input.Push({.kind = InputEvent::Kind::Cancel, .pointer = InputEvent::ALL_POINTERS});
    case SDL_WINDOWEVENT_MINIMIZED:
        return m_runtime.Pause();
    // Focus can return without a minimize before it, so Resume may come with no Pause to match.
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        return m_runtime.Resume();
    default:
        return;
    }
}

void WindowEvents::HandleMouse(const SDL_Event& event)
{
    const auto at = [this](int x, int y) { return m_screen.PointToScreen({static_cast<float>(x), static_cast<float>(y)}); };
    if (event.type == SDL_MOUSEWHEEL) {
        // The precise values keep fractions of a notch: a preciseY of 0.5 becomes 65 canvas units.
        const Vec2 way{event.wheel.preciseX, event.wheel.preciseY};
        m_input.Push({.kind = InputEvent::Kind::Wheel, .screen = at(event.wheel.mouseX, event.wheel.mouseY), .wheel = way * NOTCH});
    } else if (event.type == SDL_MOUSEMOTION) {
        m_input.Push({.kind = InputEvent::Kind::Move, .screen = at(event.motion.x, event.motion.y)});
    } else if (event.button.button == SDL_BUTTON_LEFT) {
        const auto kind = event.type == SDL_MOUSEBUTTONDOWN ? InputEvent::Kind::Down : InputEvent::Kind::Up;
        m_input.Push({.kind = kind, .screen = at(event.button.x, event.button.y)});
    }
}

void WindowEvents::HandleFinger(const SDL_Event& event)
{
    // Fingers on a trackpad do not point at the screen; they move the mouse and the wheel.
    const SDL_TouchDeviceType device = SDL_GetTouchDeviceType(event.tfinger.touchId);
    if (device == SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE || device == SDL_TOUCH_DEVICE_INDIRECT_RELATIVE)
        return;
    using Kind = InputEvent::Kind;
    const Kind kind = event.type == SDL_FINGERDOWN ? Kind::Down : event.type == SDL_FINGERUP ? Kind::Up : Kind::Move;
    const int pointer = GetPointer(event.tfinger.fingerId);
    // SDL gives fingers as fractions of the window with y from the top, while the view counts from
    // the bottom: 0.25 becomes 0.75.
    m_input.Push({.kind = kind, .pointer = pointer, .screen = m_screen.GetView().ViewToScreen({event.tfinger.x, 1 - event.tfinger.y})});
    // The number is freed only after the push, so the Up still carries the one that the Down had.
    if (kind == Kind::Up)
        m_fingers[static_cast<std::size_t>(pointer)] = NO_FINGER;
}

// Looks for the finger's own place first, then for a freed one, then appends. With fingers 0 and 1
// down, lifting the first lets the next one take 0 while the other keeps 1. The list never
// shrinks.
int WindowEvents::GetPointer(std::int64_t finger)
{
    auto place = std::ranges::find(m_fingers, finger);
    if (place == m_fingers.end())
        place = std::ranges::find(m_fingers, NO_FINGER);
    if (place == m_fingers.end())
        place = m_fingers.insert(place, finger);
    *place = finger;
    return static_cast<int>(place - m_fingers.begin());
}

void WindowEvents::HandleKey(const SDL_Event& event)
{
    // A held key sends KeyDown again and again; those repeats are dropped here.
    if (event.key.repeat == 0)
        m_input.Push({.kind = event.type == SDL_KEYDOWN ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp, .key = ToKey(event.key.keysym.sym)});
}

}
