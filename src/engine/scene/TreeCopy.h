#pragma once
#include "engine/scene/NamedCall.h"
#include <vector>

namespace engine {

class AnyComponentType;

// Puts a copy of a tree of objects under the parent, as "X(Copy)". It takes over what the components list as their fields, not what
// else has become of them; references that point into the tree point into the copy.
SceneObject& Clone(const SceneObject& source, SceneObject& parent);

// The same as a tree that still sleeps.
class TreeCopy {
public:
    TreeCopy(const SceneObject& source, std::string name);

    std::unique_ptr<SceneObject> Take() { return std::move(m_root); }

    // Leads a reference that still points into the source to the copy.
    template <class T> void Follow(Ref<T>& reference) const
    {
        if (Object* twin = FindTwin(reference.Get()))
            reference = static_cast<T*>(twin);
    }
    void Follow(NamedCall& call) const { Follow(call.m_target); }

private:
    struct Twins {
        const Object* original;
        Object* copy;
    };
    struct CopiedComponent {
        const AnyComponentType* type;
        Component* component;
    };

    void Copy(const SceneObject& source, SceneObject& copy);
    Object* FindTwin(const Object* original) const;

    std::unique_ptr<SceneObject> m_root;
    std::vector<Twins> m_twins;
    std::vector<CopiedComponent> m_components;
};

}
