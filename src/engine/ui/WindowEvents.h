#pragma once
#include "engine/core/Object.h"
#include <cstdint>
#include <functional>
#include <vector>

union SDL_Event;

namespace engine {

class Input;
class Runtime;
class Screen;

// Tells the game what happens to its window: touches, mouse, wheel and keys, and the ways in which players leave.
class WindowEvents : public Object {
public:
    WindowEvents(Screen& screen, Input& input, Runtime& runtime);

    // Sees every event first; the game does not hear of those for which it returns true.
    void SetFilter(std::function<bool(const SDL_Event&)> takes) { m_takes = std::move(takes); }

    // Call it before each frame.
    void Poll();
    // Sleeps until there is something to poll.
    static void Wait();

private:
    void Handle(const SDL_Event& event);
    void HandleWindow(int what);
    void HandleMouse(const SDL_Event& event);
    void HandleFinger(const SDL_Event& event);
    void HandleKey(const SDL_Event& event);
    // Fingers are numbered from 0, and a number is free again when its finger has gone.
    int GetPointer(std::int64_t finger);

    Screen& m_screen;
    Input& m_input;
    Runtime& m_runtime;
    std::function<bool(const SDL_Event&)> m_takes;
    std::vector<std::int64_t> m_fingers;
};

}
