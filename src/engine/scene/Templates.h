#pragma once
#include "engine/core/Json.h"
#include "engine/core/Name.h"
#include "engine/scene/SceneTree.h"
#include "engine/scene/TreeCopy.h"
#include <unordered_map>

namespace engine {

// Makes trees of objects from the files in content/templates:
//
//     {
//         "extends": "popups/plain",                       // begins with a copy of that template
//         "tag": "popup", "active": true,
//         "placement": {"position": [0, 40], "scale": [2, 2]},
//         "Popup": {"title": "Frame/Title"},               // a component with its fields; see ComponentType.h
//         "children": [
//             {"name": "Retry", "include": "buttons/green", "Button": {"clicked": "..:OnRetryClicked"}}
//         ],
//         "overrides": {"Frame/Title": {"Text": {"text": "LOST"}}}      // changes what was copied, by path
//     }
//
// Several components of one type stand in a list. Wherever something was copied, only the fields that are written change. Whatever is
// wrong in a file ends in a JsonError that names the place.
class Templates {
public:
    // The folder holds the templates in "templates", and the records that they refer to by name.
    Templates(SceneTree& tree, std::string contentFolder);
    ~Templates();

    // Puts a new tree under the parent, as "X(Copy)". It is complete, and has its services, before its first hook runs.
    SceneObject& Create(const TemplateName& name, SceneObject& parent);
    template <class T> T& Create(const TemplateName& name, SceneObject& parent);
    // The same, asleep: for those who must change it before its first hook runs. The parent then adopts it.
    std::unique_ptr<SceneObject> Make(const TemplateName& name);

    // The pictures that its components name, so that they can be drawn before it is shown.
    std::vector<ImageName> GetImages(const TemplateName& name) { return GetImages(GetPrototype(name)); }
    static std::vector<ImageName> GetImages(const SceneObject& tree);
    // Every template that has a file, sorted.
    std::vector<TemplateName> List() const;

private:
    class Loader;

    const SceneObject& GetPrototype(const TemplateName& name);
    std::string GetFile(const TemplateName& name) const;
    [[noreturn]] void FailWithout(const std::type_info& type, const TemplateName& name) const;

    SceneTree& m_tree;
    std::string m_folder;
    // Trees that never wake. One that is still being read is none yet.
    std::unordered_map<TemplateName, std::unique_ptr<SceneObject>> m_prototypes;
};

template <class T> T& Templates::Create(const TemplateName& name, SceneObject& parent)
{
    std::unique_ptr<SceneObject> made = Make(name);
    T* component = made->Get<T>();
    if (!component)
        FailWithout(typeid(T), name);
    parent.Adopt(std::move(made));
    return *component;
}

}
