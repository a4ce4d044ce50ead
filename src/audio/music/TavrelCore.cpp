#include "audio/music/TavrelCore.h"
#include "audio/AudioScriptHandler.h"
#include "engine/audio/Mixer.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneObject.h"
#include <algorithm>
#include <map>
#include <mutex>

using namespace engine;

namespace zarn {

namespace {

// Shorter steps of the audio clock add up first.
constexpr double SHORTEST_STEP = 0.001;
// Smaller changes of loudness and speed are not heard.
constexpr float REACTION_THRESHOLD = 0.01F;
// What is about to begin is handed over so many seconds before, so that the mixer can begin it at its very sample.
constexpr double LEAD = 0.05;

// What waits for the next update, from whatever thread.
struct Announcements {
    std::mutex mutex;
    std::vector<TavrelCore::GameEvent> gameEvents;
    std::vector<std::string> eventNames;
    TavrelCore::Contexts contexts;
    // How many places have each context: the next one may wake before the last one is gone.
    std::map<std::string, int> places;
    bool haveContextsChanged = false;
    // On the audio clock; 0 while no music engine runs.
    double updateTime = 0;
};
Announcements s_announced;

}

void TavrelCore::Announce(int eventType, float parameter, std::string text)
{
    const std::lock_guard lock(s_announced.mutex);
    s_announced.gameEvents.push_back({eventType, parameter, std::move(text)});
}

void TavrelCore::ContextStart(const std::string& context)
{
    const std::lock_guard lock(s_announced.mutex);
    const auto found = std::ranges::find(s_announced.contexts, context, &Contexts::value_type::first);
    if (found == s_announced.contexts.end())
        s_announced.contexts.emplace_back(context, s_announced.updateTime);
    else
        found->second = s_announced.updateTime;
    s_announced.places[context]++;
    s_announced.haveContextsChanged = true;
}

void TavrelCore::ContextEnd(const std::string& context)
{
    const std::lock_guard lock(s_announced.mutex);
    if (--s_announced.places[context] > 0)
        return;
    s_announced.places.erase(context);
    std::erase_if(s_announced.contexts, [&](const Contexts::value_type& entry) { return entry.first == context; });
    s_announced.haveContextsChanged = true;
}

void TavrelCore::RegisterAsListenerForMiddlewareEvent(std::string eventName)
{
    const std::lock_guard lock(s_announced.mutex);
    s_announced.eventNames.push_back(std::move(eventName));
}

void TavrelCore::Inject(Container& container) { container.Get(m_mixer); }

void TavrelCore::OnCreated()
{
    const std::lock_guard lock(s_announced.mutex);
    // What a game before this one has left behind.
    s_announced.gameEvents.clear();
    s_announced.contexts.clear();
    s_announced.places.clear();
    // A context that began before the music would never become the theme, so the clock runs before the first scene does.
    s_announced.updateTime = std::max(m_mixer->GetTime(), SHORTEST_STEP);
}

void TavrelCore::OnDisabled()
{
    // So that there is no jump when it runs again.
    const std::lock_guard lock(s_announced.mutex);
    s_announced.updateTime = 0;
}

void TavrelCore::OnUpdate()
{
    const double now = m_mixer->GetTime();
    double step = 0;
    {
        const std::lock_guard lock(s_announced.mutex);
        if (s_announced.updateTime == 0)
            s_announced.updateTime = now;
        step = now - s_announced.updateTime;
        if (step >= SHORTEST_STEP)
            s_announced.updateTime = now;
        else
            step = 0;
    }
    if (step > 0)
        for (const std::unique_ptr<Song>& song : m_activeSongs)
            UpdateSong(*song, step);
    std::ranges::move(m_newSongs, std::back_inserter(m_activeSongs));
    m_newSongs.clear();
    RemoveEndedSongs();
    HandlePendingEvents();
}

void TavrelCore::UpdateSong(Song& song, double seconds)
{
    const auto step = static_cast<float>(seconds);
    for (VerticalLayer& layer : song.verticalLayers) {
        layer.volume.UpdateWithTime(layer.speed.currentValue * step);
        layer.speed.UpdateWithTime(step);
        layer.volume.usedValue = layer.volume.currentValue;
        layer.speed.usedValue = layer.speed.currentValue;
    }
    // Hooks add others, whose time begins now.
    for (std::size_t i = 0, count = song.activations.size(); i < count; i++)
        UpdateActivation(song, *song.activations[i], seconds);
    std::erase_if(song.activations, [](const std::unique_ptr<Activation>& activation) { return activation->IsDead(); });
    if (song.isClosing) {
        song.closingSeconds -= step;
        song.hasEnded = song.closingSeconds <= 0;
    }
}

void TavrelCore::UpdateActivation(Song& song, Activation& activation, double seconds)
{
    // As fast as it was heard since the last update.
    const double heard = activation.speed.usedValue * seconds;
    activation.currentTime += heard;
    ReachPoints(song, activation);
    activation.volume.UpdateWithTime(static_cast<float>(heard));
    activation.speed.UpdateWithTime(static_cast<float>(seconds));
    const VerticalLayer& layer = *activation.item.layer;
    HandOver(activation, activation.speed, layer.speed.currentValue * activation.speed.currentValue, &Mixer::SetPitch);
    HandOver(activation, activation.volume, layer.volume.currentValue * activation.volume.currentValue, &Mixer::SetVolume);
    // The slower the tape, the longer it takes; while it stands still, nothing begins.
    if (!activation.isPosted && activation.GetTimeToHead() <= LEAD * activation.speed.usedValue)
        Post(activation);
}

void TavrelCore::ReachPoints(Song& song, Activation& activation)
{
    const auto reach = [&](ActivationPoint point) {
        activation.reachedPoint = point;
        CoreActivationPoint(song, activation, point);
    };
    if (!song.isClosing && activation.reachedPoint == ActivationPoint::Zero && song.predictionLength > activation.GetTimeToTailStart())
        reach(ActivationPoint::PredictionPoint);
    if (activation.reachedPoint < ActivationPoint::BodyEnded && activation.GetTimeToTailStart() <= 0)
        reach(ActivationPoint::BodyEnded);
    if (activation.reachedPoint <= ActivationPoint::BodyEnded && activation.GetTimeToTailEnd() <= 0)
        reach(ActivationPoint::TailEnded);
}

void TavrelCore::HandOver(
    const Activation& activation, ChangingParameter& own, float effective, void (Mixer::*set)(std::string_view, const Object*, float))
{
    const bool isHeard = effective == 0 || effective == 1 || std::abs(effective - own.usedValue) > REACTION_THRESHOLD;
    if (!isHeard)
        return;
    (m_mixer->*set)(activation.item.audioEventName, &activation, effective);
    own.usedValue = effective;
}

void TavrelCore::Post(Activation& activation)
{
    const VerticalLayer& layer = *activation.item.layer;
    activation.volume.usedValue = activation.volume.currentValue * layer.volume.currentValue;
    activation.speed.usedValue = activation.speed.currentValue * layer.speed.currentValue;
    activation.isPosted = true;
    const double wait = activation.GetTimeToHead();
    m_mixer->Play(activation.item.audioEventName, &activation,
        {.moment = s_announced.updateTime + (wait > 0 ? wait / activation.speed.usedValue : wait),
            .volume = activation.volume.usedValue,
            .pitch = activation.speed.usedValue});
}

float TavrelCore::GetLevel(const Activation& activation) const { return m_mixer->GetLevel(activation.item.audioEventName, &activation); }

void TavrelCore::RemoveEndedSongs()
{
    std::erase_if(m_activeSongs, [this](const std::unique_ptr<Song>& song) {
        if (!song->hasEnded)
            return false;
        // An echo rings out by itself. What stands still would never end, and what fades takes longer on a tape that stops or starts: it would
        // ring on half loud.
        for (const std::unique_ptr<Activation>& activation : song->activations)
            if (activation->item.layer->volume.targetValue == 0 || activation->speed.usedValue == 0)
                m_mixer->Stop(activation->item.audioEventName, activation.get());
        return true;
    });
}

void TavrelCore::ActivateSong(std::unique_ptr<Song> song, int horizontalPartIndex, float delayToBody)
{
    if (horizontalPartIndex < 0 || horizontalPartIndex >= static_cast<int>(song->horizontalParts.size()))
        return;
    UpdateLayerAdaptations(*song, 0);
    ActivateHorizontalPart(*song, song->horizontalParts[static_cast<std::size_t>(horizontalPartIndex)], delayToBody);
    m_newSongs.push_back(std::move(song));
}

void TavrelCore::ActivateHorizontalPart(Song& song, const HorizontalPart& part, float delayToBody)
{
    for (const MusicItem* item : part.items)
        ActivateMusicItem(song, *item, delayToBody - item->headLength);
}

void TavrelCore::ActivateMusicItem(Song& song, const MusicItem& item, double delayToHead)
{
    Activation& activation = *song.activations.emplace_back(std::make_unique<Activation>(item, item.layer->activationCounter++, delayToHead));
    // Its wait goes by at the speed of what it follows, also while a tape stops.
    activation.speed.usedValue = item.layer->speed.usedValue;
    if (delayToHead <= 0)
        Post(activation);
}

void TavrelCore::CloseSong(Song& song, float closingSeconds)
{
    song.isClosing = true;
    song.closingSeconds = closingSeconds;
}

void TavrelCore::FadeOut(Song& song, float fadeOutSeconds)
{
    for (VerticalLayer& layer : song.verticalLayers)
        layer.volume.SetTransition(0, fadeOutSeconds);
}

void TavrelCore::SetLayerAdaptation(const std::string& name, float transitionSeconds)
{
    m_layerAdaptation = name;
    // One that is closing fades away. Turned up again, its recordings would ring on beyond its end.
    for (const std::unique_ptr<Song>& song : m_activeSongs)
        if (!song->isClosing)
            UpdateLayerAdaptations(*song, transitionSeconds);
}

void TavrelCore::UpdateLayerAdaptations(Song& song, float transitionSeconds)
{
    const std::vector<std::string>& sounding = song.layerAdaptations[m_layerAdaptation];
    for (VerticalLayer& layer : song.verticalLayers)
        layer.volume.SetTransition(std::ranges::count(sounding, layer.name) > 0 ? 1 : 0, transitionSeconds);
}

void TavrelCore::HandlePendingEvents()
{
    std::vector<GameEvent> gameEvents;
    std::vector<std::string> eventNames;
    std::optional<Contexts> contexts;
    {
        // What the hooks announce is handled in the next update.
        const std::lock_guard lock(s_announced.mutex);
        gameEvents.swap(s_announced.gameEvents);
        eventNames.swap(s_announced.eventNames);
        if (std::exchange(s_announced.haveContextsChanged, false))
            contexts = s_announced.contexts;
    }
    for (const std::string& name : eventNames)
        GetObject().Get<AudioScriptHandler>("").GetMappedActions()[name] = [this, name](EventArgs&) { Process(name); };
    if (contexts)
        HandleUpdatedContexts(*contexts);
    for (const GameEvent& event : gameEvents)
        HandleGameEvent(event);
}

}
