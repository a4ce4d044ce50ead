#pragma once
#include "engine/core/Easing.h"
#include "engine/core/Geometry.h"
#include "engine/scene/NamedCall.h"
#include <string>
#include <vector>

namespace zarn {

// A piece of animation for a screen, from a file in content/sequences: how a panel pops up, or a row of buttons flies in. It says where
// things come from or go to, measured from where they stand, so any screen that has the same parts can play it:
//
//     {
//         "elements": [
//             {"targetPath": "Frame", "duration": 0.4, "actions": [{"type": "Scale", "vector": [0.5, 0.5], "easing": "OutBack"}]},
//             {"targetPath": "Frame/Title", "delay": 0.1, "duration": 0.2, "actions": [{"type": "Fade", "amount": 0}]},
//             {"duration": 0.3, "actions": [{"type": "Event", "event": "Frame:Boink"}]}
//         ]
//     }
struct UIAnimSequence {
    enum class ActionType {
        // From away by the vector to where the target stands.
        Move,
        // By the amount, in degrees.
        RotateZ,
        // The vector is the scale.
        Scale,
        // By the amount, along the travel direction.
        Fly,
        // The amount is the alpha. Children fade along only if the target has an ElementGroup.
        Fade,
        // These three happen when the step's time is over.
        Show,
        Hide,
        Event,
        // By up to the vector, so often in a second as the amount says.
        Shake,
    };
    // From the given state to what the target is, or from there to the given state.
    enum class Direction { From, To };
    enum class TravelDirection { Left, Right, Up, Down };

    struct SequenceAction {
        ActionType type = ActionType::Move;
        engine::Easing easing = engine::Easing::OutQuad;
        engine::Curve curve{};
        engine::Vec2 vector{};
        float amount = 0;
        Direction direction = Direction::From;
        TravelDirection travelDirection = TravelDirection::Left;
        // What to call, as in a button: "Frame:ThrowSparks".
        engine::CallText event{};
    };

    struct SequenceStep {
        // Starts together with the last step that is not linked; otherwise when all before it have ended.
        bool linkToPrevious = false;
        // From the player's object; empty for the object itself.
        std::string targetPath{};
        float delay = 0;
        float duration = 0;
        std::vector<SequenceAction> actions{};
    };

    std::vector<SequenceStep> elements{};
};
BOOST_DESCRIBE_ENUM(UIAnimSequence::ActionType, Move, RotateZ, Scale, Fly, Fade, Show, Hide, Event, Shake)
BOOST_DESCRIBE_ENUM(UIAnimSequence::Direction, From, To)
BOOST_DESCRIBE_ENUM(UIAnimSequence::TravelDirection, Left, Right, Up, Down)
BOOST_DESCRIBE_STRUCT(UIAnimSequence::SequenceAction, (), (type, easing, curve, vector, amount, direction, travelDirection, event))
BOOST_DESCRIBE_STRUCT(UIAnimSequence::SequenceStep, (), (linkToPrevious, targetPath, delay, duration, actions))
BOOST_DESCRIBE_STRUCT(UIAnimSequence, (), (elements))

}
