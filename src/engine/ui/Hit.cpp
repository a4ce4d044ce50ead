#include "engine/ui/Hit.h"
#include "engine/draw/Painter.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ClipArea.h"
#include "engine/ui/ElementGroup.h"
#include <tuple>

namespace engine {

namespace {

// Something that can be touched, and how near it is to the eye.
struct Candidate {
    TouchTarget* target = nullptr;
    Stacking stacking;

    bool IsAbove(const Candidate& other) const
    {
        const auto height = [](const Stacking& s) { return std::tuple(s.camera, s.layer, s.order, -s.depth); };
        return !other.target || height(stacking) >= height(other.stacking);
    }
};

Stacking FindStacking(const SceneObject& object)
{
    if (const Canvas* canvas = object.GetInParents<Canvas>())
        return {.camera = canvas->GetCamera(), .layer = canvas->GetLayer(), .order = canvas->GetOrder()};
    return {.depth = object.GetWorldDepth()};
}

// Whether nothing above the object lets touches through at this place, or cuts it off.
bool IsReachable(const SceneObject& object, Vec2 world)
{
    for (const SceneObject* above = &object; above; above = above->GetParent()) {
        if (const ElementGroup* group = above->Get<ElementGroup>(); group && group->GetTouches() == GroupTouches::Ignored)
            return false;
        if (above != &object && above->Get<ClipArea>() && !above->Get<Element>()->Contains(world))
            return false;
    }
    return true;
}

void Search(const SceneObject& object, const Vec2 (&points)[2], Candidate& best)
{
    if (!object.IsActive())
        return;
    for (const std::unique_ptr<Component>& component : object.GetComponents()) {
        auto* target = dynamic_cast<TouchTarget*>(component.get());
        if (!target || !target->IsRunning() || (!target->Contains(points[0]) && !target->Contains(points[1])))
            continue;
        const Candidate candidate{target, FindStacking(object)};
        const Vec2 point = points[static_cast<int>(candidate.stacking.camera)];
        if (target->Contains(point) && candidate.IsAbove(best) && IsReachable(object, point))
            best = candidate;
    }
    for (const std::unique_ptr<SceneObject>& child : object.GetChildren())
        Search(*child, points, best);
}

}

Hit Hit::Find(const SceneObject& root, const View& view, Vec2 screen)
{
    Candidate best;
    const Vec2 points[] = {view.ScreenToWorld(screen, CameraKind::Level), view.ScreenToWorld(screen, CameraKind::Interface)};
    Search(root, points, best);
    return {best.target, best.stacking.camera};
}

bool Hit::IsOn(const TouchTarget& other) const
{
    return target && (&target->GetObject() == &other.GetObject() || target->GetObject().IsBelow(other.GetObject()));
}

bool Hit::IsCaught() const
{
    for (const SceneObject* object = &target->GetObject(); object; object = object->GetParent())
        if (const ElementGroup* group = object->Get<ElementGroup>(); group && group->GetTouches() == GroupTouches::Caught)
            return true;
    return false;
}

}
