#pragma once
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Routine.h"
#include "engine/core/SignalHub.h"
#include "engine/core/Tween.h"
#include <array>

namespace engine {

// The parts of a frame, in the order in which they run. What begins within a frame first advances in
// the next one, in the order of beginning.
enum class Phase {
    // Reports web requests that have finished.
    Requests,
    Input,
    Services,
    // Runs as often as fixed steps fit into the time that has passed: sometimes not at all.
    FixedUpdate,
    Update,
    // Tweens and delayed calls.
    Tweens,
    Routines,
    // Clips and figures.
    Animate,
    // Start hooks of new objects.
    Start,
    LateUpdate,
    Destroy,
    Layout,
    Draw,
    // Preferences and other files.
    Save,
    Count,
};
BOOST_DESCRIBE_ENUM(Phase, Requests, Input, Services, FixedUpdate, Update, Tweens, Routines, Animate, Start, LateUpdate, Destroy, Layout, Draw, Save)

// What the whole application goes through. Quitting comes while everything still works.
struct GamePaused : Signal<> { };
struct GameResumed : Signal<> { };
struct GameQuitting : Signal<> { };
// There may never be another frame, and all have saved: what is still on its way to the disk gets there now.
struct GameSaved : Signal<> { };

// The clock and all that runs on it. There is one in a process, and one in each test.
class Runtime {
public:
    static constexpr double FIXED_STEP = 0.02;

    Runtime();
    Runtime(const Runtime&) = delete;
    Runtime& operator=(const Runtime&) = delete;

    Clock& GetClock() { return m_clock; }
    SignalHub& GetSignals() { return m_signals; }
    Tweens& GetTweens() { return m_tweens; }
    Routines& GetRoutines() { return m_routines; }
    Random& GetRandom() { return m_random; }

    // Upper layers hang their share of a frame here: for the runtime's whole life, or as long as the
    // connection lives.
    void On(Phase phase, std::function<void()> work);
    Connection Listen(Phase phase, std::function<void()> work);

    // Runs one frame.
    void Step(double seconds);

    void Pause();
    void Resume();
    bool IsPaused() const { return m_isPaused; }

    // The game ends with the frame: then it hears GameQuitting, and HasQuit tells the main loop.
    void Quit() { m_wantsToQuit = true; }
    bool HasQuit() const { return m_hasQuit; }

private:
    void Run(Phase phase) { m_phases[static_cast<std::size_t>(phase)].Dispatch(); }
    void RunFixedSteps();
    void SaveForGood();

    Clock m_clock;
    Random m_random;
    SignalHub m_signals;
    Tweens m_tweens{m_clock};
    Routines m_routines{m_clock};
    std::array<Signal<>, static_cast<std::size_t>(Phase::Count)> m_phases;
    std::vector<Connection> m_connections;
    double m_nextFixedStep = FIXED_STEP;
    bool m_isPaused = false;
    bool m_wantsToQuit = false;
    bool m_hasQuit = false;
};

}
