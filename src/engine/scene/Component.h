#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Runtime.h"

namespace engine {

class Container;
class Painter;
class SceneObject;

// What a scene object can do: everything in the game that is seen, heard or touched derives from this.
//
//     struct MovesLeftChanged : Signal<int> { };
//
//     class MovesCounter : public Component {
//         void OnCreated() override
//         {
//             Listen<MovesLeftChanged>([this](int movesLeft) { Show(movesLeft); });
//         }
//         void Show(int moves)
//         {
//             m_label->SetText(std::to_string(moves));
//             ScaleTo(m_label->GetObject(), 1.2F, {.seconds = 0.3F, .delay = 0.1F, .easing = Easing::Punch});
//         }
//
//         Ref<Text> m_label;
//         BOOST_DESCRIBE_CLASS(MovesCounter, (Component), (), (), (m_label))
//     };
//
// What a component begins or listens to ends with it. Its routines end also when it stops running.
class Component : public Object {
public:
    Component();
    ~Component() override;

    SceneObject& GetObject() const { return *m_object; }
    Runtime& GetRuntime() const;
    const Clock& GetClock() const { return GetRuntime().GetClock(); }

    // A component runs while it is enabled and its object is active.
    bool IsRunning() const { return m_isRunning; }
    bool IsEnabled() const { return m_isEnabled; }
    void SetEnabled(bool enabled);

    // Runs the first step at once. A component that does not run begins no routine.
    RoutineHandle BeginRoutine(Routine routine);
    void StopRoutines();

    Tween After(double seconds, std::function<void()> call);
    Tween AfterReal(double seconds, std::function<void()> call);

    // These set a target going from where it is when the delay has passed. Places are those within the parent.
    Tween MoveTo(SceneObject& target, Vec2 position, TweenOptions options);
    Tween MoveInWorldTo(SceneObject& target, Vec2 position, TweenOptions options);
    Tween ScaleTo(SceneObject& target, Vec2 scale, TweenOptions options);
    Tween ScaleTo(SceneObject& target, float scale, TweenOptions options);
    Tween RotateTo(SceneObject& target, float degrees, TweenOptions options);
    template <class Target> Tween FadeTo(Target& target, float alpha, TweenOptions options);
    template <class Target> Tween ColorTo(Target& target, Color color, TweenOptions options);
    // Any property: ChangeTo(bar, &Bar::GetFill, &Bar::SetFill, 1.0F, {.seconds = 0.5F}).
    template <class Target, class Owner, class Value, class Given>
    Tween ChangeTo(Target& target, Value (Owner::*get)() const, void (Owner::*set)(Given), std::type_identity_t<std::remove_cvref_t<Value>> to,
        TweenOptions options);
    // Any value: Change(0.f, 100.f, {.seconds = 1}, [this](float shown) { ... }).
    template <class Value>
    Tween Change(Value from, std::type_identity_t<Value> to, TweenOptions options, std::function<void(std::type_identity_t<Value>)> apply);

    // Hears one of the shared signals, or one that belongs to somebody: Listen(button.GetClicked(), [this] { ... }).
    template <class SignalType, class Call> void Listen(Call call);
    template <class... Args, class Call> void Listen(Signal<Args...>& signal, Call call);
    template <class SignalType, class... Args> void Dispatch(Args&&... args) const;

protected:
    // The hooks, in the order in which they run. In a tree that comes into the scene at once, each of the
    // first three runs for all before the next begins, parents before children.

    // Takes what it needs from the services; comes also to what is not active yet. A component that does not get it never runs.
    virtual void Inject(Container&) { }
    // Once, when its object is active for the first time.
    virtual void OnCreated() { }
    virtual void OnEnabled() { }
    // Once, later in the same frame; the updates begin with the next frame.
    virtual void OnStarted() { }

