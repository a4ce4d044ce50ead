#include "engine/ui/Input.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Hit.h"
#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

// Offers something to a target and then to those above it, until one takes it.
template <class Take> TouchTarget* Offer(TouchTarget& first, Take take)
{
    if (take(first))
        return &first;
    for (const SceneObject* object = &first.GetObject(); object; object = object->GetParent()) {
        for (std::size_t i = 0; i < object->GetComponents().size(); i++) {
            auto* target = dynamic_cast<TouchTarget*>(object->GetComponents()[i].get());
            if (target && target != &first && target->IsRunning() && take(*target))
                return target;
        }
    }
    return nullptr;
}

// Lets everything that moves under the finger halt, and returns whether something did.
bool HaltAbove(const TouchTarget& touched, const PointerEvent& what)
{
    bool halted = false;
    for (const SceneObject* object = &touched.GetObject(); object; object = object->GetParent())
        if (TouchTarget* target = object->Get<TouchTarget>(); target && target->IsRunning())
            halted = target->OnTouchBelow(what) || halted;
    return halted;
}

// Where a finger aims at.
Vec2 GetMiddle(const SceneObject& button)
{
    Element* element = button.Get<Element>();
    if (!element)
        return button.GetWorldPosition();
    element->UpdateLayout();
    return element->GetWorldCenter();
}

// All that SceneObject::FindBelow could mean, in its order.
void FindAll(const SceneObject& object, std::string_view path, std::vector<const SceneObject*>& found)
{
    const std::size_t slash = path.find('/');
    for (const std::unique_ptr<SceneObject>& child : object.GetChildren())
        if (child->GetName() == path.substr(0, slash) && !child->IsDestroyed())
            if (const SceneObject* end = child->Find(slash == path.npos ? std::string_view() : path.substr(slash + 1)))
                found.push_back(end);
    for (const std::unique_ptr<SceneObject>& child : object.GetChildren())
        if (!child->IsDestroyed())
            FindAll(*child, path, found);
}

}

Input::Input(SceneTree& tree, const View& view)
    : m_tree(tree)
    , m_view(view)
    , m_frames(tree.GetRuntime().Listen(Phase::Input, [this] { Dispatch(); }))
{
}

bool Input::IsLocked() const
{
    return std::ranges::any_of(m_locks, [](const std::function<bool()>& isLocked) { return isLocked(); });
}

void Input::Tap(Vec2 world)
{
    Push({.kind = InputEvent::Kind::Down, .screen = m_view.WorldToScreen(world)});
    Push({.kind = InputEvent::Kind::Up, .screen = m_view.WorldToScreen(world)});
}

// Several may have this name, as the close buttons of dialogs that lie above each other: a finger reaches the uppermost. What is no button
// never can be tapped, and is an invalid argument; all else may pass.
void Input::TapButton(std::string_view button)
{
    const std::string name = "'" + std::string(button) + "'";
    std::vector<const SceneObject*> found;
    FindAll(m_tree.GetRoot(), button, found);
    if (found.empty())
        throw std::runtime_error("there is no " + name);
    std::erase_if(found, [](const SceneObject* object) { return !object->Get<TouchTarget>(); });
    if (found.empty())
        throw std::invalid_argument(name + " is no button");
    std::string obstacle;
    for (const SceneObject* object : found) {
        std::string own = TryToTap(*object);
        if (own.empty())
            return;
        // Of those that can be seen, if there are any, the last one lies on top.
        if (obstacle.empty() || object->IsActive())
            obstacle = std::move(own);
    }
    throw std::runtime_error(name + " " + obstacle);
}

std::string Input::TryToTap(const SceneObject& button)
{
    std::string obstacle = FindObstacle(button);
    if (obstacle.empty())
        Tap(GetMiddle(button));
    return obstacle;
}

