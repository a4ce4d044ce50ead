#pragma once
#include "engine/core/Routine.h"

namespace zarn {

// A routine that its owner steps, and that rests while the owner does not: `m_entryRoutine.Step()` until it says false.
using ManualRoutine = engine::RoutineStepper;

// Runs the routines of services, which are no components: `runtime.GetRoutines().Begin(CoRefill())`. They outlive every screen.
using RoutineRunner = engine::Routines;

}
