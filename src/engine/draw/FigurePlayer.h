#pragma once
#include "engine/core/Signal.h"
#include "engine/draw/FigureRig.h"
#include <memory>
#include <span>

namespace engine {

// One playing of a clip.
using FigureEntry = int;

// Moves the parts of a cut-out figure as clips say, one clip after the other:
//
//     player.Play(THROW);
//     player.ThenLoop(IDLE);
class FigurePlayer {
public:
    struct Part {
        Name name;
        // What it shows; the skin knows the picture.
        Name image;
        // Leads from the resting figure to where the part is now.
        Transform place;
    };

    FigurePlayer() = default;
    explicit FigurePlayer(std::shared_ptr<const FigureRig> rig) { SetRig(std::move(rig)); }
    // Another rig stands in its resting pose, with nothing to play; the same one goes on.
    void SetRig(std::shared_ptr<const FigureRig> rig);

    // Begin at once, out of the pose that is on screen. What was playing or waiting is dropped and never completes.
    FigureEntry Play(ClipName clip);
    FigureEntry Loop(ClipName clip);
    // Wait until everything before them has completed; a looping clip gives way at the end of its round.
    FigureEntry ThenPlay(ClipName clip);
    FigureEntry ThenLoop(ClipName clip);
    // Back to the resting pose, with nothing to play.
    void Reset();

    bool HasClip(ClipName clip) const { return m_rig->clips.contains(clip); }
    // The clip that is on screen. One that has completed stays there, in its last pose.
    ClipName GetClip() const { return m_playing.name; }

    // An entry completes when its clip has been played to its end, a looping one at the end of each round.
    Signal<FigureEntry> Completed;
    // A clip reached one of its events.
    Signal<Name> EventReached;

    void Advance(float seconds);

    // Looks to the left instead of the right.
    void SetFlipped(bool flipped);
    bool IsFlipped() const { return m_isFlipped; }

    // From back to front.
    std::span<const Part> GetParts() const { return m_parts; }
    // Throws if the figure has no such part.
    const Part& GetPart(Name name) const;

private:
    struct Playing {
        FigureEntry entry = 0;
        ClipName name;
        const FigureClip* clip = nullptr;
        bool loops = false;
    };
    struct Pose {
        float turn = 0;
        Vec2 move;
        Vec2 scale{1, 1};
    };
    struct Joint {
        Vec2 pivot;
        int parent = -1;
        const FigureTracks* tracks = nullptr;
        Pose pose{};
        // Where it stood when the present clip began.
        Pose before{};
    };

    Playing Make(ClipName clip, bool loops);
    FigureEntry Replace(const Playing& playing);
    void Begin(const Playing& playing);
    void ReportEvents(float from);
    void UpdatePose();
    void PlaceParts();

    std::shared_ptr<const FigureRig> m_rig = std::make_shared<const FigureRig>();
    std::vector<Part> m_parts;
    std::vector<Joint> m_joints;
    // Indices of parts, parents before children.
    std::vector<std::size_t> m_order;
    std::vector<Playing> m_queue;
    Playing m_playing;
    FigureEntry m_lastEntry = 0;
    float m_time = 0;
    // How long the present clip has been blending out of the pose before it.
    float m_blended = 0;
    // Nothing moves: the clip has completed, or there is none.
    bool m_isResting = true;
    bool m_isFlipped = false;
};

}
