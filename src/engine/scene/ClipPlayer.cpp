/*
 * Plays clips on an object and on those found from it by path. Bind resolves a clip's targets and
 * calls once and keeps the result in m_bound; Begin shows the clip's first moment, and OnAnimate
 * leads to Advance, which applies tracks, makes calls and moves on to the queue. Calls and
 * listeners of Completed may themselves play or stop clips, so m_beginnings changes with each
 * Begin and Stop, and whoever remembers its value can tell that a clip was replaced.
 */
#include "engine/scene/ClipPlayer.h"
#include "engine/core/KeyFrames.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/ITinted.h"
#include <stdexcept>

namespace engine {

static const ComponentType<ClipPlayer> TYPE;

namespace {

template <class Value> Value Sample(const std::vector<ClipKey<Value>>& keys, const Clip& clip, float time)
{
    const KeySpan<ClipKey<Value>> span = FindKeys(keys, time, clip.length, clip.loop);
    // A truth value can't be blended, so it keeps that of the earlier key.
    if constexpr (std::is_same_v<Value, bool>)
        return span.from.value;
    else
        return Lerp(span.from.value, span.to.value, Ease(span.from.easing, span.share));
}

void Tint(const SceneObject& object, const ClipTracks& tracks, const Clip& clip, float time)
{
    ITinted* tinted = object.Get<ITinted>();
    if (tinted && !tracks.color.empty())
        tinted->SetColor(Sample(tracks.color, clip, time));
    if (tinted && !tracks.alpha.empty())
        tinted->SetAlpha(Sample(tracks.alpha, clip, time));
}

}

void ClipPlayer::Play(const ClipName& clip)
{
    m_queue.clear();
    // Begin already shows time 0, so OnAnimate doesn't advance the clip in this same frame.
    m_begunInFrame = GetClock().GetFrame();
    Begin(clip);
}

void ClipPlayer::ThenPlay(const ClipName& clip)
{
    if (IsPlaying())
        m_queue.push_back(clip);
    else
        Play(clip);
}

Routine ClipPlayer::CoPlay(ClipName clip)
{
    Play(clip);
    // Read after Play, which has just changed it, so the number stands for this very run of the
    // clip.
    const int beginning = m_beginnings;
    co_await NextFrame();
    // Ends as well when another clip begins or this one is stopped. The test of m_playing has to
    // come before its clip is read.
    co_await Until([this, beginning] { return m_beginnings != beginning || !m_playing || ReachesEnd(m_time, GetStep(), m_playing->clip->length); });
}

void ClipPlayer::Stop()
{
    m_queue.clear();
    m_playing = nullptr;
    // Tells a waiting CoPlay, or an Advance that is in the middle of its calls, that the clip is
    // gone.
    m_beginnings++;
}

float ClipPlayer::GetLength(const ClipName& clip) const { return GetData(clip).length; }

void ClipPlayer::Show(const ClipName& clip, float seconds)
{
    // Otherwise a playing clip would soon overwrite what is shown here. Showing a moment makes no
    // calls and doesn't report Completed.
    Stop();
    Apply(Bind(clip), seconds);
}

void ClipPlayer::OnEnabled()
{
    if (!m_starts.IsEmpty())
        Play(m_starts);
}

void ClipPlayer::OnAnimate()
{
    if (m_begunInFrame != GetClock().GetFrame())
        Advance(GetStep());
}

float ClipPlayer::GetStep() const { return m_speed * (m_realTime ? GetClock().GetRealDelta() : GetClock().GetDelta()); }

const Clip& ClipPlayer::GetData(const ClipName& clip) const
{
    const auto found = m_clips.find(clip);
    if (found == m_clips.end() || !found->second)
        throw std::invalid_argument("'" + GetObject().GetPath() + "' has no clip " + clip.GetText());
    return *found->second;
}

const ClipPlayer::BoundClip& ClipPlayer::Bind(const ClipName& clip)
{
    if (const auto bound = m_bound.find(clip); bound != m_bound.end())
        return bound->second;
    // Holds pointers into the clip's data, which therefore has to stay in place as long as the
    // bound clip is used.
    BoundClip bound{.name = clip, .clip = &GetData(clip), .tracks = {}, .calls = {}};
    if (bound.clip->length <= 0)
        throw std::invalid_argument("the clip " + clip.GetText() + " of '" + GetObject().GetPath() + "' has no length");
    for (const auto& [path, tracks] : bound.clip->objects)
        bound.tracks.push_back({.target = BindTarget(clip, path), .tracks = &tracks});
    for (const ClipCall& call : bound.clip->calls)
        bound.calls.push_back({.time = call.time, .call = NamedCall(GetObject(), call.call, JsonPlace("clip " + clip.GetText()))});
    // Kept only once everything was found, so a clip that fails to bind is tried anew next time.
    return m_bound.emplace(clip, std::move(bound)).first->second;
}

std::size_t ClipPlayer::BindTarget(const ClipName& clip, std::string_view path)
{
    SceneObject* object = GetObject().Find(path);
    if (!object)
        throw std::invalid_argument(
            "the clip " + clip.GetText() + " of '" + GetObject().GetPath() + "' finds nothing at '" + std::string(path) + "'");
    // Clips that change the same object share one target, so the next clip knows how far the last
    // one moved it.
    const auto target = std::ranges::find(m_targets, Ref<SceneObject>(object), &Target::object);
    if (target != m_targets.end())
        return static_cast<std::size_t>(target - m_targets.begin());
    m_targets.push_back({.object = object, .moved = {}});
    return m_targets.size() - 1;
}

void ClipPlayer::Begin(const ClipName& clip)
{
    m_playing = &Bind(clip);
    m_time = 0;
    m_beginnings++;
    // Nobody sees the object as it was before, not even for a frame.
    Apply(*m_playing, 0);
}

void ClipPlayer::Advance(float seconds)
{
    // A long step may go past the end of a clip, so the rest of it can lead into the next round or
    // the next clip of the queue.
    while (m_playing) {
        const BoundClip& clip = *m_playing;
        const int beginning = m_beginnings;
        const float from = m_time;
        const bool completes = AdvanceClip(m_time, seconds, clip.clip->length);
        const float to = m_time;
        Apply(clip, to);
        // The tracks come first, so calls find the objects where this moment puts them. Once a
        // call plays or stops a clip, the remaining calls are skipped.
        for (const BoundCall& call : clip.calls)
            if (m_beginnings == beginning && HasPassed(call.time, from, to, clip.clip->length))
                call.call();
        if (!completes || m_beginnings != beginning)
            return;

        if (!clip.clip->loop)
            m_playing = nullptr;
        // m_playing is cleared before this, not after, so that a clip begun by a listener is left
        // alone.
        Completed.Dispatch(clip.name);
        if (m_beginnings != beginning)
            return;
        // A looping clip starts over from here, unless the queue holds another one, which takes
        // over at the end of the round.
        m_time = 0;
        if (!m_queue.empty()) {
            // Copied, because the erase below destroys the entry.
            const ClipName next = m_queue.front();
            m_queue.erase(m_queue.begin());
            Begin(next);
        }
    }
}

void ClipPlayer::Apply(const BoundClip& clip, float time)
{
    for (const auto& [index, tracks] : clip.tracks) {
        Target& target = m_targets[index];
        if (!target.object)
            continue;
        SceneObject& object = *target.object;
        if (!tracks->move.empty()) {
            const Vec2 moved = Sample(tracks->move, *clip.clip, time);
            // Adds only the change since the last time, so that other movement of the object
            // survives: with an offset of 80 before and 60 now, it shifts by -20.
            object.SetPosition(object.GetPosition() + moved - target.moved);
            target.moved = moved;
        }
        if (!tracks->rotate.empty())
            object.SetRotation(Sample(tracks->rotate, *clip.clip, time));
        if (!tracks->scale.empty())
            object.SetScale(Sample(tracks->scale, *clip.clip, time));
        if (!tracks->color.empty() || !tracks->alpha.empty())
            Tint(object, *tracks, *clip.clip, time);
        // Comes last, so that an object that is switched on already has its new place and look.
        if (!tracks->active.empty())
            object.SetActive(Sample(tracks->active, *clip.clip, time));
    }
}

}
