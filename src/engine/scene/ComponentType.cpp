/*
 * Keeps the register of component types and does the work on their fields that needs no knowledge
 * of the concrete type. Each type enters itself in its constructor and is then found by name or by
 * the type of a component. Its methods walk the list of fields and call the function pointers
 * stored there. Check comes after Read, because it looks for what Read left empty, and Follow
 * after CopyFields, because it goes over the references that were copied.
 */
#include "engine/scene/ComponentType.h"
#include "engine/core/TextFormatter.h"
#include <algorithm>
#include <boost/core/demangle.hpp>
#include <map>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

namespace engine {

namespace {

// Filled before main begins, by the lines that make the types known.
struct KnownTypes {
    // The transparent comparison lets Find look up a string_view without building a string.
    std::map<std::string, const AnyComponentType*, std::less<>> byName;
    std::unordered_map<std::type_index, const AnyComponentType*> byType;
};

// Made at the first call, because the static ComponentType objects of different .cpp files are
// constructed in no fixed order, and the first of them already needs the maps.
KnownTypes& GetKnownTypes()
{
    static KnownTypes types;
    return types;
}

const TemplateContext& GetTemplateContext(const JsonPlace& place)
{
    // The cast gives null both for a missing context and for one of another kind.
    const auto* context = dynamic_cast<const TemplateContext*>(place.GetContext());
    if (!context)
        place.Fail("only templates can refer to objects and to each other");
    return *context;
}

}

// Each of these needs its extern twin in the header. An extern line without its counterpart here
// leaves the linker without the code.
template struct FieldValue<bool>;
template struct FieldValue<int>;
template struct FieldValue<float>;
template struct FieldValue<std::string>;
template struct FieldValue<Vec2>;
template struct FieldValue<Color>;
template struct FieldValue<ImageName>;
template struct FieldValue<TemplateName>;
template struct FieldValue<Ref<SceneObject>>;
template struct FieldValue<OptionalRef<SceneObject>>;
template struct FieldValue<std::vector<NamedCall>>;

AnyComponentType::AnyComponentType(
    const std::type_info& type, std::unique_ptr<Component> (*make)(), std::vector<detail::Field> fields, std::vector<detail::Operation> operations)
    : m_type(type)
    , m_name(GetTypeName(type))
    , m_make(make)
    , m_fields(std::move(fields))
    , m_operations(std::move(operations))
{
    // A second type of the same name does not replace the first: emplace leaves the map as it is,
    // and the throw ends the program if it happens before main.
    if (const auto [known, isNew] = GetKnownTypes().byName.emplace(m_name, this); !isNew)
        throw std::logic_error("Content could not tell these components apart: " + boost::core::demangle(known->second->m_type.name()) + " and "
            + boost::core::demangle(type.name()));
    GetKnownTypes().byType.emplace(type, this);
}

const AnyComponentType* AnyComponentType::Find(std::string_view name)
{
    const auto found = GetKnownTypes().byName.find(name);
    return found == GetKnownTypes().byName.end() ? nullptr : found->second;
}

const AnyComponentType* AnyComponentType::Find(const Component& component)
{
    // typeid gives the most derived type, so a class that is not registered is not found by way of
    // its registered base.
    const auto found = GetKnownTypes().byType.find(typeid(component));
    return found == GetKnownTypes().byType.end() ? nullptr : found->second;
}

bool AnyComponentType::IsListed(std::string_view operation)
{
    return std::ranges::any_of(GetKnownTypes().byName, [&](const auto& known) { return known.second->Lists(operation); });
}

const AnyComponentType& AnyComponentType::Of(const Component& component)
{
    if (const AnyComponentType* type = Find(component))
        return *type;
    throw std::logic_error(GetTypeName(typeid(component)) + " has no ComponentType in its .cpp, so content and clones cannot use it");
}

// A field without a key in the content keeps the value the component already has. Keys are unique
// within an object, so with three keys given and two used, exactly one is unknown.
void AnyComponentType::Read(const json::value& fields, Component& component, const JsonPlace& place) const
{
    const json::object& given = detail::GetObject(fields, place);
    std::size_t used = 0;
    for (const detail::Field& field : m_fields) {
        const json::value* value = given.if_contains(field.key);
        if (!value)
            continue;
        used++;
        field.read(*value, field.find(component), place / field.key);
    }
    const auto isKnown = [this](std::string_view key) { return std::ranges::find(m_fields, key, &detail::Field::key) != m_fields.end(); };
    detail::ReportUnknownKeys(given, used, isKnown, place);
}

void AnyComponentType::Check(const Component& component, const JsonPlace& place) const
{
    // Goes through all fields, also those the content did not mention; that is how a Ref that was
    // left out is noticed.
    for (const detail::Field& field : m_fields)
        field.check(field.FindIn(component), place / field.key);
}

// Adds to the list without clearing it, and a picture used twice is listed twice.
void AnyComponentType::ListImages(const Component& component, std::vector<ImageName>& images) const
{
    for (const detail::Field& field : m_fields)
        field.listImages(field.FindIn(component), images);
}

std::vector<std::pair<std::string_view, std::string>> AnyComponentType::PrintFields(const Component& component) const
{
    std::vector<std::pair<std::string_view, std::string>> fields;
    for (const detail::Field& field : m_fields)
        fields.emplace_back(field.key, field.print(field.FindIn(component)));
    return fields;
}

// Both components must be of this very type, since the fields are reached by an unchecked
// static_cast.
void AnyComponentType::CopyFields(const Component& from, Component& to) const
{
    for (const detail::Field& field : m_fields)
        field.copy(field.FindIn(from), field.find(to));
}

void AnyComponentType::Follow(Component& copied, const TreeCopy& copy) const
{
    for (const detail::Field& field : m_fields)
        field.follow(field.find(copied), copy);
}

bool AnyComponentType::Lists(std::string_view operation) const
{
    return std::ranges::find(m_operations, operation, &detail::Operation::name) != m_operations.end();
}

// The arguments are read here, once, and kept in the result, so a wrong one fails while content is
// read and not when the call is made.
NamedCall::Bound AnyComponentType::Bind(std::string_view operation, const json::array& arguments, const JsonPlace& place) const
{
    const auto found = std::ranges::find(m_operations, operation, &detail::Operation::name);
    return found == m_operations.end() ? NamedCall::Bound() : found->bind(arguments, place);
}

// Must come before the arguments are read, because BindArguments takes them by index without
// looking at the size.
void detail::CheckArguments(const json::array& arguments, std::size_t expected, const JsonPlace& place)
{
    if (arguments.size() != expected)
        place.Fail(std::to_string(expected) + " arguments expected, found " + std::to_string(arguments.size()));
}

SceneObject* detail::FindReferred(const json::value& from, const JsonPlace& place)
{
    // Null is no failure here. CheckReference decides later: it refuses an empty Ref and accepts
    // an empty OptionalRef.
    if (from.is_null())
        return nullptr;
    const std::string_view path = GetText(from, place);
    // The context's object must be set before any field with a path is read.
    SceneObject& start = *GetTemplateContext(place).object;
    SceneObject* object = start.Find(path);
    if (!object)
        place.Fail("'" + start.GetName() + "' finds nothing at '" + std::string(path) + "'");
    return object;
}

void detail::CheckTemplate(const TemplateName& name, const JsonPlace& place)
{
    // An empty name passes before the context is asked for, so a field left unset needs no
    // template around it.
    if (!name.IsEmpty() && !GetTemplateContext(place).HasTemplate(name))
        place.Fail("there is no template '" + name.GetText() + "'");
}

void detail::CheckImage(const ImageName& name, const JsonPlace& place)
{
    if (!name.IsEmpty() && !GetTemplateContext(place).HasImage(name))
        place.Fail("there is no picture '" + name.GetText() + "'");
}

std::string detail::PrintValue(const json::value& value)
{
    if (value.is_string())
        return std::string(value.get_string());
    // Doubles do not go through serialize, which would write 0.5 as 5E-1.
    if (value.is_double())
        return FormatText("{0}", value.get_double());
    if (!value.is_object())
        return json::serialize(value);
    // Inner objects run on without braces: {"a": {"x": 1, "y": 2}, "b": 3} becomes "a: x: 1, y: 2,
    // b: 3".
    std::string text;
    for (const auto& [key, member] : value.get_object())
        text += (text.empty() ? "" : ", ") + std::string(key) + ": " + PrintValue(member);
    return text;
}

void FromJson(const json::value& from, NamedCall& to, const JsonPlace& place)
{
    // Null makes an empty call; a text is bound to the object whose fields are being read.
    to = from.is_null() ? NamedCall() : NamedCall(*GetTemplateContext(place).object, detail::GetText(from, place), place);
}

void FromJson(const json::value& from, std::vector<NamedCall>& to, const JsonPlace& place)
{
    // What the field held before is replaced, not added to.
    to.clear();
    // A single text becomes a list of one and reports errors at the field itself; in a list of
    // two, they are reported at places 0 and 1.
    if (from.is_string())
        return FromJson(from, to.emplace_back(), place);
    for (std::size_t i = 0; const json::value& call : detail::GetArray(from, place))
        FromJson(call, to.emplace_back(), place / i++);
}

}
