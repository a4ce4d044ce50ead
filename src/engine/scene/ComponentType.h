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
#include <vector>

namespace engine {

class AnyComponentType;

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
// As a person reads it: without quotation marks and brackets.
std::string PrintValue(const json::value& value);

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

}

// What content does with the values of one type. A type that many components have as a field is compiled once, with a line
// "extern template struct FieldValue<T>;" in a header and the same without "extern" in a .cpp.
template <class T> struct FieldValue {
    static void Read(const json::value& from, void* to, const JsonPlace& place);
    static void Copy(const void* from, void* to);
    static void Check(const void* value, const JsonPlace& place);
    static void ListImages(const void* value, std::vector<ImageName>& images);
    static void Follow(void* value, const TreeCopy& copy);
    static std::string Print(const void* value);
};

template <class T> void FieldValue<T>::Read(const json::value& from, void* to, const JsonPlace& place)
{
    ReadValue(from, *static_cast<T*>(to), place);
}
template <class T> void FieldValue<T>::Copy(const void* from, void* to) { *static_cast<T*>(to) = *static_cast<const T*>(from); }
template <class T> void FieldValue<T>::Check(const void* value, const JsonPlace& place)
{
    detail::VisitField(*static_cast<const T*>(value), place, detail::CheckReference());
}
template <class T> void FieldValue<T>::ListImages(const void* value, std::vector<ImageName>& images)
{
    detail::VisitField(*static_cast<const T*>(value), JsonPlace({}), detail::ListImage{images});
}
template <class T> void FieldValue<T>::Follow(void* value, const TreeCopy& copy)
{
    detail::VisitField(*static_cast<T*>(value), JsonPlace({}), detail::FollowReference{copy});
}
template <class T> std::string FieldValue<T>::Print(const void* value)
{
    const T& field = *static_cast<const T*>(value);
    constexpr bool IS_PLAIN = std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string> || detail::HasOwnText<T>;
    if constexpr (IS_PLAIN || std::is_same_v<T, Vec2> || std::is_same_v<T, Color>)
        return detail::PrintValue(WriteValue(field));
    else
        return GetTypeName(typeid(T));
}

namespace detail {

struct Field {
    std::string_view key;
    void* (*find)(Component&);
    void (*read)(const json::value&, void*, const JsonPlace&);
    void (*copy)(const void*, void*);
    void (*check)(const void*, const JsonPlace&);
    void (*listImages)(const void*, std::vector<ImageName>&);
    void (*follow)(void*, const TreeCopy&);
    std::string (*print)(const void*);

