#include "engine/scene/ComponentType.h"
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
    std::map<std::string, const AnyComponentType*, std::less<>> byName;
    std::unordered_map<std::type_index, const AnyComponentType*> byType;
};

KnownTypes& GetKnownTypes()
{
    static KnownTypes types;
    return types;
}

const TemplateContext& GetTemplateContext(const JsonPlace& place)
{
    const auto* context = dynamic_cast<const TemplateContext*>(place.GetContext());
    if (!context)
        place.Fail("only templates can refer to objects and to each other");
    return *context;
}

}

AnyComponentType::AnyComponentType(const std::type_info& type)
    : m_type(type)
    , m_name(GetTypeName(type))
{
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

SceneObject* detail::FindReferred(const json::value& from, const JsonPlace& place)
{
    if (from.is_null())
        return nullptr;
    const std::string_view path = GetText(from, place);
    SceneObject& start = *GetTemplateContext(place).object;
    SceneObject* object = start.Find(path);
    if (!object)
        place.Fail("'" + start.GetName() + "' finds nothing at '" + std::string(path) + "'");
    return object;
}

void detail::CheckTemplate(const TemplateName& name, const JsonPlace& place)
{
    if (!name.IsEmpty() && !GetTemplateContext(place).HasTemplate(name))
        place.Fail("there is no template '" + name.GetText() + "'");
}

void detail::CheckImage(const ImageName& name, const JsonPlace& place)
{
    if (!name.IsEmpty() && !GetTemplateContext(place).HasImage(name))
        place.Fail("there is no picture '" + name.GetText() + "'");
}

void FromJson(const json::value& from, NamedCall& to, const JsonPlace& place)
{
    to = from.is_null() ? NamedCall() : NamedCall(*GetTemplateContext(place).object, detail::GetText(from, place), place);
}

void FromJson(const json::value& from, std::vector<NamedCall>& to, const JsonPlace& place)
{
    to.clear();
    if (from.is_string())
        return FromJson(from, to.emplace_back(), place);
    for (std::size_t i = 0; const json::value& call : detail::GetArray(from, place))
        FromJson(call, to.emplace_back(), place / i++);
}

}
