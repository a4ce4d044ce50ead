#pragma once
#include "engine/core/Name.h"
#include <vector>

namespace engine {

class Pictures;
class SceneLoader;
class Templates;

// Makes ready what any screen may need, little by little: the interface's pictures, for which the first scenes need not wait, then the
// templates. Otherwise the frame in which a screen opens for the first time would have to do it all.
class Preparation {
public:
    Preparation(const SceneLoader& scenes, Templates& templates, Pictures& pictures);

    // Call it once per frame. Nothing happens while the player waits for a scene.
    void Next();

private:
    void PrepareTemplate(const TemplateName& name) const;

    const SceneLoader& m_scenes;
    Templates& m_templates;
    Pictures& m_pictures;
    std::vector<TemplateName> m_templateNames;
    std::vector<ImageName> m_pictureNames;
};

}
