#include "engine/Preparation.h"
#include "engine/core/Log.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/SceneLoader.h"
#include "engine/scene/Templates.h"

namespace engine {

namespace {

constexpr int PICTURES_PER_FRAME = 8;

}

Preparation::Preparation(const SceneLoader& scenes, Templates& templates, Pictures& pictures)
    : m_scenes(scenes)
    , m_templates(templates)
    , m_pictures(pictures)
    , m_templateNames(templates.List())
    , m_pictureNames(pictures.List("ui"))
{
    std::erase_if(m_templateNames, [](const TemplateName& name) { return name.GetText().starts_with("scenes/"); });
}

void Preparation::Next()
{
    if (m_scenes.IsLoading())
        return;
    // Threads draw them meanwhile.
    for (int i = 0; i < PICTURES_PER_FRAME && !m_pictureNames.empty(); i++) {
        m_pictures.Prepare(m_pictureNames.back());
        m_pictureNames.pop_back();
    }
    if (!m_templateNames.empty()) {
        PrepareTemplate(m_templateNames.back());
        m_templateNames.pop_back();
    }
}

void Preparation::PrepareTemplate(const TemplateName& name) const
{
    try {
        m_templates.GetImages(name);
    } catch (...) {
        LogException("preparing " + name.GetText());
    }
}

}
