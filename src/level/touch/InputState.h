#pragma once
#include "engine/core/Easing.h"
#include "engine/core/Object.h"
#include "level/touch/InputFilter.h"
#include "level/touch/InputVelocity.h"
#include <optional>
#include <string>

namespace engine {
class Input;
class SceneObject;
class View;
}

namespace zarn {

// What the player does with the grid.
enum class InputAction { None, Aim, Shoot, SwapBubble, Cancel };

// The faster a finger moves, the fewer of its last positions count: the share of them, over the speed's share of the highest.
struct SensitivityCurve {
    std::string id = {};
    engine::Curve curve = {};
};
BOOST_DESCRIBE_STRUCT(SensitivityCurve, (), (id, curve))

// Finds out whether a touch aims above the catapult, pulls back below it, swaps the waiting bubbles or does nothing, and where it aims.
class InputState {
public:
    enum class AimStyle { NotKnown, AboveCatapult, BelowCatapult };

    struct Tuning {
        SensitivityCurve sensitivityCurve = {};
        // In world units a second.
        float maxVelocity = 15;
        float velocityTimeWindow = 0.25F;
    };
    struct Result {
        engine::Vec2 point = {};
        InputAction action = InputAction::None;
    };

    InputState(const engine::Input& input, const engine::View& view, const engine::Clock& clock, const engine::SceneObject& shotSource,
        const engine::SceneObject& carousel, Tuning tuning);

    // Once in a frame, before the result is asked for.
    void Update();
    // A touch that has ended gives the same result until the next one begins.
    Result GetInput(float discardWindow, float averagingWindow, InputAverage method);
    void Reset();

    AimStyle GetCurrentAimStyle() const { return m_aimStyle; }
    // Aims at this place in the world until the player touches the screen.
    void SetOverrideInput(engine::Vec2 point) { m_overrideInput = point; }
    Tuning& GetTuning() { return m_tuning; }

private:
    enum class PressState { None, OverUI, BeginPress, OnPress, EndPress };
    struct Place {
        // Where the aim goes, and where the finger is.
        engine::Vec2 point = {};
        engine::Vec2 raw = {};
    };

    void OnBeginTouch();
    void OnTouch();
    bool IsHeld() const { return m_pressState == PressState::BeginPress || m_pressState == PressState::OnPress; }
    void Insert(engine::Vec2 point);
    std::optional<Place> GetCurrentInput();
    void DetermineAimStyle(engine::Vec2 point);
    AimStyle PositionToAimStyle(engine::Vec2 point) const;
    InputAction DetermineAction(engine::Vec2 raw) const;

    const engine::Input& m_input;
    const engine::View& m_view;
    // Both move while the level comes in.
    engine::Ref<const engine::SceneObject> m_shotSource;
    engine::Ref<const engine::SceneObject> m_carousel;
    Tuning m_tuning;
    InputFilter m_inputFilter;
    InputVelocity m_inputVelocity;
    std::optional<engine::Vec2> m_overrideInput;
    AimStyle m_aimStyle = AimStyle::NotKnown;
    PressState m_pressState = PressState::None;
    InputAction m_action = InputAction::None;
};

}
