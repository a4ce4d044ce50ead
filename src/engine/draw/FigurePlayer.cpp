/*
 * Turns the clips of a rig into a place and an image for the parts of a figure. Play and its
 * siblings make entries that replace the present one or wait in a queue; Advance moves the clock,
 * reports events and completions, and takes the next entry from the queue. UpdatePose then samples
 * the tracks into the joints' poses, blended out of the pose before, and PlaceParts carries these
 * from parents to children. Clips and tracks are plain pointers into the rig, so they have to be
 * dropped when it changes.
 */
#include "engine/draw/FigurePlayer.h"
#include "engine/core/Easing.h"
#include "engine/core/KeyFrames.h"
#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

namespace {

constexpr float BLEND_SECONDS = 0.1F;
const FigureTracks RESTING;

float Apply(FigureEasing easing, float t)
{
    switch (easing) {
    case FigureEasing::InOut:
        return t * t * (3 - 2 * t);
    case FigureEasing::Linear:
        return t;
    case FigureEasing::Out:
        return Ease(Easing::OutCubic, t);
    case FigureEasing::Back:
        return Ease(Easing::OutBack, t);
    // The value of the key behind holds until the next one is reached.
    case FigureEasing::Step:
        return 0;
    }
    return t;
}

Vec2 Sample(const std::vector<FigureKey>& keys, const FigureClip& clip, float time, Vec2 resting)
{
    if (keys.empty())
        return resting;
    const KeySpan<FigureKey> span = FindKeys(keys, time, clip.length, clip.loop);
    return Lerp(span.from.value, span.to.value, Apply(span.from.easing, span.share));
}

// The last image set at or before the time counts: with images at 0.2 and 0.5, a time of 0.1 still
// gives the resting one and 0.5 the second. The search needs them in the order of their times.
Name GetImage(const std::vector<FigureMoment>& images, float time, Name resting)
{
    const auto next = std::ranges::upper_bound(images, time, {}, &FigureMoment::time);
    return next == images.begin() ? resting : std::prev(next)->name;
}

}

void FigurePlayer::SetRig(std::shared_ptr<const FigureRig> rig)
{
    if (rig == m_rig)
        return;
    m_rig = std::move(rig);
    m_parts.clear();
    m_joints.clear();
    m_order.clear();
    const std::vector<FigurePart>& parts = m_rig->parts;
    for (const FigurePart& part : parts) {
        const auto parent = std::ranges::find(parts, part.parent, &FigurePart::name);
        m_parts.push_back({.name = part.name, .image = part.image, .place = {}});
        m_joints.push_back({.pivot = part.pivot, .parent = parent == parts.end() ? -1 : static_cast<int>(parent - parts.begin())});
    }
    // Each round takes the parts whose parents were taken before.
    std::vector<bool> isTaken(parts.size());
    // Parts listed as hand, arm, body, where each hangs on the next, come out as body, arm, hand
    // after three rounds. A ring of parents would keep this loop going forever.
    while (m_order.size() < parts.size())
        for (std::size_t i = 0; i < parts.size(); i++)
            if (!isTaken[i] && (m_joints[i].parent < 0 || isTaken[m_joints[i].parent])) {
                isTaken[i] = true;
                m_order.push_back(i);
            }
    Reset();
}

FigureEntry FigurePlayer::Play(ClipName clip) { return Replace(Make(clip, false)); }

FigureEntry FigurePlayer::Loop(ClipName clip) { return Replace(Make(clip, true)); }

FigureEntry FigurePlayer::ThenPlay(ClipName clip) { return m_queue.emplace_back(Make(clip, false)).entry; }

FigureEntry FigurePlayer::ThenLoop(ClipName clip) { return m_queue.emplace_back(Make(clip, true)).entry; }

void FigurePlayer::Reset()
{
    m_queue.clear();
    // Entries count from 1, so the 0 of the empty one also tells Advance that a listener has
    // stopped the clip.
    m_playing = {};
    m_isResting = true;
    for (std::size_t i = 0; i < m_parts.size(); i++) {
        m_parts[i].image = m_rig->parts[i].image;
        m_joints[i].pose = {};
    }
    PlaceParts();
}

void FigurePlayer::SetFlipped(bool flipped)
{
    m_isFlipped = flipped;
    PlaceParts();
}

const FigurePlayer::Part& FigurePlayer::GetPart(Name name) const
{
    const auto part = std::ranges::find(m_parts, name, &Part::name);
    if (part == m_parts.end())
        throw std::invalid_argument("the figure has no part " + name.GetText());
    return *part;
}

