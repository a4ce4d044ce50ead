#pragma once
#include "engine/draw/View.h"
#include "engine/ui/InputEvent.h"
#include "engine/ui/TouchTarget.h"
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class SceneTree;

// The first finger as those see it who look once in a frame, like the aim. Its last place stays known when it has gone.
struct PrimaryTouch {
    // In pixels, see View.
    Vec2 screen;
    bool isDown = false;
    // In this frame; a quick tap does both at once. A finger whose touch is canceled never goes up.
    bool wentDown = false;
    bool wentUp = false;
    // It came down on something that can be touched, or input was locked meanwhile; until it has gone up, it belongs there.
    bool isTaken = false;
};

// Brings the player's touches to the scene, once in a frame.
class Input {
public:
    // A finger that goes farther, in canvas units, drags.
    static constexpr float DRAG_THRESHOLD = 24;

    Input(SceneTree& tree, const View& view);

    // Waits for the frame's input step.
    void Push(const InputEvent& event) { m_queue.push_back(event); }
    // What a quick finger does at that place of the interface, for tests and tools.
    void Tap(Vec2 world);
    // The same for a button, by its name or by the end of its path: "Row 2/Buy". Throws when no finger could do it.
    void TapButton(std::string_view button);
    // Returns what kept the finger from it; empty when it was tapped.
    std::string TryToTap(const SceneObject& button);
    // What keeps a finger from tapping the button; empty when nothing does.
    std::string FindObstacle(const SceneObject& button) const;

    // While any lock says yes, nothing that begins reaches the scene, and what has begun ends without effect.
    // The locks are asked for each event, so that a second tap within a frame finds what the first has closed.
    void AddLock(std::function<bool()> isLocked) { m_locks.push_back(std::move(isLocked)); }
    bool IsLocked() const;

    // The back key goes to the newest listener whose owner runs. One that returns false passes it on to the one before.
    void ListenToBack(Component& owner, std::function<bool()> onBack);
    void StopListeningToBack(const Component& owner);

    // Whether a key went down in this frame. The back key is not seen here while input is locked.
    bool IsPressed(Key key) const;
    // Whether any finger touches the screen, or the mouse button is held.
    bool IsTouched() const { return !m_touches.empty(); }
    const PrimaryTouch& GetPrimaryTouch() const { return m_primary; }

private:
    // One finger on the screen, from its coming down to its going up.
    struct Touch {
        int pointer = 0;
        Vec2 start;
        Vec2 last;
        CameraKind camera = CameraKind::Interface;
        // What was hit, who took the press, who drags.
        Ref<TouchTarget> hit{};
        Ref<TouchTarget> pressed{};
        Ref<TouchTarget> dragged{};
        bool mayClick = false;
        bool mayDrag = false;
    };
    struct BackListener {
        Ref<Component> owner;
        std::function<bool()> onBack;
    };

    void Dispatch();
    void Handle(const InputEvent& event);
    void HandleTouch(const InputEvent& event);
    void Begin(const InputEvent& event);
    void Move(Touch& touch, Vec2 screen);
    void LeavePressed(Touch& touch, const PointerEvent& what);
    void End(Touch& touch, bool mayClick);
    void Roll(const InputEvent& event);
    void PressKey(Key key);

    PointerEvent Describe(const Touch& touch, Vec2 screen) const;
    float GetPixelsPerCanvasUnit() const;

    SceneTree& m_tree;
    const View& m_view;
    std::vector<InputEvent> m_queue;
    std::vector<InputEvent> m_current;
    std::vector<Touch> m_touches;
    PrimaryTouch m_primary;
    std::vector<Key> m_pressed;
    std::vector<std::function<bool()>> m_locks;
    std::vector<BackListener> m_backListeners;
    Connection m_frames;
};

}