std::string Input::FindObstacle(const SceneObject& button) const
{
    const TouchTarget* target = button.Get<TouchTarget>();
    if (!target)
        return "is no button";
    if (!button.IsActive())
        return "is hidden";
    const Button* pressed = button.Get<Button>();
    if (!target->IsRunning() || (pressed && !pressed->IsInteractable()))
        return "is disabled";
    if (IsLocked())
        return "has to wait, because input is locked";
    const Vec2 screen = m_view.WorldToScreen(GetMiddle(button));
    if (!Rect{{}, m_view.GetPixelSize()}.Contains(screen))
        return "is outside of the window";
    const Hit hit = Hit::Find(m_tree.GetRoot(), m_view, screen);
    if (!hit.target || hit.IsCaught())
        return "is out of reach";
    return hit.IsOn(*target) ? "" : "is covered by " + hit.target->GetDescription();
}

void Input::Dispatch()
{
    m_pressed.clear();
    m_primary.wentDown = m_primary.wentUp = false;
    // Whatever the handlers push comes with the next frame.
    std::swap(m_queue, m_current);
    for (const InputEvent& event : m_current) {
        try {
            Handle(event);
        } catch (...) {
            LogException("the handling of a touch or key");
        }
    }
    m_current.clear();
    // A dialog has come under the finger, or between its going up and now.
    m_primary.isTaken = m_primary.isTaken || ((m_primary.isDown || m_primary.wentUp) && IsLocked());
}

void Input::Handle(const InputEvent& event)
{
    switch (event.kind) {
    case InputEvent::Kind::KeyDown:
        return PressKey(event.key);
    case InputEvent::Kind::Wheel:
        return Roll(event);
    default:
        return HandleTouch(event);
    }
}

void Input::HandleTouch(const InputEvent& event)
{
    if (event.kind == InputEvent::Kind::Down)
        return Begin(event);
    if (event.pointer == InputEvent::ALL_POINTERS) {
        while (!m_touches.empty())
            HandleTouch({.kind = InputEvent::Kind::Cancel, .pointer = m_touches.back().pointer, .screen = m_touches.back().last});
        return;
    }
    const auto touch = std::ranges::find(m_touches, event.pointer, &Touch::pointer);
    if (touch == m_touches.end())
        return;
    const bool isGone = event.kind == InputEvent::Kind::Up || event.kind == InputEvent::Kind::Cancel;
    const bool isLocked = IsLocked();
    if (event.pointer == 0) {
        m_primary.screen = event.screen;
        m_primary.isDown = !isGone;
        m_primary.wentUp = event.kind == InputEvent::Kind::Up;
    }
    if (!isGone && !isLocked)
        return Move(*touch, event.screen);
    // Forgotten first: what a click does may ask whether the screen is touched.
    Touch ended = *touch;
    if (isGone)
        m_touches.erase(touch);
    else
        *touch = {.pointer = event.pointer, .start = event.screen, .last = event.screen};
    if (!isLocked)
        Move(ended, event.screen);
    End(ended, event.kind == InputEvent::Kind::Up && !isLocked);
}

float Input::GetPixelsPerCanvasUnit() const { return m_view.GetPixelsPerUnit() * View::CANVAS_UNIT; }

PointerEvent Input::Describe(const Touch& touch, Vec2 screen) const
{
    return {
        .pointer = touch.pointer,
        .position = m_view.ScreenToWorld(screen, touch.camera),
        .delta = (screen - touch.last) / GetPixelsPerCanvasUnit(),
        .start = m_view.ScreenToWorld(touch.start, touch.camera),
        .touched = touch.hit ? &touch.hit->GetObject() : nullptr,
    };
}

