#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Object.h"
#include "engine/core/Signal.h"
#include <algorithm>
#include <functional>
#include <string>

union SDL_Event;
struct SDL_Texture;
struct ImDrawData;
struct ImGuiContext;

namespace engine {

class Screen;
class WindowEvents;

// Shows the tools of development over the game, made with Dear ImGui. While it is closed it costs nothing.
//
//     gui.Open([] {
//         if (ImGui::Button("Win"))
//             ...
//     });
class DebugGui {
public:
    // Without a font file, the library writes with its own small letters.
    DebugGui(Screen& screen, WindowEvents& events, std::string fontFile = {});
    DebugGui(const DebugGui&) = delete;
    DebugGui& operator=(const DebugGui&) = delete;
    ~DebugGui();

    // Calls this in every frame, to say what the tools look like and what they do.
    void Open(std::function<void()> describe);
    void Close();
    bool IsOpen() const { return static_cast<bool>(m_describe); }

    // How much larger than on a window 360 points wide everything is, so that a finger can use it on any device.
    static float GetScale(Vec2 windowSize) { return std::min(std::min(windowSize.x, windowSize.y) / 360, 3.0F); }

private:
    void Start();
    void MakeLetters();
    void DropLetters();
    // Returns whether the event was meant for the tools, not for the game.
    bool Take(const SDL_Event& event);
    // The same for a mouse or finger at this point of the window.
    bool TakePointer(Vec2 point, bool isDown);
    bool IsOnTools(Vec2 point) const;
    void Paint();
    void PaintLists(const ImDrawData& data);

    Screen& m_screen;
    // Tools may close when the window has gone already.
    Ref<WindowEvents> m_events;
    const std::string m_fontFile;
    std::function<void()> m_describe;
    ImGuiContext* m_context = nullptr;
    SDL_Texture* m_letters = nullptr;
    // For which scale the letters were drawn.
    float m_lettersScale = 1;
    Connection m_losses;
    // A quick tap goes down and up within one frame, and counts all the same.
    bool m_isDown = false;
    bool m_wasDown = false;
    // What began on the tools ends there.
    bool m_isTaken = false;
};

}
