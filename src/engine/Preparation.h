#pragma once
#include "engine/core/Name.h"
#include <future>
#include <string>
#include <vector>

namespace engine {

class Pictures;
class SceneLoader;
class Templates;

// Makes ready what any screen may need, little by little: the interface's pictures, for which the first scenes need not wait, then the
// templates. Otherwise the frame in which a screen opens for the first time would have to do it all.
class Preparation {
public:
    Preparation(const SceneLoader& scenes, Templates& templates, Pictures& pictures, const std::string& contentFolder);

    // Call it once per frame. Nothing happens while the player waits for a scene.
    void Next();

private:
    // Lets a thread read the next ones. Returns whether all have been read.
    bool ReadFiles();
    void PrepareTemplate(const TemplateName& name) const;

    const SceneLoader& m_scenes;
    Templates& m_templates;
    Pictures& m_pictures;
    // Those that no thread has read yet.
    std::vector<std::string> m_files;
    std::vector<TemplateName> m_templateNames;
    std::vector<ImageName> m_pictureNames;
    std::future<void> m_reading;
};

}
