/*
 * Builds object trees from JSON files and hands out copies of them. GetPrototype reads a template
 * through a Loader the first time it is asked for and keeps the tree in m_prototypes; Make copies
 * from there. A load goes over the JSON twice: Grow makes objects and components, then Fill writes
 * their values, and Check at last walks the finished tree. Templates under "extends" and "include"
 * come from GetPrototype too, so loads nest inside each other.
 */
#include "engine/scene/Templates.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>
#include <filesystem>

namespace fs = std::filesystem;

namespace engine {

// Reads one template's file into a prototype. The whole tree grows first, so that a field can refer to any object in it.
class Templates::Loader : public TemplateContext {
public:
    explicit Loader(Templates& templates)
        : m_templates(templates)
    {
    }

    std::unique_ptr<SceneObject> Load(const TemplateName& name)
    {
        const std::string file = m_templates.GetFile(name);
        const json::value from = ReadJsonFile(file);
        // The loader passes itself along as the context, through which the reading of values can
        // ask for files, templates and images.
        const JsonPlace place(file, UnknownKeys::Refused, this);
        const json::object& body = detail::GetObject(from, place);
        // The root is named after the last part of the template's name: "ui/Shop" gives "Shop",
        // also when it begins as a copy of another template.
        std::unique_ptr<SceneObject> root = Begin(body, "extends", fs::path(name.GetText()).filename().string(), place);
        Grow(*root, body, "extends", place);
        Fill(*root, body, place);
        Check(*root, place);
        return root;
    }

    std::string GetRecordFile(std::string_view record) const override { return m_templates.m_folder + "/" + std::string(record) + ".json"; }
    bool HasTemplate(const TemplateName& name) const override { return fs::exists(m_templates.GetFile(name)); }
    bool HasImage(const ImageName& name) const override
    {
        // The name carries no ending: "coin" is found as art/coin.svg or as art/coin.png.
        const std::string file = m_templates.m_folder + "/art/" + name.GetText();
        return fs::exists(file + ".svg") || fs::exists(file + ".png");
    }

private:
    template <class T> static T ReadMember(const json::object& body, std::string_view key, T value, const JsonPlace& place)
    {
        // Without the key, the value passed in comes back unchanged, so callers choose the default
        // by what they pass.
        if (const json::value* from = body.if_contains(key))
            ReadValue(*from, value, place / key);
        return value;
    }

    // The template that stands under the key.
    static TemplateName ReadOrigin(const json::object& body, std::string_view key, const JsonPlace& place)
    {
        const auto origin = ReadMember(body, key, TemplateName(), place);
        detail::CheckTemplate(origin, place / key);
        return origin;
    }

    // A new object, or a copy of the template that it begins with.
    std::unique_ptr<SceneObject> Begin(const json::object& body, std::string_view key, std::string name, const JsonPlace& place)
    {
        const TemplateName origin = ReadOrigin(body, key, place);
        if (origin.IsEmpty())
            return m_templates.m_tree.Make(std::move(name));
        // This may load the origin first, in a Loader of its own. What the body changes afterwards
        // touches the copy, not the prototype that others share.
        return TreeCopy(m_templates.GetPrototype(origin), std::move(name)).Take();
    }

    std::string GetChildName(const json::object& body, const JsonPlace& place)
    {
        // Grow and Fill both ask here, so that a child gets the same name in both passes. Its own
        // name comes first, then that of the included prototype: {"include": "ui/Button"} alone
        // makes a child "Button".
        const TemplateName included = ReadOrigin(body, "include", place);
        std::string name = ReadMember(body, "name", std::string(), place);
        if (name.empty() && !included.IsEmpty())
            name = m_templates.GetPrototype(included).GetName();
        if (name.empty())
            place.Fail("a child needs a name");
        return name;
    }

    static SceneObject& FindOverridden(SceneObject& object, std::string_view path, const JsonPlace& place)
    {
        SceneObject* found = object.Find(path);
        if (!found)
            place.Fail("'" + object.GetName() + "' has nothing there to override");
        return *found;
    }

    // The component of this type that stands at the index among its like; it is made if there is none yet.
    static Component& GetComponent(SceneObject& object, const AnyComponentType& type, std::size_t index)
    {
        // The index counts down only at components that match, because && skips the decrement for
        // the others. From 1, the first match leaves 0 and the second is returned; with a single
        // match the loop runs out and a new one is added.
        for (const std::unique_ptr<Component>& component : object.GetComponents())
            if (type.IsOf(*component) && index-- == 0)
                return *component;
        return object.Add(type.Make());
    }

