/*
 * Passes what a component asks for on to its scene tree and to the runtime's routines and tweens,
 * with the component as owner. The way there leads through m_object, so a component can begin
 * nothing before it has an object; SetEnabled then only keeps the flag. Moves, scalings and turns
 * give ChangeTo a getter and a setter, and it comes back to Begin.
 */
#include "engine/scene/Component.h"
#include "engine/scene/SceneTree.h"

namespace engine {

Component::Component() = default;
Component::~Component() = default;

Runtime& Component::GetRuntime() const { return m_object->GetTree().GetRuntime(); }

void Component::SetEnabled(bool enabled)
{
    m_isEnabled = enabled;
    if (m_object)
        m_object->GetTree().Refresh(*this);
}

RoutineHandle Component::BeginRoutine(Routine routine)
{
    if (!m_isEnabled || !m_object->IsActive()) {
        LogError(GetTypeName(typeid(*this)) + " of '" + m_object->GetPath() + "' cannot begin a routine, because it does not run");
        return {};
    }
    // Set before Begin, which runs the first step at once: a StopRoutines within that step would
    // otherwise find the flag unset and end nothing.
    m_hasRoutines = true;
    return GetRuntime().GetRoutines().Begin(*this, std::move(routine));
}

void Component::StopRoutines()
{
    // Cleared first, so that a nested call does nothing. The flag tells that a routine was begun,
    // not that one still goes on.
    if (std::exchange(m_hasRoutines, false))
        GetRuntime().GetRoutines().EndAllOf(*this);
}

Tween Component::After(double seconds, std::function<void()> call) { return GetRuntime().GetTweens().After(*this, seconds, std::move(call)); }

Tween Component::AfterReal(double seconds, std::function<void()> call) { return GetRuntime().GetTweens().AfterReal(*this, seconds, std::move(call)); }

Tween Component::Begin(const Object& target, TweenOptions options, std::function<void(float)> apply)
{
    return GetRuntime().GetTweens().Begin(*this, target, std::move(options), std::move(apply));
}

Tween Component::MoveTo(SceneObject& target, Vec2 position, TweenOptions options)
{
    return ChangeTo(target, &SceneObject::GetPosition, &SceneObject::SetPosition, position, std::move(options));
}

Tween Component::MoveInWorldTo(SceneObject& target, Vec2 position, TweenOptions options)
{
    return ChangeTo(target, &SceneObject::GetWorldPosition, &SceneObject::SetWorldPosition, position, std::move(options));
}

Tween Component::ScaleTo(SceneObject& target, Vec2 scale, TweenOptions options)
{
    // The declared type chooses the setter that takes a Vec2; ChangeTo deduces Given from the
    // pointer and cannot choose among overloads.
    void (SceneObject::*set)(Vec2) = &SceneObject::SetScale;
    return ChangeTo(target, &SceneObject::GetScale, set, scale, std::move(options));
}

Tween Component::ScaleTo(SceneObject& target, float scale, TweenOptions options) { return ScaleTo(target, Vec2{scale, scale}, std::move(options)); }

Tween Component::RotateTo(SceneObject& target, float degrees, TweenOptions options)
{
    return ChangeTo(target, &SceneObject::GetRotation, &SceneObject::SetRotation, degrees, std::move(options));
}

}
