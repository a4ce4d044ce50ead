/*
 * Turns a sequence into a flat list of parts, one for each action, and plays them as tweens in
 * real time. Preparing ends what runs, restores what was only prepared, records how the targets
 * stand and then moves them to their starting state; playing adds the tweens and one more that
 * completes the whole. The parts point into the sequence, which must therefore be held as long as
 * they are in use. A sequence that does not fit leaves no parts, but still completes and reports.
 */
#include "ui/animseq/UIAnimSequencePlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"
#include "engine/ui/ElementGroup.h"
#include <cmath>
#include <numbers>

using namespace engine;

template struct engine::Record<zarn::UIAnimSequence>;

namespace zarn {

static const ComponentType<UIAnimSequencePlayer> TYPE;

namespace {

using ActionType = UIAnimSequence::ActionType;
using Direction = UIAnimSequence::Direction;

// A group fades with all that it holds.
ITinted* FindTinted(const Element& element)
{
    // The group wins over a tint on the same object. The result is null if there is neither, and
    // SetAlpha then does nothing.
    ElementGroup* group = element.GetObject().Get<ElementGroup>();
    return group ? group : element.GetObject().Get<ITinted>();
}

void SetAlpha(const Element& element, float alpha)
{
    if (ITinted* tinted = FindTinted(element))
        tinted->SetAlpha(alpha);
}

// How far the target stands away at the other end of its way.
Vec2 GetOffset(const UIAnimSequence::SequenceAction& action)
{
    using enum UIAnimSequence::TravelDirection;
    // Move takes its vector as it is. The others go by direction and amount: Left with 300 gives
    // (-300, 0), and up is positive y.
    if (action.type == ActionType::Move)
        return action.vector;
    switch (action.travelDirection) {
    case Left:
        return {-action.amount, 0};
    case Right:
        return {action.amount, 0};
    case Up:
        return {0, action.amount};
    case Down:
        return {0, -action.amount};
    }
    return {};
}

// Wanders smoothly between -1 and 1 without repeating itself for long.
float Waver(double time)
{
    // One unit of time is a full turn of the first wave. The weights 0.6 and 0.4 add up to 1,
    // which keeps the sum in range, and the factor 1.618 keeps the two waves from soon falling
    // into step.
    const double turn = 2 * std::numbers::pi * time;
    return static_cast<float>(std::sin(turn) * 0.6 + std::sin(turn * 1.618 + 1) * 0.4);
}

}

void UIAnimSequencePlayer::OnStarted()
{
    // A sequence that someone has begun before the start is left to run.
    if (!m_defaultAnimSequence || m_isAnimating)
        return;
    if (m_playOnCreate)
        PlaySequence(m_defaultAnimSequence);
    else if (m_setToInitialStateOnCreate)
        Prepare(m_defaultAnimSequence);
}

void UIAnimSequencePlayer::Play(const std::string& name)
{
    if (const auto found = m_animSequences.find(name); found != m_animSequences.end())
        PlaySequence(found->second);
    else
        LogError("'" + GetObject().GetPath() + "' has no sequence '" + name + "'");
}

void UIAnimSequencePlayer::PlaySequence(Sequence sequence, Callback<> onDone)
{
    // Must come before the new callback is stored, because ending the running sequence still calls
    // the old one.
    Prepare(std::move(sequence));
    m_isAnimating = true;
    m_onDone = std::move(onDone);
    float end = 0;
    for (const Part& part : m_parts) {
        m_tweens.push_back(Animate(part));
        end = std::max(end, part.start + part.duration);
    }
    // With no parts the end is 0, but completion still goes through a tween, not straight from
    // this call.
    m_tweens.push_back(AfterReal(end, [this] { Complete(); }));
}

void UIAnimSequencePlayer::Prepare(Sequence sequence)
{
    // Whoever hears of an end may begin something else.
    while (m_isAnimating)
        Finish();
    // Matters for a sequence that was prepared but not played: its targets still stand at their
    // start, and would otherwise be recorded there as if at rest. It also has to happen while the
    // old sequence is held, since the parts point into it.
    PutAllBack();
    m_parts.clear();
    m_playing = std::move(sequence);
    // Gathering may fail halfway, so the parts found until then are dropped and nothing plays in
    // pieces.
    if (!m_playing || !Gather(*m_playing))
        m_parts.clear();
    // Begins only when all parts are recorded. Two actions on one target thus both remember it at
    // rest, not as the other has moved it.
    for (const Part& part : m_parts)
        SetToStart(part);
}

void UIAnimSequencePlayer::Finish()
{
    if (!m_isAnimating)
        return;
    // This includes the tween that would complete the sequence, so the end is not reported a
    // second time.
    for (Tween& tween : m_tweens)
        tween.Cancel();
    Complete();
}

void UIAnimSequencePlayer::Complete()
{
    m_isAnimating = false;
    m_tweens.clear();
    if (m_resetAfterPlay)
        PutAllBack();
    m_parts.clear();
    // The state is cleared and the callback taken out before it is called, so it may itself play
    // another sequence with a callback of its own.
    std::exchange(m_onDone, {})();
}

bool UIAnimSequencePlayer::Gather(const UIAnimSequence& sequence)
try {
    // When all steps so far have ended, and when the last one began that is not linked.
    float end = 0;
    float anchor = 0;
    for (const UIAnimSequence::SequenceStep& step : sequence.elements) {
        SceneObject* object = GetObject().Find(step.targetPath);
        Element* target = object ? object->Get<Element>() : nullptr;
        if (!target) {
            LogError("a sequence finds no element '" + step.targetPath + "' in '" + GetObject().GetPath() + "'");
            return false;
        }
        // For example, a first step of 0.4 seconds runs from 0 to 0.4. A linked one with delay 0.1
        // and duration 0.2 starts at 0.1 and leaves the end at 0.4, where the next unlinked step
        // starts. The anchor includes the unlinked step's own delay.
        const float start = (step.linkToPrevious ? anchor : end) + step.delay;
        if (!step.linkToPrevious)
            anchor = start;
        for (const UIAnimSequence::SequenceAction& action : step.actions) {
            Part& part = m_parts.emplace_back(Describe(step, action, *target));
            part.start = start;
            // Moves on for actions only, so a step without any does not hold up the next unlinked
            // one.
            end = std::max(end, start + step.duration);
        }
    }
    return true;
} catch (const JsonError& error) {
    LogError(error.what());
    return false;
}

UIAnimSequencePlayer::Part UIAnimSequencePlayer::Describe(
    const UIAnimSequence::SequenceStep& step, const UIAnimSequence::SequenceAction& action, Element& target) const
{
    const SceneObject& object = target.GetObject();
    const ITinted* tinted = FindTinted(target);
    // The start is left for the caller to fill in. An event is looked up from the player's object,
    // not from the target, and an alpha of 1 stands in where nothing can be tinted.
    return {
        .action = &action,
        .target = &target,
        .call = action.event.empty() ? NamedCall() : NamedCall(GetObject(), action.event, JsonPlace("a sequence of " + GetObject().GetPath())),
        .duration = step.duration,
        .position = target.GetAnchoredPosition(),
        .rotation = object.GetRotation(),
        .scale = object.GetScale(),
        .alpha = tinted ? tinted->GetAlpha() : 1,
        .isActive = object.IsActiveSelf(),
    };
}

void UIAnimSequencePlayer::SetToStart(const Part& part)
{
    const UIAnimSequence::SequenceAction& action = *part.action;
    SceneObject& object = part.target->GetObject();
    // What goes to a given state begins from where the target is. Move is the exception: it
    // ignores the direction and comes in from its offset either way.
    if (action.direction == Direction::To && action.type != ActionType::Move)
        return;
    switch (action.type) {
    case ActionType::Move:
    case ActionType::Fly:
        part.target->SetAnchoredPosition(part.target->GetAnchoredPosition() + GetOffset(action));
        break;
    case ActionType::RotateZ:
        // Animate adds the amount again: with 90 and a target at 0, it starts at -90 and ends at
        // 0.
        object.SetRotation(object.GetRotation() - action.amount);
        break;
    case ActionType::Scale:
        object.SetScale(action.vector);
        break;
    case ActionType::Fade:
        SetAlpha(*part.target, action.amount);
        break;
    default:
        break;
    }
}

Tween UIAnimSequencePlayer::Animate(const Part& part)
{
    const UIAnimSequence::SequenceAction& action = *part.action;
    const Ref<Element> target = part.target;
    const bool isComing = action.direction == Direction::From;
    const TweenOptions options{.seconds = part.duration, .delay = part.start, .easing = action.easing, .curve = action.curve, .realTime = true};
    // Show, Hide and Event have no course of their own and wait for this moment.
    const double end = part.start + part.duration;
    switch (action.type) {
    case ActionType::Move:
    case ActionType::Fly: {
        // Measured from wherever the target is by then, so that several ways add up.
        const Vec2 way = isComing || action.type == ActionType::Move ? -GetOffset(action) : GetOffset(action);
        // Adds just the difference since the last call: if the way has gone from 30 to 50, the
        // target moves by 20. Another tween may move the same target meanwhile.
        return Change(Vec2(), way, options, [target, gone = Vec2()](Vec2 now) mutable {
            if (target)
                target->SetAnchoredPosition(target->GetAnchoredPosition() + now - gone);
            gone = now;
        });
    }
    case ActionType::RotateZ:
        return Change(0.0F, action.amount, options, [target, turned = 0.0F](float now) mutable {
            if (target)
                target->GetObject().SetRotation(target->GetObject().GetRotation() + now - turned);
            turned = now;
        });
    case ActionType::Scale:
        return ScaleTo(target->GetObject(), isComing ? part.scale : action.vector, options);
    case ActionType::Fade:
        // The alpha to start from is read at the first call that finds something tinted, not now,
        // so a later fade goes on from where an earlier one has left the target.
        return Change(0.0F, 1.0F, options, [target, from = std::optional<float>(), to = isComing ? part.alpha : action.amount](float share) mutable {
            const ITinted* tinted = target ? FindTinted(*target) : nullptr;
            if (!tinted)
                return;
            if (!from)
                from = tinted->GetAlpha();
            SetAlpha(*target, Lerp(*from, to, share));
        });
    case ActionType::Show:
    case ActionType::Hide:
        return AfterReal(end, [target, active = action.type == ActionType::Show] {
            if (target)
                target->GetObject().SetActive(active);
        });
    case ActionType::Event:
        return AfterReal(end, part.call);
    case ActionType::Shake:
        // The strength falls from 1 to 0, so the shaking dies down towards the resting place.
        // Halving makes the vector the full width: 20 swings at most 10 to either side. The shift
        // of 0.5 keeps x and y from moving alike. The action is captured by reference and relies
        // on the held sequence.
        return Change(1.0F, 0.0F, options, [this, target, &action, gone = Vec2()](float strength) mutable {
            const double time = GetClock().GetRealTime() * action.amount;
            const Vec2 now{strength * action.vector.x * Waver(time) / 2, strength * action.vector.y * Waver(time + 0.5) / 2};
            if (target)
                target->SetAnchoredPosition(target->GetAnchoredPosition() + now - gone);
            gone = now;
        });
    }
    return {};
}

void UIAnimSequencePlayer::PutBack(const Part& part)
{
    SceneObject& object = part.target->GetObject();
    switch (part.action->type) {
    case ActionType::Move:
    case ActionType::Fly:
    case ActionType::Shake:
        return part.target->SetAnchoredPosition(part.position);
    case ActionType::RotateZ:
        return object.SetRotation(part.rotation);
    case ActionType::Scale:
        return object.SetScale(part.scale);
    case ActionType::Fade:
        return SetAlpha(*part.target, part.alpha);
    case ActionType::Show:
    case ActionType::Hide:
        return object.SetActive(part.isActive);
    case ActionType::Event:
        return;
    }
}

void UIAnimSequencePlayer::PutAllBack()
{
    // Targets that are gone are skipped. Several parts of one target agree, as they were recorded
    // before anything moved.
    for (const Part& part : m_parts)
        if (part.target)
            PutBack(part);
}

}
