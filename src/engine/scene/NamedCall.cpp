/*
 * Turns a line of text into a call on one component. The constructor cuts off the arguments, then
 * the path, and asks the components of the object it reaches, in order, to bind the operation; the
 * first that can becomes the target. Reading a CallText checks only that some component type lists
 * the operation, since the path needs an object to start from.
 */
#include "engine/scene/NamedCall.h"
#include "engine/scene/ComponentType.h"

namespace engine {

namespace {

std::string_view GetOperation(std::string_view call)
{
    call = call.substr(0, call.find('('));
    // "../Tabs:Show(2)" was cut to "../Tabs:Show" and now gives "Show". Without a colon, npos + 1
    // wraps around to 0 and the whole text stays.
    return call.substr(call.rfind(':') + 1);
}

}

NamedCall::NamedCall(SceneObject& from, std::string_view text, const JsonPlace& place)
{
    const std::size_t parenthesis = std::min(text.find('('), text.size());
    json::value arguments = json::array();
    if (parenthesis < text.size()) {
        if (!text.ends_with(')'))
            place.Fail("the parenthesis stays open");
        // In "Show(2)" the parenthesis is at 4 and the size is 7, so one character from 5 on is
        // taken. The brackets added below make a JSON array of it, empty for "Show()".
        const std::string_view inside = text.substr(parenthesis + 1, text.size() - parenthesis - 2);
        arguments = ParseJson("[" + std::string(inside) + "]", place.ToText());
        text = text.substr(0, parenthesis);
    }
    const std::string_view operation = GetOperation(text);
    // False when no component of the object has this operation.
    const auto bind = [&](const SceneObject& object) {
        for (const std::unique_ptr<Component>& component : object.GetComponents()) {
            const AnyComponentType* type = AnyComponentType::Find(*component);
            if (Bound call = type ? type->Bind(operation, arguments.get_array(), place) : Bound()) {
                m_target = component.get();
                m_call = std::make_shared<const Bound>(std::move(call));
                return true;
            }
        }
        return false;
    };

    // Only a call without a colon searches upwards. ":Close" has an empty path, which Find answers
    // with the starting object itself.
    const std::size_t colon = text.rfind(':');
    if (colon == text.npos) {
        for (const SceneObject* object = &from; object; object = object->GetParent())
            if (bind(*object))
                return;
        place.Fail("neither '" + from.GetName() + "' nor anything around it lists an operation '" + std::string(operation) + "'");
    }
    const std::string_view path = text.substr(0, colon);
    const SceneObject* object = from.Find(path);
    if (!object)
        place.Fail("'" + from.GetName() + "' finds nothing at '" + std::string(path) + "'");
    if (!bind(*object))
        place.Fail("no component of '" + object->GetName() + "' lists an operation '" + std::string(operation) + "'");
}

void FromJson(const json::value& from, CallText& to, const JsonPlace& place)
{
    to.assign(detail::GetText(from, place));
    if (!to.empty() && !AnyComponentType::IsListed(GetOperation(to)))
        place.Fail("no component lists an operation '" + std::string(GetOperation(to)) + "'");
}

json::value ToJson(const CallText& from) { return json::value(std::string_view(from)); }

void NamedCall::operator()() const
{
    if (!m_target)
        return;
    // The call may destroy the component that holds this.
    const std::shared_ptr<const Bound> call = m_call;
    (*call)(*m_target);
}

}