// An unknown clip throws here, before Replace or the queue is touched, so what is playing goes on.
FigurePlayer::Playing FigurePlayer::Make(ClipName clip, bool loops)
{
    const auto found = m_rig->clips.find(clip);
    if (found == m_rig->clips.end())
        throw std::invalid_argument("the figure has no clip " + clip.GetText());
    return {.entry = ++m_lastEntry, .name = clip, .clip = &found->second, .loops = loops};
}

FigureEntry FigurePlayer::Replace(const Playing& playing)
{
    m_queue.clear();
    Begin(playing);
    return playing.entry;
}

void FigurePlayer::Begin(const Playing& playing)
{
    // The first clip has no pose to come from.
    m_blended = m_playing.clip ? 0 : BLEND_SECONDS;
    m_playing = playing;
    m_time = 0;
    m_isResting = false;
    for (std::size_t i = 0; i < m_joints.size(); i++) {
        const auto tracks = playing.clip->parts.find(m_parts[i].name);
        m_joints[i].tracks = tracks == playing.clip->parts.end() ? &RESTING : &tracks->second;
        // This may be the middle of an unfinished blend, so that interrupting one makes no jump.
        m_joints[i].before = m_joints[i].pose;
    }
    UpdatePose();
}

void FigurePlayer::Advance(float seconds)
{
    while (!m_isResting || !m_queue.empty()) {
        if (m_isResting) {
            Begin(m_queue.front());
            m_queue.erase(m_queue.begin());
        }
        const FigureEntry entry = m_playing.entry;
        const float from = m_time;
        const bool completes = AdvanceClip(m_time, seconds, m_playing.clip->length);
        m_blended += m_time - from;

        // Whoever hears of an event or of the end may begin another clip, which has its first moment on screen then.
        ReportEvents(from);
        if (!completes || m_playing.entry != entry)
            break;
        // Set before the signal, so that a listener's Play, which clears it, has the last word.
        m_isResting = true;
        Completed.Dispatch(entry);
        if (m_playing.entry != entry)
            break;
        // A new round runs under the same entry. With something waiting, the clip stays at rest
        // and the next turn of the loop begins what waits.
        if (m_playing.loops && m_queue.empty()) {
            m_isResting = false;
            m_time = 0;
        }
    }
    UpdatePose();
}

void FigurePlayer::ReportEvents(float from)
{
    const Playing playing = m_playing;
    // Whoever hears of an event may give the figure another rig.
    const std::shared_ptr<const FigureRig> rig = m_rig;
    // Taken now, because a listener that begins another clip sets m_time back to 0.
    const float to = m_time;
    for (const FigureMoment& event : playing.clip->events)
        if (m_playing.entry == playing.entry && HasPassed(event.time, from, to, playing.clip->length))
            EventReached.Dispatch(event.name);
}

void FigurePlayer::UpdatePose()
{
    if (!m_playing.clip)
        return;
    const FigureClip& clip = *m_playing.clip;
    // The end of a looping clip is the same moment as its start.
    const float time = clip.loop && m_time >= clip.length ? 0 : m_time;
    const float blend = std::min(1.0F, m_blended / BLEND_SECONDS);
    for (std::size_t i = 0; i < m_joints.size(); i++) {
        Joint& joint = m_joints[i];
        m_parts[i].image = GetImage(joint.tracks->image, time, m_rig->parts[i].image);
        joint.pose.turn = Sample(joint.tracks->rotate, clip, time, {}).x;
        joint.pose.move = Sample(joint.tracks->move, clip, time, {});
        joint.pose.scale = Sample(joint.tracks->scale, clip, time, {1, 1});
        if (blend >= 1)
            continue;
        // The remainder takes the shorter way round: from 170 to -170 degrees is 20 rather than
        // -340, so half the blend shows 180.
        joint.pose.turn = joint.before.turn + std::remainder(joint.pose.turn - joint.before.turn, 360.0F) * blend;
        joint.pose.move = Lerp(joint.before.move, joint.pose.move, blend);
        joint.pose.scale = Lerp(joint.before.scale, joint.pose.scale, blend);
    }
    PlaceParts();
}

void FigurePlayer::PlaceParts()
{
    const Transform whole{{m_isFlipped ? -1.0F : 1.0F, 0}, {0, 1}, {}};
    for (const std::size_t part : m_order) {
        const Joint& joint = m_joints[part];
        const Transform own = Transform::Make(joint.pivot + joint.pose.move, joint.pose.turn, joint.pose.scale);
        // Read from the right: the pivot goes to the origin, the pose scales and turns about it,
        // then all goes back and along the move. With the pivot (0, 100) and a turn of 90, the
        // point (0, 150) becomes (0, 50), then (-50, 0), then (-50, 100).
        m_parts[part].place = (joint.parent < 0 ? whole : m_parts[joint.parent].place) * own * Transform::Make(-joint.pivot, 0, {1, 1});
    }
}

}
