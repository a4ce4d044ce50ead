#include "engine/Preparation.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/SceneLoader.h"
#include "engine/scene/Templates.h"
#include <algorithm>
#include <chrono>
#include <filesystem>

namespace fs = std::filesystem;

namespace engine {

namespace {

constexpr int PICTURES_PER_FRAME = 8;
constexpr std::size_t FILES_AT_ONCE = 50;

// Those that most screens need stand near the end, where reading begins: templates, and before them the pictures of the interface.
std::vector<std::string> ListFilesOfScreens(const std::string& contentFolder)
{
    std::vector<std::string> files;
    std::error_code error;
    for (const std::string folder : {"/art", "/clips", "/sequences", "/templates", "/tile-views"})
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(contentFolder + folder, error))
            if (entry.is_regular_file(error))
                files.push_back(entry.path().string());
    std::ranges::sort(files);
    return files;
}

}

Preparation::Preparation(const SceneLoader& scenes, Templates& templates, Pictures& pictures, const std::string& contentFolder)
    : m_scenes(scenes)
    , m_templates(templates)
    , m_pictures(pictures)
    , m_templateNames(templates.List())
    , m_pictureNames(pictures.List("ui"))
    , m_reading(std::async(std::launch::async, [this, contentFolder] { m_files = ListFilesOfScreens(contentFolder); }))
{
    std::erase_if(m_templateNames, [](const TemplateName& name) { return name.GetText().starts_with("scenes/"); });
}

void Preparation::Next()
{
    if (m_scenes.IsLoading() || !ReadFiles())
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

// After a cold start the disk may take a hundredth of a second for each file, and no frame has time for that. Once read, the system keeps them.
bool Preparation::ReadFiles()
{
    if (m_reading.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
        return false;
    if (m_files.empty())
        return true;
    const auto first = m_files.end() - static_cast<std::ptrdiff_t>(std::min(FILES_AT_ONCE, m_files.size()));
    m_reading = std::async(std::launch::async, [files = std::vector(first, m_files.end())] { std::ranges::for_each(files, ReadFile); });
    m_files.erase(first, m_files.end());
    return false;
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
