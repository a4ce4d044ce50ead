#pragma once
// For the .cpp files of components. One line makes a component known to templates, clones and named calls:
//
//     static const ComponentType<MovesCounter> TYPE;
//
// Content knows it by the name of its class, which no other component may have, not even in another namespace.
//
// The class lists its fields, and with them the operations that content may call:
//
//     BOOST_DESCRIBE_CLASS(MovesCounter, (Component), (), (), (m_label, m_warning, m_clicked, OnWarningClicked))
//
// A field can be everything that a record can contain (RecordCode.h), and besides, also within lists, maps and records:
//     Ref<T>            a component or an object, by its path from the object that carries the field: "Bar/Fill", ".." for the parent,
//                       "" for the object itself. It must be given.
//     OptionalRef<T>    the same, but it may be missing.
//     NamedCall         what a button or a clip does.
//     ImageName, TemplateName, ClipName
#include "engine/core/Name.h"
#include "engine/core/RecordCode.h"
#include "engine/core/TypeName.h"
#include "engine/scene/Container.h"
#include "engine/scene/SceneTree.h"
#include "engine/scene/TreeCopy.h"
#include <tuple>

namespace engine {

// What content can do with one type of component.
class AnyComponentType {
public:
    explicit AnyComponentType(const std::type_info& type);
    AnyComponentType(const AnyComponentType&) = delete;
    AnyComponentType& operator=(const AnyComponentType&) = delete;
    virtual ~AnyComponentType() = default;

    static const AnyComponentType* Find(std::string_view name);
    static const AnyComponentType* Find(const Component& component);
    // Whether any component has an operation of this name.
    static bool IsListed(std::string_view operation);
    // Throws for a component whose type was not made known.
    static const AnyComponentType& Of(const Component& component);

    const std::string& GetName() const { return m_name; }
    bool IsOf(const Component& component) const { return typeid(component) == m_type; }

    virtual std::unique_ptr<Component> Make() const = 0;
    virtual void Read(const json::value& fields, Component& component, const JsonPlace& place) const = 0;
    // Fails when a Ref was not given, or when a template or picture is named that does not exist.
    virtual void Check(const Component& component, const JsonPlace& place) const = 0;
    virtual void ListImages(const Component& component, std::vector<ImageName>& images) const = 0;
    virtual void CopyFields(const Component& from, Component& to) const = 0;
    virtual void Follow(Component& copied, const TreeCopy& copy) const = 0;
    virtual bool Lists(std::string_view operation) const = 0;
    // Empty when the component has no such operation.
    virtual NamedCall::Bound Bind(std::string_view operation, const json::array& arguments, const JsonPlace& place) const = 0;

private:
    const std::type_info& m_type;
    std::string m_name;
};

// What the fields of a template refer to.
class TemplateContext : public JsonContext {
public:
    // The object whose fields are being read: paths start there.
    SceneObject* object = nullptr;

    virtual bool HasTemplate(const TemplateName& name) const = 0;
    virtual bool HasImage(const ImageName& name) const = 0;
};

namespace detail {

SceneObject* FindReferred(const json::value& from, const JsonPlace& place);
void CheckTemplate(const TemplateName& name, const JsonPlace& place);
void CheckImage(const ImageName& name, const JsonPlace& place);

// Calls visit(value, place) for every value within a field that visit can take.
template <class T, class Visit> void VisitField(T& value, const JsonPlace& place, const Visit& visit)
{
    using Plain = std::remove_const_t<T>;
    if constexpr (requires { visit(value, place); }) {
        visit(value, place);
    } else if constexpr (IS_OPTIONAL<Plain> || Pointer<Plain>) {
        if (value)
            VisitField(*value, place, visit);
    } else if constexpr (Map<Plain> || IS_ARRAY<Plain> || (List<Plain> && !std::is_same_v<Plain, std::string>)) {
        for (std::size_t index = 0; auto&& element : value) {
            if constexpr (Map<Plain>)
                VisitField(element.second, place / index++, visit);
            else if constexpr (!std::is_same_v<Plain, std::vector<bool>>)
                VisitField(element, place / index++, visit);
        }
    } else if constexpr (Described<Plain>) {
        ForEachMember<Plain>([&](std::string_view key, auto member) { VisitField(value.*member, place / key, visit); });
    }
}

struct CheckReference {
    template <class T> void operator()(const Ref<T>& reference, const JsonPlace& place) const
    {
        if (!reference)
            place.Fail("a " + GetTypeName(typeid(T)) + " must be given here (a field that may stay empty is an OptionalRef)");
    }
    template <class T> void operator()(const OptionalRef<T>&, const JsonPlace&) const { }
    void operator()(const TemplateName& name, const JsonPlace& place) const { CheckTemplate(name, place); }
    void operator()(const ImageName& name, const JsonPlace& place) const { CheckImage(name, place); }
};

struct FollowReference {
    const TreeCopy& copy;

