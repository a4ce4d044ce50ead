#pragma once
#include "engine/core/Object.h"
#include "engine/core/SignalHub.h"

namespace engine {

class Clock;
class Routine;
class RoutineHandle;
class Runtime;

// Lets a service hear and send the shared signals, and begin routines, as components do:
//
//     class Mailbox : public Service {
//     public:
//         using Service::Service;
//         void Initialize()
//         {
//             Listen<UserChanged>([this] { Load(); });
//         }
//     };
//
// Any class can be a service; only those that need this derive from it.
class Service : public Object {
public:
    explicit Service(Runtime& runtime)
        : m_runtime(runtime)
    {
    }

    // It hears no signal any more. Its container sees to that while all services still stand, since the members that its listeners use go
    // before those of this class.
    void Dispose() { m_connections.clear(); }

protected:
    Runtime& GetRuntime() const { return m_runtime; }
    const Clock& GetClock() const;

    // Only for what a container holds itself. A part that a service owns can do the rest.
    template <class SignalType, class Call> void Listen(Call call)
    {
        m_connections.push_back(GetSignals().Get<SignalType>().Listen(std::move(call)));
    }
    template <class SignalType, class... Args> void Dispatch(Args&&... args) const
    {
        GetSignals().Get<SignalType>().Dispatch(std::forward<Args>(args)...);
    }

    // Runs the first step at once.
    RoutineHandle BeginRoutine(Routine routine);

private:
    SignalHub& GetSignals() const;

    Runtime& m_runtime;
    std::vector<Connection> m_connections;
};

}
