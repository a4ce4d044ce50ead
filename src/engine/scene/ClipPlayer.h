#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Clip.h"
#include "engine/scene/NamedCall.h"
#include <memory>
#include <unordered_map>

namespace engine {

// Plays clips on its object and those below it, one at a time. In a template:
//
//     "ClipPlayer": {"clips": {"SHOW": "clips/pop-in", "WAIT": "clips/float"}, "starts": "SHOW"}
class ClipPlayer : public Component {
public:
    // From its beginning. What was playing stops where it is and never completes.
    void Play(const ClipName& clip);
    // After all that plays or waits; a looping clip gives way at the end of its round.
    void ThenPlay(const ClipName& clip);
    // Whoever waits for it goes on in the frame in which the clip ends, a looping one its first round, or as soon as it is stopped or
    // another takes its place.
    Routine CoPlay(ClipName clip);
    void Stop();

    bool HasClip(const ClipName& clip) const { return m_clips.contains(clip); }
    // Empty when nothing plays.
    ClipName GetClip() const { return m_playing ? m_playing->name : ClipName(); }
    bool IsPlaying() const { return m_playing != nullptr; }
    float GetLength(const ClipName& clip) const;
    void SetSpeed(float speed) { m_speed = speed; }

    // Stops, and shows one moment of a clip, as a bar does that is dragged by hand.
    void Show(const ClipName& clip, float seconds);

    // A clip has come to its end, a looping one to the end of a round.
    Signal<ClipName> Completed;

protected:
    void OnEnabled() override;
    void OnAnimate() override;
    void OnDisabled() override { Stop(); }

private:
    // An object that clips move, and how far they have moved it.
    struct Target {
        Ref<SceneObject> object;
        Vec2 moved;
    };
    struct BoundTracks {
        std::size_t target = 0;
        const ClipTracks* tracks = nullptr;
    };
    struct BoundCall {
        float time = 0;
        NamedCall call;
    };
    // A clip that has found its objects.
    struct BoundClip {
        ClipName name;
        const Clip* clip = nullptr;
        std::vector<BoundTracks> tracks;
        std::vector<BoundCall> calls;
    };

    const Clip& GetData(const ClipName& clip) const;
    const BoundClip& Bind(const ClipName& clip);
    std::size_t BindTarget(const ClipName& clip, std::string_view path);
    void Begin(const ClipName& clip);
    float GetStep() const;
    void Advance(float seconds);
    void Apply(const BoundClip& clip, float time);

    std::unordered_map<ClipName, std::shared_ptr<const Clip>> m_clips;
    // Plays whenever the object becomes active.
    ClipName m_starts;
    float m_speed = 1;
    // Goes on while the game's time stands still.
    bool m_realTime = false;
    BOOST_DESCRIBE_CLASS(ClipPlayer, (Component), (), (), (m_clips, m_starts, m_speed, m_realTime, Play, ThenPlay, Stop))

    std::vector<Target> m_targets;
    std::unordered_map<ClipName, BoundClip> m_bound;
    const BoundClip* m_playing = nullptr;
    std::vector<ClipName> m_queue;
    float m_time = 0;
    // What begins within a frame first advances in the next one.
    long m_begunInFrame = -1;
    // Tells a clip that goes on from one that took its place meanwhile.
    int m_beginnings = 0;
};

}
