#pragma once
#include "engine/core/Json.h"
#include "engine/scene/SceneObject.h"
#include <functional>
#include <memory>

namespace engine {

// A call that content names: what a button does when it is clicked, what a clip does at one of its moments. It can reach every member
// function that a component lists beside its fields:
//
//     "clicked": "Close"                  of the nearest component that can do this, on the same object or around it
//     "clicked": ":Close"                 of one on the same object
//     "clicked": "../Tabs:Show(2)"        of one on the object at this path; with arguments, written as in JSON
//
// Listed routines are begun. A call whose target is gone does nothing.
class NamedCall {
public:
    using Bound = std::function<void(Component&)>;

    NamedCall() = default;
    // The path starts at the given object. Throws a JsonError when it leads nowhere, or when nothing there can do this.
    NamedCall(SceneObject& from, std::string_view text, const JsonPlace& place);

    void operator()() const;
    explicit operator bool() const { return static_cast<bool>(m_target); }

private:
    friend class TreeCopy;

    Ref<Component> m_target;
    std::shared_ptr<const Bound> m_call;
};

// A call as it stands in a record that many objects share. Its path is followed when one of them uses it, but what no component lists
// is refused when the record is read.
struct CallText : std::string {
    using std::string::string;
};
void FromJson(const json::value& from, CallText& to, const JsonPlace& place);
json::value ToJson(const CallText& from);

}
