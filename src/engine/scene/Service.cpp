/*
 * Forwards to the runtime from here, because the header only declares Runtime, Clock and the
 * routine types.
 */
#include "engine/scene/Service.h"
#include "engine/core/Runtime.h"

namespace engine {

const Clock& Service::GetClock() const { return m_runtime.GetClock(); }
SignalHub& Service::GetSignals() const { return m_runtime.GetSignals(); }
RoutineHandle Service::BeginRoutine(Routine routine) { return m_runtime.GetRoutines().Begin(*this, std::move(routine)); }

}
