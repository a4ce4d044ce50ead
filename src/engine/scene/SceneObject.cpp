/*
 * Keeps the tree of objects: who owns whom, who is active, where each stands in the world, and in
 * which order things are injected, drawn and ended. Parents own their children, and a branch can
 * be built outside the tree and adopted later; until then it sleeps and gets no services. Activity
 * is pushed down the branch at once, while world transforms are only marked as outdated and
 * computed when somebody asks. Hooks and the final removal go through the SceneTree.
 */
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTree.h"
#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace engine {

SceneObject::SceneObject(SceneTree& tree, std::string name)
    : m_tree(tree)
    , m_name(std::move(name))
{
}

SceneObject::~SceneObject() = default;

// The root of the tree is left out: Door in Level under the root gives "Level/Door", while the
// root itself gives its own name.
std::string SceneObject::GetPath() const { return m_parent && m_parent->m_parent ? m_parent->GetPath() + "/" + m_name : m_name; }

SceneObject& SceneObject::AddChild(std::string name) { return Adopt(m_tree.Make(std::move(name))); }

SceneObject& SceneObject::Adopt(std::unique_ptr<SceneObject> sleeping)
{
    SceneObject& child = *sleeping;
    Attach(std::move(sleeping));
    // Services come before Refresh, which may make the branch active. If this object is itself
    // outside the scene, nothing is injected yet; Inject goes down the whole branch once an object
    // above is adopted into it.
    if (Container* container = IsInScene() ? GetContainer() : nullptr)
        child.Inject(*container);
    child.Refresh();
    return child;
}

void SceneObject::SetParent(SceneObject& parent)
{
    if (!m_parent)
        throw std::logic_error("'" + m_name + "' stands nowhere yet: let its parent adopt it");
    // Without this check the branch would own itself in a circle and hang on nothing.
    if (&parent == this || parent.IsBelow(*this))
        throw std::logic_error("'" + GetPath() + "' cannot become a child of its own descendant '" + parent.GetPath() + "'");
    parent.Attach(m_parent->TakeChild(*this));
    ReportHierarchy();
    Refresh();
}

void SceneObject::ReportHierarchy()
{
    // Counting by index lets a hook add components, which could invalidate an iterator.
    for (std::size_t i = 0; i < m_components.size(); i++)
        if (m_components[i]->m_isCreated)
            SceneTree::Call(*m_components[i], &Component::OnHierarchyChanged, "OnHierarchyChanged");
}

void SceneObject::SetParentKeepingWorld(SceneObject& parent)
{
    // Both values have to be taken while the old parent still counts, before SetParent changes the
    // world transform.
    const Transform within = parent.GetWorld().GetInverse() * GetWorld();
    const float depth = GetWorldDepth() - parent.GetWorldDepth();
    const float width = within.right.GetLength();
    // The signed area keeps a mirrored object mirrored. With right (0, 2) and up (-3, 0) the width
    // is 2 and the area 6, which gives a rotation of 90 and a scale of (2, 3); with up (3, 0) the
    // area is -6 and the scale (2, -3). A placement has no shear, so a slant between the axes is
    // lost.
    const float area = within.right.x * within.up.y - within.right.y * within.up.x;
    SetParent(parent);
    SetPlacement({.position = within.origin,
        .depth = depth,
        .rotation = std::atan2(within.right.y, within.right.x) * 180 / std::numbers::pi_v<float>,
        .scale = {width, width > 0 ? area / width : within.up.GetLength()}});
}

std::unique_ptr<SceneObject> SceneObject::TakeChild(const SceneObject& child)
{
    // The child must be one of this object's own, because the place found is used without a check.
    const auto place = std::ranges::find(m_children, &child, &std::unique_ptr<SceneObject>::get);
    std::unique_ptr<SceneObject> taken = std::move(*place);
    m_children.erase(place);
    taken->m_parent = nullptr;
    return taken;
}

void SceneObject::Attach(std::unique_ptr<SceneObject> child)
{
    child->m_parent = this;
    child->MarkMoved();
    m_children.push_back(std::move(child));
}

