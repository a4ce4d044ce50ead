/*
 * Measures for how long sound and music are switched on, and reports it by game context. OnUpdate
 * moves in steps of at least a tenth of a second of mixer time, samples the settings, throws away
 * what the warm-up gathered, and from then on lets Count add up the time. Flush sends the figures
 * when a report is due or the context has changed. The contexts are shared by the whole program,
 * so a change announced anywhere takes effect at the next counted step.
 */
#include "audio/AudioAnalytics.h"
#include "audio/AudioSettings.h"
#include "engine/audio/Mixer.h"
#include "engine/scene/ComponentType.h"
#include "services/IAudioSessionReport.h"

using namespace engine;

namespace zarn {

static const ComponentType<AudioAnalytics> TYPE;

namespace {

// In seconds.
constexpr double SHORTEST_STEP = 0.1;
constexpr double SAMPLE_TIME = 0.0625;
constexpr double WARM_UP = 10;
constexpr double FIRST_REPORT = 50;
constexpr double NEXT_REPORT = 600;

// The systems on which the game runs tell it neither their volume nor what is plugged in.
constexpr int MEDIA_VOLUME = 100;
constexpr bool IS_HARDWARE_MUTED = false;
constexpr bool ARE_HEADPHONES_ON = false;

std::string s_context = "map";
// The one in which the figures are collected.
std::string s_previousContext = "map";

}

void AudioAnalytics::AnnounceGameContextChange(const std::string& newContext)
{
    // The old context is kept until Flush has reported under it: after "map" changes to "level",
    // the next report still says "map". Announcing the current one again changes nothing, or it
    // would overwrite the old one.
    if (newContext != s_context)
        s_previousContext = std::exchange(s_context, newContext);
}

void AudioAnalytics::Inject(Container& container) { container.Get(m_mixer, m_settings); }

void AudioAnalytics::OnStarted()
{
    // May be missing; Flush then drops the figures.
    m_report = GetObject().GetContainer()->Find<IAudioSessionReport>();
    m_lastTime = m_mixer->GetTime();
    m_warmUp = WARM_UP;
    m_untilFlush = FIRST_REPORT;
}

void AudioAnalytics::OnUpdate()
{
    // A short step returns without moving m_lastTime, so frames add up: at 0.04 seconds each, the
    // third one makes a step of 0.12.
    const double step = m_mixer->GetTime() - m_lastTime;
    if (step < SHORTEST_STEP)
        return;
    m_lastTime += step;
    // A step is longer than SAMPLE_TIME, so every second one samples: the first sets 0.0625, the
    // next takes at least 0.1 away, and the one after finds nothing left.
    if (m_untilSample > 0)
        m_untilSample -= step;
    else
        TakeSample();
    if (m_warmUp > 0) {
        m_warmUp -= step;
        if (m_warmUp <= 0) {
            m_figures = {};
            // Nothing was counted where the player has been until now.
            s_previousContext = s_context;
        }
        // Neither the session nor the time until the report runs during the warm-up, so the first
        // regular report comes about 60 seconds after the start.
        return;
    }
    Count(step);
    m_untilFlush -= step;
    if (m_untilFlush <= 0 || s_previousContext != s_context) {
        Flush();
        m_untilFlush = NEXT_REPORT;
    }
}

void AudioAnalytics::TakeSample()
{
    // Only on or off is known, so an average is the share of samples that were on: 3 of 4 gives
    // 75.
    m_soundVolume = m_settings->IsSoundsEnabled() ? 100 : 0;
    m_musicVolume = m_settings->IsMusicEnabled() ? 100 : 0;
    m_figures.samples++;
    m_figures.soundVolumes += m_soundVolume;
    m_figures.musicVolumes += m_musicVolume;
    m_figures.mediaVolumes += MEDIA_VOLUME;
    m_untilSample = SAMPLE_TIME;
}

void AudioAnalytics::Count(double seconds)
{
    const auto add = [seconds](double& time, bool counts) { time += counts ? seconds : 0; };
    // Flush does not reset this, unlike the figures: after 50 and then 600 seconds, the second
    // report has 650 here and 600 as measured.
    m_sessionTime += seconds;
    m_figures.measured += seconds;
    add(m_figures.active, MEDIA_VOLUME > 0 && m_musicVolume + m_soundVolume > 0 && !IS_HARDWARE_MUTED);
    add(m_figures.hardwareMuted, IS_HARDWARE_MUTED);
    add(m_figures.soundOff, m_soundVolume == 0);
    add(m_figures.musicOff, m_musicVolume == 0);
    add(m_figures.headphones, ARE_HEADPHONES_ON);
}

void AudioAnalytics::Flush()
{
    const Figures figures = m_figures;
    // Right after a report there may be no sample yet to divide by. The contexts stay different
    // then, so OnUpdate tries again at its next step and the time counted so far is kept.
    if (figures.samples == 0)
        return;
    m_figures = {};
    // Done even without a receiver; otherwise the contexts would stay different and every step
    // would flush again.
    const std::string context = std::exchange(s_previousContext, s_context);
    if (!m_report)
        return;
    const auto average = [&](double sum) { return static_cast<int>(sum / figures.samples); };
    const auto whole = [](double seconds) { return static_cast<int>(seconds); };
    m_report->AudioSession({
        .avgSfxVolume = average(figures.soundVolumes),
        .avgMusicVolume = average(figures.musicVolumes),
        .avgDeviceMediaVolume = average(figures.mediaVolumes),
        .sessionTime = whole(m_sessionTime),
        .audioMeasuredTime = whole(figures.measured),
        .audioActiveTime = whole(figures.active),
        .mutedHardwareTime = whole(figures.hardwareMuted),
        .mutedSfxTime = whole(figures.soundOff),
        .mutedMusicTime = whole(figures.musicOff),
        .headphonesTime = whole(figures.headphones),
        .gameContext = context,
    });
}

}