void Input::Begin(const InputEvent& event)
{
    // The end of the last touch may have got lost.
    HandleTouch({.kind = InputEvent::Kind::Cancel, .pointer = event.pointer, .screen = event.screen});
    const bool isLocked = IsLocked();
    const Hit hit = isLocked ? Hit() : Hit::Find(m_tree.GetRoot(), m_view, event.screen);
    if (event.pointer == 0)
        m_primary = {.screen = event.screen, .isDown = true, .wentDown = true, .isTaken = isLocked || hit.target};
    Touch& touch = m_touches.emplace_back(Touch{.pointer = event.pointer, .start = event.screen, .last = event.screen});
    if (!hit.target || hit.IsCaught())
        return;
    touch.camera = hit.camera;
    touch.hit = hit.target;
    touch.mayDrag = true;
    const PointerEvent what = Describe(touch, event.screen);
    touch.mayClick = !HaltAbove(*hit.target, what);
    touch.pressed = Offer(*hit.target, [&](TouchTarget& target) { return target.OnPointerDown(what); });
}

void Input::Move(Touch& touch, Vec2 screen)
{
    const PointerEvent what = Describe(touch, screen);
    const bool hasMoved = screen != std::exchange(touch.last, screen);
    if (!hasMoved)
        return;
    if (touch.dragged)
        return touch.dragged->OnDrag(what);
    if (!touch.hit)
        return;
    if (touch.mayDrag && Distance(screen, touch.start) > DRAG_THRESHOLD * GetPixelsPerCanvasUnit()) {
        touch.mayDrag = false;
        touch.dragged = Offer(*touch.hit, [&](TouchTarget& target) { return target.OnDragBegin(what); });
    }
    const bool hasLeft = touch.pressed && !touch.pressed->Contains(what.position) && !touch.hit->Contains(what.position);
    if (touch.dragged || hasLeft) {
        touch.mayClick = false;
        LeavePressed(touch, what);
    }
}

void Input::LeavePressed(Touch& touch, const PointerEvent& what)
{
    const Ref<TouchTarget> left = std::exchange(touch.pressed, nullptr);
    if (left)
        left->OnPointerExit(what);
}

void Input::End(Touch& touch, bool mayClick)
{
    const PointerEvent what = Describe(touch, touch.last);
    if (touch.dragged)
        touch.dragged->OnDragEnd(what);
    if (touch.pressed)
        touch.pressed->OnPointerUp(what);
    if (mayClick && touch.mayClick && touch.hit) {
        // Something may have come between the finger and the target meanwhile.
        const Hit now = Hit::Find(m_tree.GetRoot(), m_view, touch.last);
        Offer(*touch.hit, [&](TouchTarget& target) { return now.IsOn(target) && target.OnPointerClick(what); });
    }
    LeavePressed(touch, what);
}

void Input::Roll(const InputEvent& event)
{
    if (IsLocked())
        return;
    const Hit hit = Hit::Find(m_tree.GetRoot(), m_view, event.screen);
    if (!hit.target || hit.IsCaught())
        return;
    const PointerEvent what{.position = m_view.ScreenToWorld(event.screen, hit.camera), .wheel = event.wheel, .touched = &hit.target->GetObject()};
    Offer(*hit.target, [&](TouchTarget& target) { return target.OnWheel(what); });
}

void Input::PressKey(Key key)
{
    if (key != Key::Back) {
        m_pressed.push_back(key);
        return;
    }
    if (IsLocked())
        return;
    m_pressed.push_back(key);
    // A listener may open a screen, which listens from then on: that one hears of the next press.
    std::erase_if(m_backListeners, [](const BackListener& listener) { return !listener.owner; });
    const std::vector<BackListener> listeners = m_backListeners;
    for (auto listener = listeners.rbegin(); listener != listeners.rend(); listener++)
        if (listener->owner && listener->owner->IsRunning() && listener->onBack())
            return;
}

bool Input::IsPressed(Key key) const { return std::ranges::find(m_pressed, key) != m_pressed.end(); }

void Input::ListenToBack(Component& owner, std::function<bool()> onBack) { m_backListeners.push_back({&owner, std::move(onBack)}); }

void Input::StopListeningToBack(const Component& owner)
{
    std::erase_if(m_backListeners, [&](const BackListener& listener) { return listener.owner.Get() == &owner; });
}

}