int SceneObject::GetSiblingIndex() const
{
    if (!m_parent)
        return 0;
    const auto& siblings = m_parent->m_children;
    return static_cast<int>(std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index)
{
    if (!m_parent)
        return;
    auto& siblings = m_parent->m_children;
    const auto from = siblings.begin() + GetSiblingIndex();
    const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    if (from == to)
        return;
    // Rotating only the stretch between both places keeps the order of the others. Of A B C D,
    // moving 0 to 2 gives B C A D, and moving 2 to 0 gives C A B D.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    ReportHierarchy();
}

void SceneObject::SetAsLastSibling()
{
    if (m_parent)
        SetSiblingIndex(static_cast<int>(m_parent->m_children.size()) - 1);
}

bool SceneObject::IsBelow(const SceneObject& ancestor) const
{
    for (const SceneObject* object = m_parent; object; object = object->m_parent)
        if (object == &ancestor)
            return true;
    return false;
}

// Follows one name per call and hands the rest to the object found. Siblings may share a name:
// when the rest of the path fails below the first, the next is tried. Objects on which Destroy was
// called are passed over.
SceneObject* SceneObject::Find(std::string_view path)
{
    if (path.empty())
        return this;
    const std::size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    const std::string_view rest = slash == path.npos ? std::string_view() : path.substr(slash + 1);
    if (name == "..")
        return m_parent ? m_parent->Find(rest) : nullptr;
    for (const std::unique_ptr<SceneObject>& child : m_children)
        if (child->m_name == name && !child->m_isDestroyed)
            if (SceneObject* found = child->Find(rest))
                return found;
    return nullptr;
}

// Tries the path from the direct children first and only then starts it deeper, child by child. A
// direct child "Door" therefore wins over a "Door" inside an earlier sibling.
SceneObject* SceneObject::FindBelow(std::string_view path)
{
    const std::size_t slash = path.find('/');
    const std::string_view rest = slash == path.npos ? std::string_view() : path.substr(slash + 1);
    for (const std::unique_ptr<SceneObject>& child : m_children)
        if (child->m_name == path.substr(0, slash) && !child->m_isDestroyed)
            if (SceneObject* found = child->Find(rest))
                return found;
    for (const std::unique_ptr<SceneObject>& child : m_children)
        if (!child->m_isDestroyed)
            if (SceneObject* found = child->FindBelow(path))
                return found;
    return nullptr;
}

void SceneObject::FailWithout(const std::type_info& type, std::string_view path)
{
    // The search is repeated to tell apart the two reasons: nothing at the path, or an object that
    // lacks the type.
    const SceneObject* found = Find(path);
    throw std::invalid_argument(
        found ? "'" + found->GetPath() + "' has no " + GetTypeName(type) : "'" + GetPath() + "' finds nothing at '" + std::string(path) + "'");
}

Component& SceneObject::Add(std::unique_ptr<Component> component)
{
    Component& added = *component;
    // The owner has to be set before injection and Refresh, either of which may reach the
    // component's own code.
    added.m_object = this;
    m_components.push_back(std::move(component));
    if (Container* container = IsInScene() ? GetContainer() : nullptr)
        m_tree.Inject(added, *container);
    m_tree.Refresh(added);
    return added;
}

void SceneObject::SetActive(bool active)
{
    m_isActiveSelf = active;
    Refresh();
}

void SceneObject::Refresh()
{
    const bool wasActive = m_isActive;
    // The flags of the whole branch are settled before the tree hears of the change, and it hears
    // once, for the topmost object.
    UpdateActive();
    if (m_isActive != wasActive)
        m_tree.Refresh(*this);
}

void SceneObject::UpdateActive()
{
    // Without a parent only the root of the tree can be active, which keeps a branch asleep while
    // it is built.
    const bool isAboveActive = m_parent ? m_parent->m_isActive : this == &m_tree.GetRoot();
    const bool active = m_isActiveSelf && !m_isDying && isAboveActive;
    // The children depend on this object only through m_isActive, so when that stays the same
    // there is nothing to pass down.
    if (active == m_isActive)
        return;
    m_isActive = active;
    for (const std::unique_ptr<SceneObject>& child : m_children)
        child->UpdateActive();
}

void SceneObject::Destroy()
{
    // A second call does nothing, so the object is queued once. It goes on existing until the tree
    // works through its queue.
    if (std::exchange(m_isDestroyed, true))
        return;
    m_tree.m_destroyed.push_back(this);
}

void SceneObject::SetPlacement(const Placement& placement)
{
    m_placement = placement;
    MarkMoved();
}

void SceneObject::SetPosition(Vec2 position)
{
    m_placement.position = position;
    MarkMoved();
}

void SceneObject::SetDepth(float depth)
{
    m_placement.depth = depth;
    MarkMoved();
}

void SceneObject::SetRotation(float degrees)
{
    m_placement.rotation = degrees;
    MarkMoved();
}

void SceneObject::SetScale(Vec2 scale)
{
    m_placement.scale = scale;
    MarkMoved();
}

void SceneObject::MarkMoved()
{
    // Below an outdated object everything is outdated already, so the walk can stop here. This
    // holds because UpdateWorld brings the parent up to date before it clears an object's own
    // mark, and Attach marks whatever is added.
    if (m_hasMoved)
        return;
    m_hasMoved = true;
    for (const std::unique_ptr<SceneObject>& child : m_children)
        child->MarkMoved();
}

void SceneObject::UpdateWorld() const
{
    if (!m_hasMoved)
        return;
    m_world = Transform::Make(m_placement.position, m_placement.rotation, m_placement.scale);
    m_worldDepth = m_placement.depth;
    if (m_parent) {
        // GetWorld also refreshes the parent's depth, which is why the next line may read that
        // field directly. Depths add up: 5 under a parent at 10 gives 15.
        m_world = m_parent->GetWorld() * m_world;
        m_worldDepth += m_parent->m_worldDepth;
    }
    m_hasMoved = false;
}

const Transform& SceneObject::GetWorld() const
{
    UpdateWorld();
    return m_world;
}

float SceneObject::GetWorldDepth() const
{
    UpdateWorld();
    return m_worldDepth;
}

void SceneObject::SetWorldPosition(Vec2 position) { SetPosition(m_parent ? m_parent->GetWorld().GetInverse() * position : position); }

bool SceneObject::IsInScene() const { return this == &m_tree.GetRoot() || IsBelow(m_tree.GetRoot()); }

// The nearest container on the way up, starting with the object's own, or null when there is none.
Container* SceneObject::GetContainer() const { return m_container || !m_parent ? m_container : m_parent->GetContainer(); }

void SceneObject::Inject(Container& container)
{
    // A component may bring the container for everything that comes after it.
    const auto getNearest = [&]() -> Container& { return m_container ? *m_container : container; };
    for (std::size_t i = 0; i < m_components.size(); i++)
        m_tree.Inject(*m_components[i], getNearest());
    for (std::size_t i = 0; i < m_children.size(); i++)
        m_children[i]->Inject(getNearest());
}

void SceneObject::CancelTweens()
{
    Tweens& tweens = m_tree.GetRuntime().GetTweens();
    // Covers this object and its components, but not its children.
    tweens.CancelAllOf(*this);
    for (const std::unique_ptr<Component>& component : m_components)
        tweens.CancelAllOf(*component);
}

// Each pass goes through all components before the next begins: OnBeginDraw, OnDraw, then the
// children, who so come out on top, and OnDrawnChildren last. An inactive or hidden object leaves
// out its whole branch.
void SceneObject::Draw(Painter& painter) const
{
    if (!m_isActive || m_isHidden)
        return;
    for (const std::unique_ptr<Component>& component : m_components)
        if (component->m_isRunning)
            SceneTree::Call(*component, "OnBeginDraw", [&] { component->OnBeginDraw(painter); });
    for (const std::unique_ptr<Component>& component : m_components)
        if (component->m_isRunning)
            SceneTree::Call(*component, "OnDraw", [&] { component->OnDraw(painter); });
    for (const std::unique_ptr<SceneObject>& child : m_children)
        child->Draw(painter);
    for (const std::unique_ptr<Component>& component : m_components)
        if (component->m_isRunning)
            SceneTree::Call(*component, "OnDrawnChildren", [&] { component->OnDrawnChildren(painter); });
}

void SceneObject::GatherComponents(std::vector<Component*>& all) const
{
    for (const std::unique_ptr<Component>& component : m_components)
        all.push_back(component.get());
    for (const std::unique_ptr<SceneObject>& child : m_children)
        child->GatherComponents(all);
}

// Components end first, then the children in the same way, and the object itself last, so its own
// life outlasts everything below it.
void SceneObject::EndLives()
{
    for (const std::unique_ptr<Component>& component : m_components) {
        component->m_connections.clear();
        component->EndLife();
    }
    for (const std::unique_ptr<SceneObject>& child : m_children)
        child->EndLives();
    EndLife();
}

}
