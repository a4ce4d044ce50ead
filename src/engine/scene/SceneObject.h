#pragma once
#include "engine/scene/Component.h"
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class SceneTree;

// Where an object stands within its parent. Of two objects, the one with the smaller depth is nearer.
struct Placement {
    Vec2 position;
    float depth = 0;
    // Degrees, counter-clockwise.
    float rotation = 0;
    Vec2 scale{1, 1};

    bool operator==(const Placement&) const = default;
};
BOOST_DESCRIBE_STRUCT(Placement, (), (position, depth, rotation, scale))

// A named place in the scene, with children and components.
//
// An object lives as soon as it stands in the scene: its components' hooks run when they are added. A
// tree that must be complete first is made asleep with SceneTree::Make, filled, and then adopted.
class SceneObject : public Object {
public:
    SceneObject(SceneTree& tree, std::string name);
    ~SceneObject() override;

    const std::string& GetName() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    const std::string& GetTag() const { return m_tag; }
    void SetTag(std::string tag) { m_tag = std::move(tag); }
    SceneTree& GetTree() const { return m_tree; }
    // The names from the top of the scene down to this object, for messages.
    std::string GetPath() const;

    SceneObject& AddChild(std::string name);
    SceneObject& Adopt(std::unique_ptr<SceneObject> sleeping);
    SceneObject* GetParent() const { return m_parent; }
    // Becomes the last child of its new parent. Its placement now counts there, or its place in the world stays.
    void SetParent(SceneObject& parent);
    void SetParentKeepingWorld(SceneObject& parent);
    const std::vector<std::unique_ptr<SceneObject>>& GetChildren() const { return m_children; }
    int GetSiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling();
    bool IsBelow(const SceneObject& ancestor) const;

    // Follows a path of names downwards, as in "Bar/Fill"; ".." goes up. An empty path is the object itself. What is about to be
    // destroyed is not found, since what takes its place may have the same name.
    SceneObject* Find(std::string_view path);
    // Looks for a name, or for the beginning of a path, among everything below, nearest level first.
    SceneObject* FindBelow(std::string_view path);

    template <std::derived_from<Component> T, class... Args> T& Add(Args&&... args);
    Component& Add(std::unique_ptr<Component> component);
    const std::vector<std::unique_ptr<Component>>& GetComponents() const { return m_components; }
    // T is a component's type or an interface that a component has. Inactive objects are searched too.
    template <class T> T* Get() const;
    // The one at the end of a path. Throws with the path when there is none.
    template <class T> T& Get(std::string_view path);
    template <class T> T* GetInParents() const;
    template <class T> T* GetInChildren() const;
    template <class T> std::vector<T*> GetAllInChildren() const;

    // Active in the scene: itself and all above it.
    bool IsActive() const { return m_isActive; }
    bool IsActiveSelf() const { return m_isActiveSelf; }
    void SetActive(bool active);
    // What is hidden goes on, but nothing of it is painted.
    void SetHidden(bool hidden) { m_isHidden = hidden; }

    // Takes effect in the frame's destroy step; until then the object works.
    void Destroy();
    bool IsDestroyed() const { return m_isDestroyed; }

    const Placement& GetPlacement() const { return m_placement; }
    void SetPlacement(const Placement& placement);
    Vec2 GetPosition() const { return m_placement.position; }
    void SetPosition(Vec2 position);
    float GetDepth() const { return m_placement.depth; }
    void SetDepth(float depth);
    float GetRotation() const { return m_placement.rotation; }
    void SetRotation(float degrees);
    Vec2 GetScale() const { return m_placement.scale; }
    void SetScale(Vec2 scale);
    void SetScale(float scale) { SetScale(Vec2{scale, scale}); }

    // Computed anew only after something on the way up has changed.
    const Transform& GetWorld() const;
    float GetWorldDepth() const;
    Vec2 GetWorldPosition() const { return GetWorld().origin; }
    void SetWorldPosition(Vec2 position);

    // Components here and below take their services from this container when they come into the scene.
    void SetContainer(Container& container) { m_container = &container; }
    // The container of the nearest object above that has one.
    Container* GetContainer() const;
    // Hands the services over earlier, to a tree that still sleeps.
    void Inject(Container& container);

    // Ends the tweens that move this object or change its components; delayed calls go on.
    void CancelTweens();

    // Draws what is active here and below, in tree order.
    void Draw(Painter& painter) const;

private:
    friend class SceneTree;

    std::unique_ptr<SceneObject> TakeChild(const SceneObject& child);
    void Attach(std::unique_ptr<SceneObject> child);
    bool IsInScene() const;
    void Refresh();
    void UpdateActive();
    void ReportHierarchy();
    void MarkMoved();
    void UpdateWorld() const;
    void GatherComponents(std::vector<Component*>& all) const;
    void EndLives();
    [[noreturn]] void FailWithout(const std::type_info& type, std::string_view path);
    template <class T> void Gather(std::vector<T*>& found) const;

    SceneTree& m_tree;
    std::string m_name;
    std::string m_tag;
    SceneObject* m_parent = nullptr;
    Container* m_container = nullptr;
    std::vector<std::unique_ptr<Component>> m_components;
    // Children go first: they may use what components above them own.
    std::vector<std::unique_ptr<SceneObject>> m_children;
    Placement m_placement;
    // When these have to be computed anew, so have those of everything below.
    mutable Transform m_world;
    mutable float m_worldDepth = 0;
    mutable bool m_hasMoved = true;
    bool m_isActiveSelf = true;
    bool m_isActive = false;
    bool m_isHidden = false;
    bool m_isDestroyed = false;
    bool m_isDying = false;
};

template <std::derived_from<Component> T, class... Args> T& SceneObject::Add(Args&&... args)
{
    return static_cast<T&>(Add(std::unique_ptr<Component>(std::make_unique<T>(std::forward<Args>(args)...))));
}

template <class T> T* SceneObject::Get() const
{
    for (const std::unique_ptr<Component>& component : m_components)
        if (T* found = dynamic_cast<T*>(component.get()))
            return found;
    return nullptr;
}

template <class T> T& SceneObject::Get(std::string_view path)
{
    const SceneObject* object = Find(path);
    if (T* found = object ? object->Get<T>() : nullptr)
        return *found;
    FailWithout(typeid(T), path);
}

template <class T> T* SceneObject::GetInParents() const
{
    for (const SceneObject* object = this; object; object = object->m_parent)
        if (T* found = object->Get<T>())
            return found;
    return nullptr;
}

template <class T> T* SceneObject::GetInChildren() const
{
    if (T* found = Get<T>())
        return found;
    for (const std::unique_ptr<SceneObject>& child : m_children)
        if (T* found = child->GetInChildren<T>())
            return found;
    return nullptr;
}

template <class T> std::vector<T*> SceneObject::GetAllInChildren() const
{
    std::vector<T*> found;
    Gather(found);
    return found;
}

template <class T> void SceneObject::Gather(std::vector<T*>& found) const
{
    for (const std::unique_ptr<Component>& component : m_components)
        if (T* match = dynamic_cast<T*>(component.get()))
            found.push_back(match);
    for (const std::unique_ptr<SceneObject>& child : m_children)
        child->Gather(found);
}

}