    virtual void OnFixedUpdate() { }
    virtual void OnUpdate() { }
    // For what moves by clips and figures, after all tweens and routines.
    virtual void OnAnimate() { }
    virtual void OnLateUpdate() { }
    // The object is drawn, then its children; around that goes what changes the look of them all. The tree stays as it is meanwhile.
    virtual void OnBeginDraw(Painter&) { }
    virtual void OnDraw(Painter&) { }
    virtual void OnDrawnChildren(Painter&) { }

    // Its object has come under another parent, or to another place among its siblings.
    virtual void OnHierarchyChanged() { }

    virtual void OnPaused() { }
    virtual void OnResumed() { }
    virtual void OnQuitting() { }

    virtual void OnDisabled() { }
    // Everything that dies with it can still be used here.
    virtual void OnDestroyed() { }

private:
    friend class SceneObject;
    friend class SceneTree;

    Tween Begin(const Object& target, TweenOptions options, std::function<void(float)> apply);

    SceneObject* m_object = nullptr;
    std::vector<Connection> m_connections;
    std::size_t m_runningIndex = 0;
    long m_runsSince = 0;
    bool m_isEnabled = true;
    bool m_isInjected = false;
    bool m_isIncomplete = false;
    bool m_isCreated = false;
    bool m_isRunning = false;
    bool m_isStarted = false;
    bool m_hasRoutines = false;

    BOOST_DESCRIBE_CLASS(Component, (), (), (), (m_isEnabled))
};

template <class Target> Tween Component::FadeTo(Target& target, float alpha, TweenOptions options)
{
    return ChangeTo(target, &Target::GetAlpha, &Target::SetAlpha, alpha, std::move(options));
}

template <class Target> Tween Component::ColorTo(Target& target, Color color, TweenOptions options)
{
    return ChangeTo(target, &Target::GetColor, &Target::SetColor, color, std::move(options));
}

template <class Target, class Owner, class Value, class Given>
Tween Component::ChangeTo(
    Target& target, Value (Owner::*get)() const, void (Owner::*set)(Given), std::type_identity_t<std::remove_cvref_t<Value>> to, TweenOptions options)
{
    struct Way {
        Target* target;
        Value (Owner::*get)() const;
        void (Owner::*set)(Given);
        std::remove_cvref_t<Value> to;
        // A way back to its start only adds to what it finds. Of two blows at once, the second begins in mid-swing, and the target
        // still comes to rest where it rested before.
        bool returns;
        std::remove_cvref_t<Value> from{};
        std::remove_cvref_t<Value> last{};
        bool hasBegun = false;

        void operator()(float t)
        {
            const std::remove_cvref_t<Value> now = (target->*get)();
            if (!std::exchange(hasBegun, true)) {
                from = now;
            } else if constexpr (requires { from + (now - last); }) {
                if (returns && now != last) {
                    from = from + (now - last);
                    to = to + (now - last);
                }
            }
            last = t == 1 ? to : Lerp(from, to, t);
            (target->*set)(last);
        }
    };
    const bool returns = ReturnsToStart(options.easing);
    return Begin(target, std::move(options), Way{.target = &target, .get = get, .set = set, .to = to, .returns = returns});
}

template <class Value>
Tween Component::Change(Value from, std::type_identity_t<Value> to, TweenOptions options, std::function<void(std::type_identity_t<Value>)> apply)
{
    return Begin(*this, std::move(options), [from, to, apply = std::move(apply)](float t) { apply(t == 1 ? to : Lerp(from, to, t)); });
}

template <class SignalType, class Call> void Component::Listen(Call call) { Listen(GetRuntime().GetSignals().Get<SignalType>(), std::move(call)); }

template <class... Args, class Call> void Component::Listen(Signal<Args...>& signal, Call call)
{
    m_connections.push_back(signal.Listen(std::move(call)));
}

template <class SignalType, class... Args> void Component::Dispatch(Args&&... args) const
{
    GetRuntime().GetSignals().Get<SignalType>().Dispatch(std::forward<Args>(args)...);
}

}
