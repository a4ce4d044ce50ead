#pragma once
#include "engine/core/Geometry.h"

namespace engine {

// A key that writes a sign has that sign's number, as in Key('d').
enum class Key : int { None = 0, Enter = 13, Back = 27, PageUp = 256, PageDown, Left, Right, Up, Down };

// What hands and keyboard do, as the window reports it or a test makes it up.
struct InputEvent {
    enum class Kind { Down, Move, Up, Cancel, Wheel, KeyDown, KeyUp };
    static constexpr int ALL_POINTERS = -1;

    Kind kind = Kind::Move;
    // 0 is the mouse and the first finger. Only what is canceled may concern all of them.
    int pointer = 0;
    // In the screen's pixels, see View.
    Vec2 screen{};
    // In canvas units; positive is right and up.
    Vec2 wheel{};
    Key key = Key::None;
};

}