    // Calls visit(type, component, fields, place) for each component in the body.
    template <class Visit> static void ForEachComponent(SceneObject& object, const json::object& body, const JsonPlace& place, const Visit& visit)
    {
        // Keys that name no component type, such as "children", are passed over here; CheckKeys is
        // what refuses unknown ones.
        for (const auto& [key, value] : body) {
            const AnyComponentType* type = AnyComponentType::Find(std::string_view(key));
            if (!type)
                continue;
            const JsonPlace here = place / std::string_view(key);
            // A value that is not an array stands for the first component of its type.
            if (!value.is_array()) {
                visit(*type, GetComponent(object, *type, 0), value, here);
                continue;
            }
            // Item i goes to the i-th component of the type, so a longer array than the object has
            // components adds the rest. An empty one visits nothing and leaves inherited
            // components in place.
            for (std::size_t i = 0; i < value.get_array().size(); i++)
                visit(*type, GetComponent(object, *type, i), value.get_array()[i], here / i);
        }
    }

    // Calls visit(body, place) for each item under the key.
    template <class Visit> static void ForEachChild(const json::object& body, const JsonPlace& place, const Visit& visit)
    {
        const json::value* children = body.if_contains("children");
        if (!children)
            return;
        const JsonPlace here = place / "children";
        const json::array& items = detail::GetArray(*children, here);
        // Items are visited in file order, which becomes the order of the new siblings.
        for (std::size_t i = 0; i < items.size(); i++)
            visit(detail::GetObject(items[i], here / i), here / i);
    }
    template <class Visit> static void ForEachOverride(const json::object& body, const JsonPlace& place, const Visit& visit)
    {
        const json::value* overrides = body.if_contains("overrides");
        if (!overrides)
            return;
        const JsonPlace here = place / "overrides";
        for (const auto& [path, value] : detail::GetObject(*overrides, here))
            visit(std::string_view(path), detail::GetObject(value, here / std::string_view(path)), here / std::string_view(path));
    }

    static void CheckKeys(const json::object& body, std::string_view originKey, const JsonPlace& place)
    {
        // The origin key depends on where the body stands: "extends" at the top, "include" in a
        // child, none in an override, since an overridden object exists already and cannot begin
        // as something else.
        static constexpr std::string_view KEYS[] = {"name", "tag", "active", "placement", "children", "overrides"};
        for (const auto& [key, value] : body)
            if (key != originKey && std::ranges::find(KEYS, std::string_view(key)) == std::end(KEYS)
                && !AnyComponentType::Find(std::string_view(key)))
                (place / std::string_view(key)).Fail("there is no such component, or its .cpp has no line 'static const ComponentType<...> TYPE;'");
    }

    void Grow(SceneObject& object, const json::object& body, std::string_view originKey, const JsonPlace& place)
    {
        CheckKeys(body, originKey, place);
        // The visitor does nothing: looking a component up already makes it when it is missing.
        ForEachComponent(object, body, place, [](const auto&...) {});
        ForEachChild(body, place, [&](const json::object& childBody, const JsonPlace& childPlace) {
            std::string name = GetChildName(childBody, childPlace);
            // Fill and the overrides find children by name, so two of the same name under one
            // parent could not be told apart. Children that came with the copied template count
            // too.
            if (std::ranges::find(object.GetChildren(), name, [](const auto& child) { return child->GetName(); }) != object.GetChildren().end())
                childPlace.Fail("'" + object.GetName() + "' has a child '" + name + "' already: to change it, override it");
            SceneObject& child = object.Adopt(Begin(childBody, "include", std::move(name), childPlace));
            Grow(child, childBody, "include", childPlace);
        });
        // Overrides come after the children, so a path can also lead into a child that this same
        // body has just added.
        ForEachOverride(body, place, [&](std::string_view path, const json::object& changes, const JsonPlace& changesPlace) {
            Grow(FindOverridden(object, path, changesPlace), changes, {}, changesPlace);
        });
    }

