#pragma once
#include <functional>
#include <span>
#include <string>
#include <string_view>

namespace engine {
class SceneObject;
class Stage;
}

namespace zarn {

// What developers can ask the running game from a console. Each command gets the words after its name, and writes its answer line by line.
class RemoteDebugging {
public:
    using Arguments = std::span<const std::string>;
    using Write = std::function<void(const std::string& line)>;
    struct Command {
        std::string_view name;
        std::string_view help;
        void (RemoteDebugging::*operation)(Arguments arguments, const Write& write) const;
    };

    explicit RemoteDebugging(engine::Stage& stage)
        : m_stage(stage)
    {
    }

    static std::span<const Command> GetCommands();
    // A line as it is typed. One that is no command is answered with the list of them.
    void Execute(std::string_view line, const Write& write) const;

    void ListSceneObjects(Arguments arguments, const Write& write) const;
    void PrintSceneObject(Arguments arguments, const Write& write) const;
    void ToggleSceneObject(Arguments arguments, const Write& write) const;
    void FpsLimit(Arguments arguments, const Write& write) const;
    void ReportAssetBundles(Arguments arguments, const Write& write) const;

private:
    // The first of this name, also an inactive one.
    engine::SceneObject* FindAnything(const std::string& name) const;

    engine::Stage& m_stage;
};

}
