/*
 * Answers typed lines by running member functions picked from a table of commands. Execute finds
 * the command whose name starts the line, splits what follows into words, and hands them on
 * together with the callback that takes the answer. Commands that deal with scene objects walk the
 * tree from its root through Search, while the others reach the frame rate or the asset bundles
 * through the stage. No state is kept from one line to the next, so the order of commands matters
 * only through what they change in the game.
 */
#include "tools/console/RemoteDebugging.h"
#include "engine/Stage.h"
#include "engine/core/Enumeration.h"
#include "engine/scene/ComponentType.h"
#include "services/bundles/AssetBundleManager.h"
#include <array>
#include <charconv>
#include <iomanip>
#include <sstream>

using namespace engine;

namespace zarn {

namespace {

constexpr std::array COMMANDS{
    RemoteDebugging::Command{"object list", "lists all the scene objects in the scene", &RemoteDebugging::ListSceneObjects},
    RemoteDebugging::Command{"object print", "lists properties of the object", &RemoteDebugging::PrintSceneObject},
    RemoteDebugging::Command{"toggle", "Set a scene object active/deactive", &RemoteDebugging::ToggleSceneObject},
    RemoteDebugging::Command{"targetfps", "Set the application's target frame rate", &RemoteDebugging::FpsLimit},
    RemoteDebugging::Command{"assetbundles", "List loaded asset bundles and their references", &RemoteDebugging::ReportAssetBundles},
};

// Names with blanks stand in quotation marks.
std::vector<std::string> ReadWords(std::string_view text)
{
    std::vector<std::string> words;
    std::istringstream stream{std::string(text)};
    // Extraction through std::quoted takes a quoted part as one word and drops its marks: toggle
    // "Left Door" 2 yields Left Door and 2. Outside of quotes, words end at white space, and a
    // blank text gives no words.
    for (std::string word; stream >> std::quoted(word);)
        words.push_back(word);
    return words;
}

// Calls visit(object) for the object and all below it, parents first, until that returns true.
template <class Visit> SceneObject* Search(SceneObject& object, const Visit& visit)
{
    // The first object accepted ends the whole walk and comes back through all levels of the
    // recursion. A visit that keeps returning false therefore sees the complete tree, which is how
    // ListSceneObjects uses it.
    if (visit(object))
        return &object;
    for (const std::unique_ptr<SceneObject>& child : object.GetChildren())
        if (SceneObject* found = Search(*child, visit))
            return found;
    return nullptr;
}

std::string NotFound(const std::string& name) { return "Scene object was not found : " + name; }

}

std::span<const RemoteDebugging::Command> RemoteDebugging::GetCommands() { return COMMANDS; }

void RemoteDebugging::Execute(std::string_view line, const Write& write) const
{
    for (const Command& command : COMMANDS) {
        // substr throws when its start lies beyond the end, so the start is capped at the length
        // of the line. What follows the name must be nothing or a blank: "toggle Door" leaves "
        // Door" and matches, but "toggles" leaves "s" and does not.
        const std::string_view rest = line.substr(std::min(line.size(), command.name.size()));
        if (line.starts_with(command.name) && (rest.empty() || rest.front() == ' '))
            return (this->*command.operation)(ReadWords(rest), write);
    }
    for (const Command& command : COMMANDS)
        write(std::string(command.name) + " : " + std::string(command.help));
}

void RemoteDebugging::ListSceneObjects(Arguments, const Write& write) const
{
    SceneObject& root = m_stage.GetTree().GetRoot();
    Search(root, [&](const SceneObject& object) {
        // An inactive object is left out here, yet the walk still goes on to its children.
        if (&object != &root && object.IsActive())
            write(object.GetName());
        return false;
    });
}

void RemoteDebugging::PrintSceneObject(Arguments arguments, const Write& write) const
{
    if (arguments.empty())
        return write("expected : object print <Object Name>");
    const std::string& name = arguments.front();
    // The name is tried on the whole tree first, among active objects only. Just when that fails
    // is the same text given to the tree's own Find, whose result must be active as well.
    const SceneObject* object
        = Search(m_stage.GetTree().GetRoot(), [&](SceneObject& candidate) { return candidate.IsActive() && candidate.GetName() == name; });
    if (const SceneObject* atPath = object ? nullptr : m_stage.GetTree().Find(name); atPath && atPath->IsActive())
        object = atPath;
    if (!object)
        return write(NotFound(name));
    write("Scene Object : " + object->GetName());
    for (const std::unique_ptr<Component>& component : object->GetComponents()) {
        write("  Component : " + GetTypeName(typeid(*component)));
        // A component without a registered type still shows its type name, but no fields.
        const AnyComponentType* type = AnyComponentType::Find(*component);
        if (!type)
            continue;
        for (const auto& [field, value] : type->PrintFields(*component))
            write("    " + std::string(field) + " : " + value);
    }
}

SceneObject* RemoteDebugging::FindAnything(const std::string& name) const
{
    return Search(m_stage.GetTree().GetRoot(), [&](const SceneObject& object) { return object.GetName() == name; });
}

void RemoteDebugging::ToggleSceneObject(Arguments arguments, const Write& write) const
{
    if (arguments.empty())
        return write("expected : toggle <Object Name>");
    // The search includes inactive objects, because otherwise one that was switched off here could
    // not be switched on again.
    SceneObject* object = FindAnything(arguments.front());
    if (!object)
        return write(NotFound(arguments.front()));
    // The object's own flag is flipped and then read back for the answer.
    object->SetActive(!object->IsActiveSelf());
    write("Scene Object " + object->GetName() + " " + (object->IsActiveSelf() ? "Activated" : "Deactivated"));
}

void RemoteDebugging::FpsLimit(Arguments arguments, const Write& write) const
{
    if (arguments.empty())
        return write("expected : targetfps <number>");
    const std::string& text = arguments.front();
    int framesPerSecond = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), framesPerSecond);
    // Checking the end as well rejects text with a number only at its start: "60fps" is read as
    // 60, but end stops at the f. A number too large for int comes back as an error.
    if (error != std::errc() || end != text.data() + text.size())
        return write("Parameter must be an integer");
    m_stage.SetTargetFrameRate(framesPerSecond);
    // With VSync on, the display would go on setting the pace, whatever the target is.
    if (m_stage.GetScreen().IsVSyncOn()) {
        m_stage.GetScreen().TurnVSyncOff();
        write("VSync is now off");
    }
    write("Frame rate is now " + std::to_string(m_stage.GetTargetFrameRate()));
}

void RemoteDebugging::ReportAssetBundles(Arguments, const Write& write) const
{
    if (const auto* bundles = m_stage.GetServices().Find<AssetBundleManager>())
        write(bundles->ReportActiveBundles());
}

}