    void Fill(SceneObject& filled, const json::object& body, const JsonPlace& place)
    {
        // The current values serve as defaults here, so what came from a copied template stays
        // unless the body names it.
        filled.SetTag(ReadMember(body, "tag", filled.GetTag(), place));
        filled.SetActive(ReadMember(body, "active", filled.IsActiveSelf(), place));
        filled.SetPlacement(ReadMember(body, "placement", filled.GetPlacement(), place));
        // Tells the context whose fields are being read. Filling a child or an override sets it
        // anew and does not set it back, so this object's own components have to be read before
        // those.
        object = &filled;
        ForEachComponent(
            filled, body, place, [](const AnyComponentType& type, Component& component, const json::value& fields, const JsonPlace& here) {
                type.Read(fields, component, here);
            });
        ForEachChild(body, place, [&](const json::object& childBody, const JsonPlace& childPlace) {
            Fill(*filled.Find(GetChildName(childBody, childPlace)), childBody, childPlace);
        });
        ForEachOverride(body, place, [&](std::string_view path, const json::object& changes, const JsonPlace& changesPlace) {
            Fill(FindOverridden(filled, path, changesPlace), changes, changesPlace);
        });
    }

    static void Check(const SceneObject& checked, const JsonPlace& place)
    {
        // Walks the tree and not the JSON, so components that came by way of another template are
        // checked as well. The place is therefore made of object names below the file, not of JSON
        // keys.
        for (const std::unique_ptr<Component>& component : checked.GetComponents()) {
            const AnyComponentType& type = AnyComponentType::Of(*component);
            type.Check(*component, place / type.GetName());
        }
        for (const std::unique_ptr<SceneObject>& child : checked.GetChildren())
            Check(*child, place / child->GetName());
    }

    Templates& m_templates;
};

Templates::Templates(SceneTree& tree, std::string contentFolder)
    : m_tree(tree)
    , m_folder(std::move(contentFolder))
{
}

Templates::~Templates() = default;

// The copy is complete before it is adopted, so in a living parent its hooks find the whole tree.
SceneObject& Templates::Create(const TemplateName& name, SceneObject& parent) { return parent.Adopt(Make(name)); }

std::unique_ptr<SceneObject> Templates::Make(const TemplateName& name)
{
    const SceneObject& prototype = GetPrototype(name);
    // A copy of "Shop" is called "Shop(Copy)".
    return TreeCopy(prototype, prototype.GetName() + "(Copy)").Take();
}

std::vector<ImageName> Templates::GetImages(const SceneObject& tree)
{
    std::vector<ImageName> images;
    // Inactive objects are included, and components whose type is not found are passed over.
    for (const Component* component : tree.GetAllInChildren<Component>())
        if (const AnyComponentType* type = AnyComponentType::Find(*component))
            type->ListImages(*component, images);
    // Sorted first, because std::unique drops only equal neighbours.
    std::ranges::sort(images);
    images.erase(std::unique(images.begin(), images.end()), images.end());
    return images;
}

std::vector<TemplateName> Templates::List() const
{
    const fs::path folder = m_folder + "/templates";
    std::vector<TemplateName> names;
    std::error_code error;
    // A folder that cannot be opened gives an iterator already at its end, and so an empty list.
    // Below it, ui/Shop.json becomes "ui/Shop", with forward slashes on every platform, the form
    // that GetFile turns back into a path.
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder, error))
        if (entry.path().extension() == ".json")
            names.emplace_back(entry.path().lexically_relative(folder).replace_extension().generic_string());
    std::ranges::sort(names);
    return names;
}

const SceneObject& Templates::GetPrototype(const TemplateName& name)
{
    // The entry is made before loading and stays empty meanwhile. A filled one is returned, a new
    // one is loaded, and an old one that is still empty belongs to a load under way. If A extends
    // B and B extends A, the second request for A finds its empty entry and throws.
    const auto [place, isNew] = m_prototypes.try_emplace(name);
    if (place->second)
        return *place->second;
    if (isNew && !fs::exists(GetFile(name))) {
        // The entry must go, or the next request for this name would take it for a load under way.
        m_prototypes.erase(place);
        throw JsonError("there is no template '" + name.GetText() + "' (" + GetFile(name) + ")");
    }
    if (!isNew)
        throw JsonError(GetFile(name) + ": is built on itself");
    try {
        std::unique_ptr<SceneObject> prototype = Loader(*this).Load(name);
        // Looked up by name again, since nested loads may have changed the map in between. The
        // reference is to the object itself, not to the entry that owns it.
        return *(m_prototypes[name] = std::move(prototype));
    } catch (...) {
        // Each nested load clears its own entry as the exception passes, so a later request tries
        // the file again.
        m_prototypes.erase(name);
        throw;
    }
}

std::string Templates::GetFile(const TemplateName& name) const { return m_folder + "/templates/" + name.GetText() + ".json"; }

void Templates::FailWithout(const std::type_info& type, const TemplateName& name) const
{
    // Names the template's file, so that the message leads to where the component has to be added.
    throw JsonError(GetFile(name) + ": its first object has no " + GetTypeName(type));
}

}