    template <class T> void operator()(Ref<T>& reference, const JsonPlace&) const { copy.Follow(reference); }
    void operator()(NamedCall& call, const JsonPlace&) const { copy.Follow(call); }
};

struct ListImage {
    std::vector<ImageName>& images;

    void operator()(const ImageName& image, const JsonPlace&) const
    {
        if (!image.IsEmpty())
            images.push_back(image);
    }
};

template <class T, class Result, class... Parameters, class Function>
NamedCall::Bound BindOperation(Function function, const json::array& arguments, const JsonPlace& place)
{
    if (arguments.size() != sizeof...(Parameters))
        place.Fail(std::to_string(sizeof...(Parameters)) + " arguments expected, found " + std::to_string(arguments.size()));
    std::tuple<std::remove_cvref_t<Parameters>...> values;
    [&]<std::size_t... I>(std::index_sequence<I...>) { (ReadValue(arguments[I], std::get<I>(values), place / I), ...); }
    (std::index_sequence_for<Parameters...>());
    return [function, values](Component& component) {
        T& target = static_cast<T&>(component);
        const auto call = [&](const auto&... value) { return (target.*function)(value...); };
        if constexpr (std::is_same_v<Result, Routine>)
            target.BeginRoutine(std::apply(call, values));
        else
            std::apply(call, values);
    };
}

template <class T, class Owner, class Result, class... Parameters>
NamedCall::Bound Bind(Result (Owner::*function)(Parameters...), const json::array& arguments, const JsonPlace& place)
{
    return BindOperation<T, Result, Parameters...>(function, arguments, place);
}
template <class T, class Owner, class Result, class... Parameters>
NamedCall::Bound Bind(Result (Owner::*function)(Parameters...) const, const json::array& arguments, const JsonPlace& place)
{
    return BindOperation<T, Result, Parameters...>(function, arguments, place);
}

}

template <class T> void FromJson(const json::value& from, Ref<T>& to, const JsonPlace& place)
{
    SceneObject* object = detail::FindReferred(from, place);
    if constexpr (std::is_same_v<std::remove_const_t<T>, SceneObject>)
        to = object;
    else
        to = object ? object->Get<T>() : nullptr;
    if (object && !to)
        place.Fail("'" + object->GetName() + "' has no " + GetTypeName(typeid(T)));
}
void FromJson(const json::value& from, NamedCall& to, const JsonPlace& place);
// One call may stand without a list around it.
void FromJson(const json::value& from, std::vector<NamedCall>& to, const JsonPlace& place);

template <std::derived_from<Component> T> class ComponentType final : public AnyComponentType {
public:
    static_assert(Described<T>, "the component lists its fields with BOOST_DESCRIBE_CLASS, even if it has none");

    ComponentType()
        : AnyComponentType(typeid(T))
    {
    }

    std::unique_ptr<Component> Make() const override { return std::make_unique<T>(); }

    void Read(const json::value& fields, Component& component, const JsonPlace& place) const override
    {
        detail::ReadMembers(detail::GetObject(fields, place), static_cast<T&>(component), place);
    }

    void Check(const Component& component, const JsonPlace& place) const override
    {
        detail::VisitField(static_cast<const T&>(component), place, detail::CheckReference());
    }

    void ListImages(const Component& component, std::vector<ImageName>& images) const override
    {
        detail::VisitField(static_cast<const T&>(component), JsonPlace(GetName()), detail::ListImage{images});
    }

    void CopyFields(const Component& from, Component& to) const override
    {
        ForEachMember<T>([&](std::string_view, auto member) { static_cast<T&>(to).*member = static_cast<const T&>(from).*member; });
    }

    void Follow(Component& copied, const TreeCopy& copy) const override
    {
        detail::VisitField(static_cast<T&>(copied), JsonPlace(GetName()), detail::FollowReference{copy});
    }

    bool Lists(std::string_view operation) const override
    {
        using namespace boost::describe;
        bool isListed = false;
        boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited | mod_function>>(
            [&](auto member) { isListed = isListed || member.name == operation; });
        return isListed;
    }

    NamedCall::Bound Bind(std::string_view operation, const json::array& arguments, const JsonPlace& place) const override
    {
        using namespace boost::describe;
        NamedCall::Bound bound;
        boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited | mod_function>>([&](auto member) {
            if (!bound && member.name == operation)
                bound = detail::Bind<T>(member.pointer, arguments, place);
        });
        return bound;
    }
};

}
