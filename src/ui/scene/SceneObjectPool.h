#pragma once
#include "engine/scene/Templates.h"
#include <concepts>
#include <utility>
#include <vector>

namespace zarn {

// Keeps objects made from one template for the next time they are needed, instead of making and destroying them in the
// middle of play. T is the component by which its user knows an item.
template <std::derived_from<engine::Component> T> class SceneObjectPool {
public:
    // The items that nobody uses wait, inactive, in an object of that name below the parent, and die with it.
    SceneObjectPool(engine::Templates& templates, engine::TemplateName itemTemplate, engine::SceneObject& parent, std::string name)
        : m_templates(templates)
        , m_template(itemTemplate)
        , m_rootObject(parent.AddChild(std::move(name)))
    {
    }
    SceneObjectPool(const SceneObjectPool&) = delete;
    SceneObjectPool& operator=(const SceneObjectPool&) = delete;
    virtual ~SceneObjectPool() = default;

    // Makes items ahead, so that play need not wait for them.
    void Prepare(int count);
    // An active item, the one given back last if there is any. It stands in the pool's object until its user moves it.
    T& Spawn();
    // Takes back an item of this pool, once for each Spawn.
    void Despawn(T& item);

protected:
    virtual void OnAllocated(T&) { }
    // Still inactive.
    virtual void OnSpawned(T&) { }
    // Still active.
    virtual void OnDespawned(T&) { }

private:
    void PutAway(T& item);

    engine::Templates& m_templates;
    engine::TemplateName m_template;
    engine::SceneObject& m_rootObject;
    std::vector<T*> m_inactiveItems;
};

template <std::derived_from<engine::Component> T> void SceneObjectPool<T>::Prepare(int count)
{
    for (int i = 0; i < count; i++) {
        T& item = m_templates.Create<T>(m_template, m_rootObject);
        OnAllocated(item);
        PutAway(item);
    }
}

template <std::derived_from<engine::Component> T> T& SceneObjectPool<T>::Spawn()
{
    if (m_inactiveItems.empty())
        Prepare(1);
    T& item = *m_inactiveItems.back();
    m_inactiveItems.pop_back();
    OnSpawned(item);
    item.GetObject().SetActive(true);
    return item;
}

template <std::derived_from<engine::Component> T> void SceneObjectPool<T>::Despawn(T& item)
{
    OnDespawned(item);
    PutAway(item);
}

template <std::derived_from<engine::Component> T> void SceneObjectPool<T>::PutAway(T& item)
{
    item.GetObject().SetActive(false);
    item.GetObject().SetParent(m_rootObject);
    m_inactiveItems.push_back(&item);
}

}