    const void* FindIn(const Component& component) const { return find(const_cast<Component&>(component)); }
};

struct Operation {
    std::string_view name;
    NamedCall::Bound (*bind)(const json::array& arguments, const JsonPlace& place);
};

void CheckArguments(const json::array& arguments, std::size_t expected, const JsonPlace& place);

template <class T, class Member> void* FindField(Component& component) { return &(static_cast<T&>(component).*Member::pointer); }

template <class T, class Function, class... Values> void Call(Component& component, Function function, const Values&... values)
{
    T& target = static_cast<T&>(component);
    if constexpr (std::is_same_v<decltype((target.*function)(values...)), Routine>)
        target.BeginRoutine((target.*function)(values...));
    else
        (target.*function)(values...);
}

template <class T, class Function, class... Parameters>
NamedCall::Bound BindArguments(Function function, std::type_identity<void(Parameters...)>, const json::array& arguments, const JsonPlace& place)
{
    std::tuple<std::remove_cvref_t<Parameters>...> values;
    [&]<std::size_t... I>(std::index_sequence<I...>) { (ReadValue(arguments[I], std::get<I>(values), place / I), ...); }
    (std::index_sequence_for<Parameters...>());
    return [function, values](Component& component) { std::apply([&](const auto&... value) { Call<T>(component, function, value...); }, values); };
}

template <class Owner, class Result, class... Parameters> std::type_identity<void(Parameters...)> GetParameters(Result (Owner::*)(Parameters...));
template <class Owner, class Result, class... Parameters>
std::type_identity<void(Parameters...)> GetParameters(Result (Owner::*)(Parameters...) const);

template <class... Parameters> constexpr std::size_t Count(std::type_identity<void(Parameters...)>) { return sizeof...(Parameters); }

template <class T, class Member> NamedCall::Bound BindOperation(const json::array& arguments, const JsonPlace& place)
{
    using Parameters = decltype(GetParameters(Member::pointer));
    CheckArguments(arguments, Count(Parameters()), place);
    if constexpr (Count(Parameters()) == 0)
        return +[](Component& component) { Call<T>(component, Member::pointer); };
    else
        return BindArguments<T>(Member::pointer, Parameters(), arguments, place);
}

template <class T, template <class...> class List, class... Members> std::vector<Field> ListFields(List<Members...>)
{
    return {[]<class Member>(std::type_identity<Member>) {
        using Value = FieldValue<std::remove_cvref_t<decltype(std::declval<T&>().*Member::pointer)>>;
        return Field{
            KeyOf(Member::name), &FindField<T, Member>, &Value::Read, &Value::Copy, &Value::Check, &Value::ListImages, &Value::Follow, &Value::Print};
    }(std::type_identity<Members>())...};
}

template <class T, template <class...> class List, class... Members> std::vector<Operation> ListOperations(List<Members...>)
{
    return {Operation{Members::name, &BindOperation<T, Members>}...};
}

template <class T> std::unique_ptr<Component> MakeComponent() { return std::make_unique<T>(); }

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

extern template struct FieldValue<bool>;
extern template struct FieldValue<int>;
extern template struct FieldValue<float>;
extern template struct FieldValue<std::string>;
extern template struct FieldValue<Vec2>;
extern template struct FieldValue<Color>;
extern template struct FieldValue<ImageName>;
extern template struct FieldValue<TemplateName>;
extern template struct FieldValue<Ref<SceneObject>>;
extern template struct FieldValue<OptionalRef<SceneObject>>;
extern template struct FieldValue<std::vector<NamedCall>>;

// What content can do with one type of component.
class AnyComponentType {
public:
    AnyComponentType(const AnyComponentType&) = delete;
    AnyComponentType& operator=(const AnyComponentType&) = delete;

    static const AnyComponentType* Find(std::string_view name);
    static const AnyComponentType* Find(const Component& component);
    // Whether any component has an operation of this name.
    static bool IsListed(std::string_view operation);
    // Throws for a component whose type was not made known.
    static const AnyComponentType& Of(const Component& component);

    const std::string& GetName() const { return m_name; }
    bool IsOf(const Component& component) const { return typeid(component) == m_type; }

    std::unique_ptr<Component> Make() const { return m_make(); }
    void Read(const json::value& fields, Component& component, const JsonPlace& place) const;
    // Fails when a Ref was not given, or when a template or picture is named that does not exist.
    void Check(const Component& component, const JsonPlace& place) const;
    void ListImages(const Component& component, std::vector<ImageName>& images) const;
    // The component's fields and what is in them, for developers to read.
    std::vector<std::pair<std::string_view, std::string>> PrintFields(const Component& component) const;
    void CopyFields(const Component& from, Component& to) const;
    void Follow(Component& copied, const TreeCopy& copy) const;
    bool Lists(std::string_view operation) const;
    // Empty when the component has no such operation.
    NamedCall::Bound Bind(std::string_view operation, const json::array& arguments, const JsonPlace& place) const;

protected:
    AnyComponentType(const std::type_info& type, std::unique_ptr<Component> (*make)(), std::vector<detail::Field> fields,
        std::vector<detail::Operation> operations);
    ~AnyComponentType() = default;

private:
    const std::type_info& m_type;
    std::string m_name;
    std::unique_ptr<Component> (*m_make)();
    std::vector<detail::Field> m_fields;
    std::vector<detail::Operation> m_operations;
};

template <std::derived_from<Component> T> class ComponentType final : public AnyComponentType {
public:
    static_assert(Described<T>, "the component lists its fields with BOOST_DESCRIBE_CLASS, even if it has none");

    ComponentType()
        : AnyComponentType(typeid(T), &detail::MakeComponent<T>,
            detail::ListFields<T>(boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited>()),
            detail::ListOperations<T>(boost::describe::describe_members<T,
                boost::describe::mod_any_access | boost::describe::mod_inherited | boost::describe::mod_function>()))
    {
    }
};

}
