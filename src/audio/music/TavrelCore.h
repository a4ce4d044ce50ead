#pragma once
#include "audio/music/Song.h"
#include "engine/scene/Component.h"

namespace engine {
class Mixer;
}

namespace zarn {

class AudioScriptHandler;

// Adaptive music: plays songs whose layers come and go with what happens in the game, and whose parts follow each other to the sample.
// Everything counts on the audio clock, so the music goes on while the game stands still. What the songs are, and when they change, the
// game says in the hooks.
class TavrelCore : public engine::Component {
public:
    // Something has happened, of a type that only the hooks understand.
    struct GameEvent {
        int gameSpecificEventType = 0;
        float parameter = 0;
        std::string text;
    };
    // The places that the player is in, in the order in which they were first entered, with the moments on the audio clock.
    using Contexts = std::vector<std::pair<std::string, double>>;

    // Any thread may call these; the next update handles them.
    static void Announce(int eventType, float parameter, std::string text);
    static void ContextStart(const std::string& context);
    static void ContextEnd(const std::string& context);
    // From then on, a posted event of this name comes to Process and is not played.
    static void RegisterAsListenerForMiddlewareEvent(std::string eventName);

    // The body of the part begins after the delay; with a negative one it has been playing for so long already.
    void ActivateSong(std::unique_ptr<Song> song, int horizontalPartIndex, float delayToBody);
    void CloseSong(Song& song, float closingSeconds);
    void FadeOut(Song& song, float fadeOutSeconds);
    // Which layers sound, in every song that is playing and in all later ones.
    void SetLayerAdaptation(const std::string& name, float transitionSeconds);

    const std::string& GetLayerAdaptation() const { return m_layerAdaptation; }
    const std::vector<std::unique_ptr<Song>>& GetActiveSongs() const { return m_activeSongs; }
    // How loud the recording is at this moment.
    float GetLevel(const Activation& activation) const;

protected:
    virtual void HandleUpdatedContexts(const Contexts&) { }
    virtual void HandleGameEvent(const GameEvent&) { }
    virtual void CoreActivationPoint(Song&, Activation&, ActivationPoint) { }
    virtual void Process(const std::string&) { }

    void ActivateMusicItem(Song& song, const MusicItem& item, double delayToHead);

    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void UpdateLayerAdaptations(Song& song, float transitionSeconds);
    void ActivateHorizontalPart(Song& song, const HorizontalPart& part, float delayToBody);
    void UpdateSong(Song& song, double seconds);
    void UpdateActivation(Song& song, Activation& activation, double seconds);
    void ReachPoints(Song& song, Activation& activation);
    void HandOver(const Activation& activation, ChangingParameter& own, float effective, void (engine::Mixer::*set)(std::string_view, const Object*, float));
    void Post(Activation& activation);
    void RemoveEndedSongs();
    void HandlePendingEvents();

    BOOST_DESCRIBE_CLASS(TavrelCore, (engine::Component), (), (), ())

    engine::Mixer* m_mixer = nullptr;
    std::string m_layerAdaptation;
    std::vector<std::unique_ptr<Song>> m_activeSongs;
    // They join the others at the end of the update.
    std::vector<std::unique_ptr<Song>> m_newSongs;
};

}
