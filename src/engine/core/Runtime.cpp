/*
 * Runs a frame as one signal per phase: Step advances the clock, dispatches the phases in the
 * order of the enumeration, and only then handles a wish to quit. Work reaches a phase through
 * Listen, which logs what it throws, so the rest of the frame goes on. Quit and Pause both end in
 * SaveForGood, where GameSaved follows the Save phase.
 */
#include "engine/core/Runtime.h"
#include "engine/core/Enumeration.h"

namespace engine {

Runtime::Runtime()
{
    On(Phase::Tweens, [this] { m_tweens.Step(); });
    On(Phase::Routines, [this] { m_routines.Step(); });
}

void Runtime::On(Phase phase, std::function<void()> work) { m_connections.push_back(Listen(phase, std::move(work))); }

Connection Runtime::Listen(Phase phase, std::function<void()> work)
{
    return m_phases[static_cast<std::size_t>(phase)].Listen([phase, work = std::move(work)] {
        try {
            work();
        } catch (...) {
            LogException("the frame's part " + std::string(GetEnumeratorName(phase)));
        }
    });
}

void Runtime::Step(double seconds)
{
    m_clock.Advance(seconds);
    for (int phase = 0; phase < static_cast<int>(Phase::Count); phase++) {
        if (static_cast<Phase>(phase) == Phase::FixedUpdate)
            RunFixedSteps();
        else
            Run(static_cast<Phase>(phase));
    }
    if (m_wantsToQuit && !m_hasQuit) {
        m_signals.Get<GameQuitting>().Dispatch();
        SaveForGood();
        m_hasQuit = true;
    }
}

void Runtime::RunFixedSteps()
{
    // With the clock at 0.05, the steps at 0.02 and 0.04 run, and 0.06 waits for a later frame.
    for (; m_clock.HasReached(m_nextFixedStep, false); m_nextFixedStep += FIXED_STEP)
        Run(Phase::FixedUpdate);
}

void Runtime::SaveForGood()
{
    Run(Phase::Save);
    m_signals.Get<GameSaved>().Dispatch();
}

void Runtime::Pause()
{
    // A second Pause without a Resume between them neither signals nor saves again.
    if (std::exchange(m_isPaused, true))
        return;
    m_signals.Get<GamePaused>().Dispatch();
    SaveForGood();
}

void Runtime::Resume()
{
    if (!std::exchange(m_isPaused, false))
        return;
    m_signals.Get<GameResumed>().Dispatch();
}

}
