#pragma once
#include "engine/core/Signal.h"

namespace zarn {

// See puzzle/LevelSignals.h.
namespace GameSignals {

using engine::Signal;

struct AudioSettingsChanged : Signal<> { };

}

}
